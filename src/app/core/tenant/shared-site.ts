import { settings } from '../settings/settings';

/** The site that all churches share, seen from an address that should have been a church's. Any other domain has only its own start. */
export function sharedSite({ protocol, host }: Pick<Location, 'protocol' | 'host'>): string {
  const domain = host.replace(/^[^.]+\.(?=localhost\b|[^.]+\.)/, '');
  // The machine's own name stands alone.
  if (domain.startsWith('localhost')) return `${protocol}//${domain}/`;
  const { productionDomain, developmentDomain } = settings.hosts;
  return [productionDomain, developmentDomain].includes(domain.replace(/:\d+$/, '')) ? `${protocol}//app.${domain}/` : '/';
}
