import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { FrequencyType } from '@app/core/enums/enums';
import { users } from '../account/records';
import { deliveries, messages } from '../communication/records';
import { forms } from '../forms/records';
import { sentMessages } from '../framework/outbox';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const { Birthday, FollowUp, FormSubmission, MemberRegistration, SmsReplies } = NotificationSettingType;

let service: RunningService;
let admin: TestClient;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const userNamed = (name: string) => service.store.find(users, ({ UserName }) => UserName === `${name}@demo.church`)!;
const pushesTo = (name: string) => sentMessages(service.store, { channel: 'push', to: `${name}@demo.church` });
const choose = (client: TestClient, setting: object) =>
  client.post('Core/NotificationSetting/SaveUserNotificationSettings', [setting]);

async function giveFollowUp(): Promise<void> {
  const leader = await TestClient.signedIn(service, 'leader');
  const { Data } = (await leader.post('Core/FollowUp/List', { Page: 1, PageSize: 1 })).ResultData;
  const { Model } = (await admin.get(`Core/FollowUp/EditFollowUp?id=${Data[0].Id}`)).ResultData;
  await admin.post('Core/FollowUp/Create', {
    ...Model,
    Date: '2026-06-11',
    IsDone: false,
    FollowerId: userNamed('leader').MemberId,
  });
}

async function fillForm(): Promise<void> {
  const card = service.store.find(forms, ({ Name }) => Name === 'Visitor Card')!;
  service.store.save(forms, {
    ...card,
    IsNotifyByPushNotificationEnabled: true,
    FormNotificationRecipients: [userNamed('admin').Id],
  });
  const FormUserFieldText = [
    { FormFieldId: 2, Value: JSON.stringify({ firstName: 'Ann', lastName: 'Newcomer' }) },
    { FormFieldId: 3, Value: 'new@mail.example' },
  ];
  await TestClient.visitor(service).post('Core/Form/SaveUserEntry', { FormId: card.Id, FormUserFieldText });
}

async function signUp(turn: number): Promise<void> {
  const member = { LoginUserEmail: `new${turn}@example.org`, FirstName: 'Noah', SecondName: 'Stone', Gender: 1 };
  await TestClient.visitor(service).post('Member/Accounts/RegisterNewMember', member);
}

async function replyToText(): Promise<void> {
  const [delivery] = service.store.all(deliveries);
  service.store.save(messages, { ...service.store.get(messages, delivery.MessageId)!, UsersToNotify: [userNamed('admin').Id] });
  const body = new URLSearchParams({ delivery: String(delivery.Id), text: 'Thank you' });
  await fetch(`${service.url}/service/outbox/reply`, { method: 'POST', headers: { Origin: service.url }, body });
}

it.each([
  ['follow-ups', FollowUp, 'leader', giveFollowUp],
  ['forms', FormSubmission, 'admin', fillForm],
  ['registrations', MemberRegistration, 'admin', signUp],
  ['text replies', SmsReplies, 'admin', replyToText],
] as const)('staff hear of %s until they switch them off', async (_, NotificationType, who, happen) => {
  await happen(1);
  expect(pushesTo(who)).toHaveLength(1);
  await choose(await TestClient.signedIn(service, who), { NotificationType, IsEnabled: false });
  await happen(2);
  expect(pushesTo(who)).toHaveLength(1);
});

it('a monthly birthday report comes on its day and names the month ahead', async () => {
  const { MemberId, ChurchServiceId: ServiceId } = userNamed('admin');
  const own = service.store.get(people, MemberId)!;
  for (const person of service.store.all(people)) service.store.save(people, { ...person, Birthdate: '1980-07-15' });
  service.store.save(people, { ...own, Birthdate: '1980-07-14' });
  await choose(admin, {
    NotificationType: Birthday,
    IsEnabled: true,
    RecurringType: FrequencyType.Monthly,
    DayOfMonth: 15,
    ServiceId,
  });
  const reports = () => pushesTo('admin').filter(({ Subject }) => Subject?.startsWith('Birthdays'));
  await service.moveClock('2026-06-14T09:00');
  expect(reports()).toEqual([]);
  await service.moveClock('2026-06-15T09:00');
  expect(reports()).toMatchObject([{ Subject: 'Birthdays: 1', Text: expect.stringContaining(own.Name.FirstName) }]);
});
