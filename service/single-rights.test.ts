/** Roles that hold one right each: whatever they are told, no field of people is among it that they may not read. */
import { permissionChecked, prepareConstruct } from '@app/account/roles/permission-rules';
import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import type { MenuItem } from '@app/core/state/user-settings';
import { permissionMatrix } from './account/default-roles';
import { roleAssignments, roles, users } from './account/records';
import { churchServices } from './admin/records';
import { controllers } from './controllers';
import { Download } from './framework/answer';
import { Call, Surroundings } from './framework/call';
import { kind } from './framework/store';
import { people } from './people/records';
import { menuItems } from './shell/menu';
import { startForTest } from './testing/client';
import { AnyRecord, Caller, probe, sample, Seen } from './testing/probes';

vi.mock('./account/passwords', async (original) => ({
  ...(await original<object>()),
  hashPassword: (_: Call, password: string) => `plain:${password}`,
  isPassword: (_: Call, password: string, hash: string) => hash === `plain:${password}`,
}));

// What a file tells is read like any other answer.
vi.mock('./framework/spreadsheet', async (original) => ({
  ...(await original<object>()),
  spreadsheet: (_: Call, name: unknown, rows: unknown) => new Download('', '', JSON.stringify([name, rows])),
}));

const { Constructs, Permissions } = Constants.Security;

const SECRETS = {
  Mobile: '9995550199',
  Email: 'hidden@example.org',
  SSN: '29001019999999',
  PhotoPath: '/api/files/hidden.png',
  Facebook: 'hidden.profile',
  BaptismLocation: 'Hidden Chapel',
};

/** What the pages of the menu ask for first. */
const FIRST_ASKED: Record<string, string> = {
  '/Core/Member/Index': 'Core/Member/InitMembersPage',
  '/Core/Group': 'Core/Group/List',
  '/Core/Event': 'Meetings/Event/ListEvents',
  '/Core/FollowUp': 'Core/FollowUp/List',
  '/FormsList': 'Core/Form/ListForms',
  '/Confessions/Confession': 'Confessions/Confession/List',
  '/Confessions/ConfessionsWaiting': 'Confessions/ConfessionsWaiting/List',
  '/Core/Report': 'Core/Report/GetReportsLinks',
  '/Core/MemberRequests': 'Core/MemberAccessSettings/ListMemberAccessPendingApprovals',
  '/articles': 'Core/Post/List',
  '/list-elections': 'Core/Election/ListElections',
  '/Core/Contributions': 'Core/Contribution/ListContributions',
  '/Core/Contributions/Add': 'Core/Contribution/InitContribution',
  '/Core/Contributions/OnlineGiving': 'Core/Contribution/ListOnlineGivingContributions',
  '/Core/Contributions/Funds': 'Core/Contribution/ListFunds',
  '/Core/Contributions/Batches': 'Core/Contribution/ListBatches',
  '/Core/Contributions/PaymentMethods': 'Core/Contribution/ListPaymentMethods',
  '/Core/Contributions/Envelopes': 'Core/Contribution/ListEnvelopes',
  '/Account/Users': 'Account/ListChurchServiceUsers',
  '/Core/Tools': 'Account/GetToolsLinks',
};

const urlsOf = (items: MenuItem[] | null): string[] => (items ?? []).flatMap(({ Url, Children }) => [Url, ...urlsOf(Children)]);

const singleRights = Object.entries(permissionMatrix)
  .filter(([construct]) => construct !== Constructs.MyProfile)
  .flatMap(([construct, permissions]) =>
    permissions.map((permission) => ({
      Name: `${construct} ${permission}`,
      Permissions: { [construct]: tickedWith(construct, permission) },
    })),
  );

/** A role that does everything but manage users, and reads only names of people. */
const onlyNames = {
  Name: 'everything by names',
  Permissions: Object.fromEntries(
    Object.entries(permissionMatrix)
      .filter(([construct]) => construct !== Constructs.Account && construct !== Constructs.AccountOwner)
      .map(([construct, permissions]) => [construct, [...permissions]]),
  ),
  EnableCustomFieldsSecurity: true,
  Fields: {},
};

const NOTHING = { body: undefined, id: '' };
const newSeen = (): Seen => ({ schemas: new Map(), kinds: new Set() });

test(
  'a role with a single right opens what its menu offers, and is told no field of people that it may not read',
  { timeout: 600_000 },
  async () => {
    const service = await startForTest({ people: 40 });
    onTestFinished(() => service.stop());
    const { store } = service;
    const user = store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!;
    const held = store.find(roleAssignments, ({ UserId }) => UserId === user.Id)!;
    const caller: Caller = { user, churchId: held.ChurchServiceId };
    const own = store.get(people, user.MemberId)!;
    const others = store.all(people).filter((one) => one.Id !== own.Id && (!one.FamilyId || one.FamilyId !== own.FamilyId));
    for (const person of others) store.save(people, { ...person, ...SECRETS });
    const withFamily = others.find((one) => one.FamilyId && one.AccountId === own.AccountId && !one.IsContact)!;
    const attempts = { waitFor: async () => {}, succeeded: () => {} };
    const surroundings = { store, accessTokenSeconds: 60, attempts } as unknown as Surroundings;

    const telling: Record<string, string[]> = {};
    const closed: string[] = [];
    const offered = new Set<string>();
    for (const parts of [onlyNames, ...singleRights]) {
      const role = store.add(roles, {
        AccountId: own.AccountId,
        Slug: 'custom',
        RoleType: RoleType.CustomRole,
        CoversSubServices: false,
        ...parts,
      });
      store.save(roleAssignments, { ...held, RoleId: role.Id, GroupIds: [] });
      const urls = urlsOf(menuItems(store, role, false, '', store.get(churchServices, held.ChurchServiceId)!));
      const tools = await probe(surroundings, controllers['Account']['GetToolsLinks'], caller, NOTHING, newSeen());
      if (tools?.answer !== '[]' && !urls.includes('/Core/Tools')) closed.push(`the way to the tools for ${role.Name}`);
      for (const url of urls) {
        const [, address, name] = /^(.*)\/(\w+)$/.exec(FIRST_ASKED[url] ?? '') ?? [];
        offered.add(url);
        const asked = name && (await probe(surroundings, controllers[address][name], caller, NOTHING, newSeen()));
        if (name && !asked) closed.push(`${url} for ${role.Name}`);
      }
      if (parts !== onlyNames && role.Permissions[Constructs.Members]?.includes(Permissions.Read)) continue;
      for (const [address, methods] of Object.entries(controllers).filter(([name]) => !name.startsWith('Member'))) {
        for (const [name, method] of Object.entries(methods)) {
          const seen = newSeen();
          const ask = async (body: unknown, id: number | '') => {
            const outcome = await probe(surroundings, method, caller, { body, id: String(id) }, seen);
            const told = Object.entries(SECRETS).filter(([, secret]) => outcome?.answer.includes(secret));
            for (const [field] of told) (telling[`${address}/${name} ${field}`] ??= []).push(role.Name);
            return !!outcome;
          };
          if (!(await ask(undefined, ''))) continue;
          await ask({}, '');
          for (const id of [withFamily.Id, ...[...seen.kinds].flatMap((one) => store.all(kind<AnyRecord>(one))[0]?.Id ?? [])]) {
            await ask(undefined, id);
            for (const schema of [...seen.schemas.values()])
              await ask(sample(schema, { idFor: () => id, turn: 0, turns: 1, text: '' }), id);
          }
        }
      }
    }
    expect(closed).toEqual([]);
    expect(Object.keys(FIRST_ASKED).filter((url) => !offered.has(url))).toEqual([]);
    expect(
      Object.entries(telling).map(([what, who]) => `${what}: ${[...new Set(who)].slice(0, 4).join(', ')} (${new Set(who).size})`),
    ).toEqual([]);
  },
);

/** The right with those that the role editor ticks along. */
function tickedWith(Slug: string, permission: string): string[] {
  const boxes = permissionMatrix[Slug].map((slug) => ({
    Slug: slug,
    Name: '',
    Order: 99,
    IsChecked: slug === permission,
    IsEnabled: true,
  }));
  const construct = { Slug, Name: '', ParentSlug: '', Permissions: boxes, Children: [] };
  prepareConstruct(construct);
  permissionChecked(
    construct,
    boxes.find((box) => box.Slug === permission)!,
  );
  return boxes.filter(({ IsChecked }) => IsChecked).map((box) => box.Slug);
}
