// For sites that embed the coming events: give the frame the id "upcoming-events" and load this file after it.
// The frame then grows to the height of the list inside it.
(function () {
  const frame = document.getElementById('upcoming-events');
  window.addEventListener('message', function (message) {
    if (!frame || message.source !== frame.contentWindow) return;
    const height = message.data && message.data.height;
    if (!Number.isFinite(height) || height <= 0) return;
    frame.style.height = height + 'px';
    // The frame's code limits it for sites without this file.
    frame.style.setProperty('max-height', 'none', 'important');
  });
})();
