import createDOMPurify from 'dompurify';

/** The players of the video and sound hosts that pages embed; any other frame could show anything. */
const PLAYER =
  /^(https?:)?\/\/(www\.youtube(-nocookie)?\.com\/embed|player\.vimeo\.com\/video|(www|geo)\.dailymotion\.com|w\.soundcloud\.com\/player)\//;

const purifier = createDOMPurify(window);
purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'iframe' && !PLAYER.test((node as Element).getAttribute('src') ?? '')) (node as Element).remove();
});

/** Stored HTML without scripts, event handlers and script addresses; texts, pictures, tables, styles and players stay. */
export function sanitizeHtml(html: string, forbiddenTags: string[] = []): string {
  return purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    // A style element at the very beginning would be dropped otherwise.
    FORCE_BODY: true,
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['target', 'source_id', 'allow', 'allowfullscreen', 'frameborder', 'scrolling'],
    FORBID_TAGS: forbiddenTags,
  });
}
