/** Text that stands in these makes room for a picture inside them; of the others it moves out. */
const CELLS = 'li, td, th';
const PARAGRAPHS = `p, h1, h2, h3, h4, h5, h6, blockquote, pre, ${CELLS}`;
/** Texts from mail programs have their lines in plain boxes, which also hold whole texts. */
const BLOCKS = `${PARAGRAPHS}, .jodit-wysiwyg div:not(:has(div, ul, ol, table, ${PARAGRAPHS}))`;

/** A link around a picture and nothing else is dragged along with it. */
export function pictureLinkAt(target: EventTarget | null): HTMLElement | null {
  const link = target instanceof HTMLImageElement ? target.closest('a') : null;
  return link?.childNodes.length === 1 ? link : null;
}

/** A picture that was dropped into a line of text gets a paragraph of its own, before or after that text, whichever is nearer. */
export function putBetweenParagraphs(picture: HTMLElement): void {
  const block = picture.parentElement?.closest<HTMLElement>(BLOCKS);
  const text = block?.textContent ?? '';
  if (!block || !text.trim()) return;
  const before = document.createRange();
  before.setStart(block, 0);
  before.setEndBefore(picture);
  const isNearStart = before.toString().length * 2 < text.length;
  // The editor holds the cursor's place with characters that nobody sees.
  for (const side of [picture.previousSibling, picture.nextSibling]) if (side?.nodeValue === '\uFEFF') side.remove();
  const paragraph = document.createElement('p');
  paragraph.append(picture);
  if (block.matches(CELLS)) block[isNearStart ? 'prepend' : 'append'](paragraph);
  else block[isNearStart ? 'before' : 'after'](paragraph);
}
