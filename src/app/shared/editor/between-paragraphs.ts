/** Text that stands in these makes room for a picture inside them; of the others it moves out. */
const CELLS = 'li, td, th';
const BLOCKS = `p, h1, h2, h3, h4, h5, h6, blockquote, pre, ${CELLS}`;

/** A picture that was dropped into a line of text gets a paragraph of its own, before or after that text, whichever is nearer. */
export function putBetweenParagraphs(picture: HTMLElement): void {
  const block = picture.parentElement?.closest<HTMLElement>(BLOCKS);
  const text = block?.textContent ?? '';
  if (!block || !text.trim()) return;
  const before = document.createRange();
  before.setStart(block, 0);
  before.setEndBefore(picture);
  const isNearStart = before.toString().length * 2 < text.length;
  const paragraph = document.createElement('p');
  paragraph.append(picture);
  if (block.matches(CELLS)) block[isNearStart ? 'prepend' : 'append'](paragraph);
  else block[isNearStart ? 'before' : 'after'](paragraph);
}
