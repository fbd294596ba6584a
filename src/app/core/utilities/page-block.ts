const CLASS = 'pn-block-ui';

/** The overlay that keeps the page from being used while it waits. One `hide` takes it away however often it was shown. */
export const pageBlock = {
  show(): void {
    if (document.querySelector(`.${CLASS}`)) return;
    const overlay = document.createElement('div');
    overlay.className = CLASS;
    overlay.setAttribute('role', 'progressbar');
    document.body.append(overlay);
    document.body.setAttribute('aria-busy', 'true');
  },
  hide(): void {
    document.querySelector(`.${CLASS}`)?.remove();
    document.body.removeAttribute('aria-busy');
  },
};
