/** The address of a church's own site: its name comes first in the host, in place of the shared site's "app". */
export function churchSite(id: string, { protocol, host }: Pick<Location, 'protocol' | 'host'>): string {
  return `${protocol}//${id.toLowerCase()}.${host.replace(/^app\./, '')}`;
}
