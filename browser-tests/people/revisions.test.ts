import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';
import { openDialog } from './open-dialog';

test('a saved change is read: first the people, then what changed of one of them', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const person = await newPerson(ask, 'Zita', { Mobile: '571 555 0143' });
  await ask('Core/Member/Update', {
    ...person,
    Birthdate: '1990-02-05',
    Mobile: null,
    Telephone: '703 555 0143',
    Email: 'zita@example.org',
  });
  // The records are numbered through, so the change lies close before the next one.
  const { Model: empty } = await ask('Core/Contact/New');
  const { Key: next } = await ask('Core/Contact/Create', {
    ...empty,
    Name: { ...empty.Name, FirstName: 'Next', SecondName: 'One' },
  });
  const changed = (id: number) => ask(`Core/AuditLogs/MembersRevision?RevisionId=${id}&Page=1&PageSize=20`);
  let revision = next - 1;
  while (revision > next - 20 && !(await changed(revision)).Total) revision--;

  await signIn(page);
  const people = await openDialog(page, 'auditEntities', `audit?revId=${revision}`);
  await people.getByRole('button', { name: 'Details' }).click();
  const changes = page.getByRole('dialog', { name: 'Data Changes' });
  await expect(changes.getByRole('row', { name: 'Birthdate' })).toContainText('02/05/1990');
  await expect(changes.getByRole('row', { name: 'Mobile Phone' })).toContainText(/555.*ـ/);
  await expect(changes.getByRole('row', { name: /^Home Phone/ })).toContainText('703 555 0143');
  await expect(changes.getByRole('row', { name: /^Email/ })).toContainText('zita@example.org');
  await changes.getByRole('button', { name: 'Close' }).click();
  await expect(people.getByRole('button', { name: person.FullName })).toBeVisible();
});
