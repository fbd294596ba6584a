import createDOMPurify from 'dompurify';

/** The players of the video and sound hosts that pages embed; any other frame could show anything. */
const PLAYER =
  /^(https?:)?\/\/(www\.youtube(-nocookie)?\.com\/embed|player\.vimeo\.com\/video|(www|geo)\.dailymotion\.com|w\.soundcloud\.com\/player)\//;

const purifier = createDOMPurify(window);
purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'iframe' && !PLAYER.test((node as Element).getAttribute('src') ?? '')) (node as Element).remove();
});

/**
 * Stored HTML without scripts, forms, event handlers and script addresses, and without style elements, whose rules would reach
 * the page around it. Texts, pictures, tables, players and each element's own `style` stay.
 */
export function sanitizeHtml(html: string): string {
  return purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['target', 'source_id', 'allow', 'allowfullscreen', 'frameborder', 'scrolling'],
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
  });
}
