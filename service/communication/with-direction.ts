const BLOCK = /(?=<(?:p|h\d|blockquote|[uo]l|table|div)[\s>])/i;
const TAG_ENTITY_OR_PLACEHOLDER = /<[^>]*>|&[^;\s]*;|\[[^\]]*\]/g;
/** Its first letter is Hebrew, Arabic or of their kin. */
const BEGINS_RTL = /^\P{L}*(?=\p{L})[\u0590-\u08FF\uFB1D-\uFEFC]/u;
/** It has letters, and none of them is such a one. */
const IS_LTR = /^(?=.*\p{L})[^\u0590-\u08FF\uFB1D-\uFEFC]*$/su;

/**
 * Mail programs draw a paragraph from left to right unless it says otherwise: names in Latin letters would change places in an
 * Arabic one. As in the editor, each goes by its own first letter.
 */
export const withDirection = (html: string): string =>
  html
    .split(BLOCK)
    .map((block) =>
      BEGINS_RTL.test(block.replace(TAG_ENTITY_OR_PLACEHOLDER, ' ')) ? block.replace(/^<[^>]*(?=>)/, '$& dir="rtl"') : block,
    )
    .join('');

/** For a page that runs as the language of whoever prints it. */
export const isLeftToRight = (html: string): boolean => IS_LTR.test(html.replace(TAG_ENTITY_OR_PLACEHOLDER, ' '));
