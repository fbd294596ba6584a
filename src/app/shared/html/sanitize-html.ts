import DOMPurify from 'dompurify';

/** Stored HTML without scripts, event handlers and script addresses; texts, pictures, tables and styles stay. */
export function sanitizeHtml(html: string): string {
  return DOMPurify.sanitize(html, {
    USE_PROFILES: { html: true },
    // A style element at the very beginning would be dropped otherwise.
    FORCE_BODY: true,
    ADD_ATTR: ['target', 'source_id'],
  });
}
