import { InvitationType } from '@app/core/enums/enums';
import { openDialog } from '@app/core/testing/open-dialog';
import { InviteBySSNComponent, type InvitedPerson } from './invite-by-ssn.component';

function open(person: Partial<InvitedPerson> = {}, EnablePasswordComplexity = false) {
  return openDialog(InviteBySSNComponent, { Id: 5, FullName: 'Mina Adel', ...person }, { EnablePasswordComplexity });
}

it.each([
  ['1234567', false, null],
  ['abcdefgh', false, 'abcdefgh'],
  ['abcdefgh', true, null],
  ['Abcdefg1', true, null],
  ['Abcdefg1 ', true, null],
  ['  Abc defg1 ', true, 'Abc defg1'],
  [' 1234567 ', false, null],
])('checks and sends "%s" without the blanks around it', (Password, isComplex, sent) => {
  const { server, dialog } = open({}, isComplex);
  dialog.model.ssnForm.patchValue({ Password });
  dialog.inviteUser();
  expect(server.requests('CreateUpdateAccountUsingSsn').map(({ request }) => request.body.Password)).toEqual(
    sent === null ? [] : [sent],
  );
});

it.each([
  [{ Email: 'mina@example.org', Mobile: '0100' }, true, InvitationType.Email],
  [{ Mobile: '0100' }, true, InvitationType.Sms],
  [{ Mobile: '0100' }, false, null],
  [{}, false, null],
])('tells %o by the way there is', (person, SendCredentials, channel) => {
  const { server, dialog } = open(person);
  dialog.model.ssnForm.patchValue({ Password: 'abcdefgh', SendCredentials });
  dialog.inviteUser();
  expect(server.request('CreateUpdateAccountUsingSsn').request.body).toEqual({
    MemberId: 5,
    Password: 'abcdefgh',
    SendCredentials,
    InvitationType: channel,
  });
});
