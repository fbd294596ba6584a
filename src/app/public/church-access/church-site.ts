/** The address of a church's own site: its name comes first in the host, in place of the shared site's "app". */
export function churchSite(id: string, { protocol, host }: Pick<Location, 'protocol' | 'host'>): string {
  // A number can't have a name in front of it, but the machine's own name can.
  const shared = host.replace(/^app\./, '').replace(/^127\.0\.0\.1\b/, 'localhost');
  return `${protocol}//${id.toLowerCase()}.${shared}`;
}
