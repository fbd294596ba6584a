import { MemberFieldKey } from '@app/core/enums/enums';
import { controllers } from '../controllers';
import { Surroundings } from '../framework/call';
import { kind } from '../framework/store';
import { people } from '../people/records';
import { startForTest } from '../testing/client';
import { AnyRecord, probe, sample, Seen } from '../testing/probes';
import { roleAssignments, roles, users } from './records';

vi.mock('./passwords', async (original) => ({ ...(await original<object>()), hashPassword: () => '', isPassword: () => false }));

const SECRET = '9995550199';

test('no method tells a mobile number to a role that may do everything but read them', async () => {
  const service = await startForTest();
  onTestFinished(() => service.stop());
  const { store } = service;
  const user = store.find(users, ({ UserName }) => UserName === 'admin@demo.church')!;
  const { RoleId, ChurchServiceId: churchId } = store.find(roleAssignments, ({ UserId }) => UserId === user.Id)!;
  const open = { Permissions: ['read', 'add', 'edit'], IsMandatory: false, IsInDirectory: false };
  const readable = Object.values(MemberFieldKey).filter((key) => key !== MemberFieldKey.Mobile);
  const Fields = Object.fromEntries(readable.map((key) => [key, open]));
  store.save(roles, { ...store.get(roles, RoleId)!, EnableCustomFieldsSecurity: true, Fields });
  const own = store.get(people, user.MemberId)!;
  const others = store.all(people).filter((one) => one.Id !== own.Id && (!one.FamilyId || one.FamilyId !== own.FamilyId));
  for (const person of others) store.save(people, { ...person, Mobile: SECRET });
  const withFamily = others.find((one) => one.FamilyId && one.AccountId === own.AccountId)!;

  const attempts = { waitFor: async () => {}, succeeded: () => {} };
  const surroundings = { store, accessTokenSeconds: 60, attempts } as unknown as Surroundings;
  const telling = new Set<string>();
  // The member area goes by what the members' role and each person have opened to the directory.
  for (const [address, methods] of Object.entries(controllers).filter(([name]) => !name.startsWith('Member'))) {
    for (const [name, method] of Object.entries(methods)) {
      const seen: Seen = { schemas: new Map(), kinds: new Set() };
      const ask = async (body: unknown, id: number | '') => {
        const outcome = await probe(surroundings, method, { user, churchId }, { body, id: String(id) }, seen);
        if (outcome?.answer.includes(SECRET)) telling.add(`${address}/${name}`);
      };
      await ask(undefined, '');
      await ask({}, '');
      await ask(undefined, withFamily.Id);
      for (const id of [withFamily.Id, ...[...seen.kinds].flatMap((one) => store.all(kind<AnyRecord>(one))[0]?.Id ?? [])]) {
        await ask(undefined, id);
        for (const schema of [...seen.schemas.values()])
          await ask(sample(schema, { idFor: () => id, turn: 0, turns: 1, text: '' }), id);
      }
    }
  }
  expect([...telling]).toEqual([]);
});
