/*
 * Creates the churches of the demo in two separate trees: a church with a ministry, and a diocese
 * with two parishes. Shared settings are laid over the defaults for a new church, and each church
 * then adds its own. Parents are stored before their children, which need the parent's id.
 */
import { ServiceType } from '@app/core/enums/enums';
import { newChurchService } from '../admin/new-church-service';
import { ChurchService, churchServices } from '../admin/records';
import { churchHosts } from '../admin/site';
import { Store } from '../framework/store';
import { areas, countryId, stateNamed } from '../people/places';

export interface DemoChurches {
  /** The church that the demo accounts sign in to. */
  church: ChurchService;
  /** Its ministry. */
  youth: ChurchService;
  /** Another account: a diocese with two churches. */
  diocese: ChurchService;
  /**
   * These have the diocese as their parent.
   */
  parishes: ChurchService[];
}

const TOWN = 'Alexandria';

export function addChurches(store: Store): DemoChurches {
  const virginia = stateNamed('US', 'Virginia');
  // The town is stored before the shared settings, which hold its id.
  const town = store.add(areas, { CityId: virginia.Id, Name: TOWN });
  // No church here lies in these areas; they only join the town in the list of places.
  for (const Name of ['Arlington', 'Fairfax', 'Norfolk', 'Richmond']) store.add(areas, { CityId: virginia.Id, Name });

  const common: Omit<ChurchService, 'Id'> = {
    ...newChurchService(countryId('US')),
    CityId: virginia.Id,
    AreaId: town.Id,
    AreaName: TOWN,
    AddressLine: '12 Church Street',
    ZipCode: '22314',
    EnableNativeName: true,
    EmailReplyTo: 'office@example.org',
    HiddenMemberFields: ['Building', 'Floor', 'Flat'],
  };
  // The later spread wins, so more can replace shared settings such as the colour, but not the
  // name, type, parent or tenant, which come last.
  const add = (
    Name: string,
    type: ServiceType,
    parent: ChurchService | null,
    tenant: string,
    more: Partial<ChurchService> = {},
  ) =>
    store.add(churchServices, { ...common, ...more, Name, ServiceType: type, ParentId: parent?.Id ?? null, TenantName: tenant });

  const church = add('Grace Church', ServiceType.Church, null, 'grace', { PhotoPath: addLogo(store, 'grace', '#139EAB') });
  const diocese = add('Diocese of Riverside', ServiceType.Diocese, null, 'riverside', {
    Color: '#7A4B6D',
    PhotoPath: addLogo(store, 'riverside', '#7A4B6D'),
  });
  // A parish's tenant name comes from its own name in lower case without the full stop and space:
  // 'St. Mark' becomes 'stmark'.
  return {
    church,
    youth: add('Youth Ministry', ServiceType.Ministry, church, ''),
    diocese,
    parishes: ['St. Mark', 'St. Mary'].map((name) =>
      add(name, ServiceType.Church, diocese, name.toLowerCase().replace('. ', ''), { Color: '#7A4B6D' }),
    ),
  };
}

/** Whoever opens the machine's number without signing in means the demo church. */
export function nameChurchOfNumber({ store, church }: Pick<DemoChurches, 'church'> & { store: Store }): void {
  store.add(churchHosts, { Host: '127.0.0.1', ChurchServiceId: church.Id });
}

/**
 * The name decides the path, so each logo needs a name of its own.
 */
function addLogo(store: Store, name: string, colour: string): string {
  const path = `/api/files/logo-${name}.svg`;
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 150"><circle cx="75" cy="75" r="75" fill="${colour}"/><path fill="#fff" d="M70 28h10v16h14v10H80v14l34 22v34H86v-20a11 11 0 0 0-22 0v20H36V90l34-22V54H56V44h14z"/></svg>`;
  store.addFile(path, { name: `${name}.svg`, type: 'image/svg+xml', bytes: new TextEncoder().encode(drawing) });
  return path;
}
