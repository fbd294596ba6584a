import { sanitizeHtml } from '../html/sanitize-html';

const SPACE = '[ \\t\\r\\n]*';
const BLOCK = 'p|div|h[1-6]|[ou]l|li|t(?:able|body|head|foot|r|d|h)|colgroup|col|blockquote|hr|br';
/** There a line break is one that somebody has typed, as in a chat message. */
const KEEPS_LINES = /<pre\b|white-space(-collapse)?:\s*(pre|break)/i;
/** Word has the margin that belongs to it in its style sheet. Without it, a list's bullets and numbers would be out of sight. */
const HANGING = /(style="(?![^"]*(?:margin|padding)(?:-left|-right)?:)[^"]*?)text-indent:\s*-[^;"]*;?/gi;
const AROUND_BLOCKS = new RegExp(`${SPACE}(</?(?:${BLOCK})\\b[^>]*>)${SPACE}`, 'gi');

/**
 * What is pasted from a page or a word processor, without the style sheet that would restyle the page. Such a text is broken
 * into lines wherever its program liked, which would show in a description, where line breaks are kept.
 */
export function pastedHtml(html: string): string {
  const text = sanitizeHtml(html).replace(HANGING, '$1');
  if (KEEPS_LINES.test(text)) return text;
  return text.replace(/[ \t]*[\r\n][ \t\r\n]*/g, ' ').replace(AROUND_BLOCKS, '$1');
}
