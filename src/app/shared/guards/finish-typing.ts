/** Some fields hand on their text only when they are left, and Back leaves none. */
export function finishTyping(): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  field.blur();
  // Browsers don't tell the field while the address bar or another window has the focus.
  if (!document.hasFocus()) field.dispatchEvent(new Event('blur'));
  field.focus({ preventScroll: true });
}
