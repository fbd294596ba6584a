import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SmartFollowUpStorages } from '@app/core/constants/storage-keys';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { emptyMember } from '../records/empty-member';
import { ProfileForm } from './profile-form';
import { ProfileHeaderComponent } from './profile-header.component';

const reachable = {
  ...emptyMember(),
  Id: 15,
  Mobile: '571 555 0142',
  Telephone: '703 555 0142',
  Email: 'zoe@example.org',
  InternatinalNumber: '+15715550142',
  IsUser: true,
};

interface Situation {
  member?: object;
  model?: object;
  mayFollowUp?: boolean;
}

function show({ member = {}, model = {}, mayFollowUp = true }: Situation = {}): HTMLElement {
  const form = { data: { Model: { ...reachable, ...member } }, model, isFieldShown: () => true };
  const holders = { members: { sms: true, email: true, notification: true }, followUp: { add: mayFollowUp } };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ProfileForm, useValue: form },
      { provide: PermissionService, useValue: { holders } },
      { provide: Globals, useValue: {} },
      { provide: DialogService, useValue: {} },
    ],
  });
  const page = TestBed.createComponent(ProfileHeaderComponent);
  page.detectChanges();
  return page.nativeElement;
}

const ways = (page: HTMLElement) =>
  [...page.querySelectorAll('.actions > *')].map((action) => action.getAttribute('title')!.replace('member.', ''));

it.each<[string, Situation, string[]]>([
  [
    'staff with somebody who has everything',
    {},
    ['call', 'callHome', 'textMember', 'notifyMember', 'whatsapp', 'viber', 'emailMember', 'qrCode'],
  ],
  [
    'staff with somebody who has only an e-mail address',
    { member: { Mobile: null, Telephone: null, InternatinalNumber: '', IsUser: false } },
    ['emailMember', 'qrCode'],
  ],
  ['a member with the own profile', { model: { isMemberAccess: true, isCurrentUserProfile: true } }, []],
  ['a member in the directory', { model: { isMemberAccess: true, isMemberDirectory: true } }, ['call', 'emailMember']],
])('%s', (_, situation, expected) => {
  expect(ways(show(situation))).toEqual(expected);
});

it.each([true, false])('remembers a call for a follow-up if the user may add one: %s', (mayFollowUp) => {
  localStorage.clear();
  const call = show({ mayFollowUp }).querySelector<HTMLElement>('a[href^="tel:"]')!;
  call.addEventListener('click', (event) => event.preventDefault());
  call.click();
  const remembered = JSON.parse(localStorage.getItem(SmartFollowUpStorages.smartFollowUpObj) ?? 'null');
  expect(remembered?.memberId).toBe(mayFollowUp ? 15 : undefined);
});
