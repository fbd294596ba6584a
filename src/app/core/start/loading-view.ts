/** How long the view's fading takes in the start page's styles. */
const FADING = 300;

/** The start page's loading view goes when the first page has something to show. */
export function fadeOutLoadingView(): void {
  const view = document.querySelector<HTMLElement>('.loading-page:not(.offline-page)');
  if (!view) return;
  view.classList.add('faded');
  setTimeout(() => view.remove(), FADING);
}
