const CLASS = 'pn-block-ui';

/** The overlay that keeps the page from being used while it waits. One `hide` takes it away however often it was shown. */
export const pageBlock = {
  get isShown(): boolean {
    return !!document.querySelector(`.${CLASS}`);
  },
  show(): void {
    if (this.isShown) return;
    const overlay = document.createElement('div');
    overlay.className = CLASS;
    overlay.setAttribute('role', 'progressbar');
    document.body.append(overlay);
  },
  hide(): void {
    document.querySelector(`.${CLASS}`)?.remove();
  },
};
