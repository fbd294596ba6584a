const ADDRESS = /\bhttps?:\/\/\S+/gi;

/** The end of a sentence isn't part of the address before it. */
const SENTENCE_END = /[.,;:!?)]+$/;

/** Makes links, each in a new window, of the bare web addresses in an HTML text; addresses in links stay as they are. */
export function linkAddresses(html: string): string {
  if (!html?.match(ADDRESS)) return html;
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (texts.nextNode()) found.push(texts.currentNode as Text);
  found.filter((text) => !text.parentElement?.closest('a')).forEach((text) => text.replaceWith(...withLinks(text.data)));
  return body.innerHTML;
}

function withLinks(text: string): (string | HTMLAnchorElement)[] {
  const parts: (string | HTMLAnchorElement)[] = [];
  let end = 0;
  for (const { 0: match, index } of text.matchAll(ADDRESS)) {
    const address = match.replace(SENTENCE_END, '');
    const link = Object.assign(document.createElement('a'), { href: address, target: '_blank', textContent: address });
    parts.push(text.slice(end, index), link);
    end = index + address.length;
  }
  return [...parts, text.slice(end)];
}
