/**
 * Browsers that translate a page put elements of their own in the place of its texts. The framework goes on writing into the texts
 * that were taken out: a list would show former names, and whoever presses beside "Alice" checks somebody else in. So a text that
 * changes, or goes, gets its place back first, and is translated anew.
 */
export function outliveTranslators(): void {
  const places = new WeakMap<Node, Element>();
  const putBack = (text: Node) => {
    places.get(text)?.replaceWith(text);
    places.delete(text);
  };
  const changes = new MutationObserver((changed) => changed.forEach(({ target }) => putBack(target)));
  const translator = new MutationObserver((changed) => {
    for (const { removedNodes, addedNodes, nextSibling } of changed) {
      const [put] = addedNodes;
      if (!(put instanceof HTMLElement) || put.localName !== 'font' || put.isContentEditable) continue;
      // Chrome puts its element before the text, and takes the text out after that.
      const text = removedNodes[0] ?? nextSibling;
      if (!(text instanceof Text) || text.isConnected) continue;
      places.set(text, put);
      changes.observe(text, { characterData: true });
    }
  });
  translator.observe(document, { childList: true, subtree: true });

  const { remove } = CharacterData.prototype;
  Text.prototype.remove = function () {
    putBack(this);
    remove.call(this);
  };
}
