/** The site that all churches share, seen from an address that should have been a church's. */
export function sharedSite({ protocol, host }: Pick<Location, 'protocol' | 'host'>): string {
  const domain = host.replace(/^[^.]+\.(?=localhost\b|[^.]+\.)/, '');
  // The machine's own name stands alone.
  return `${protocol}//${domain.startsWith('localhost') ? '' : 'app.'}${domain}/`;
}
