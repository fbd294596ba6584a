import { Constants } from '@app/core/constants/constants';
import { FileSize } from '@app/core/constants/limits';
import { ServiceType, WelcomeNameType } from '@app/core/enums/enums';
import { settle, templateFaults } from '@app/member/access-settings/access-rules';
import type { MemberAccessSettingsDto, MemberAccessSettingsVm } from '@app/member/access-settings/member-access-settings.records';
import { accessTo, isStaff, memberRole } from '../account/access';
import { users } from '../account/records';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { administrator, Controller, get, postWithPictures } from '../framework/method';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { uploadPicture } from '../shared/attachments';
import { accessSettingsOf, churchInfoOf, saveAccessSettings, ssnLoginOf } from './church-info';
import { waitingPeople } from './requests';
import { INVITATION_VARIABLES, ownTemplates, templatesOf, THANKS_VARIABLES } from './templates';

const texts = {
  saved: { en: 'Your changes were saved.', ar: 'تم حفظ التغييرات.' },
  template: {
    en: 'Please fill in all templates; the invitations must contain [PASSWORD].',
    ar: 'من فضلك املأ كل القوالب، ويجب أن تحتوي الدعوات على [PASSWORD].',
  },
  link: { en: 'A link must start with http:// or https://.', ar: 'يجب أن يبدأ الرابط بـ http:// أو https://.' },
} satisfies Record<string, Text>;

const link = is.text(2000);
const sentSettings = is.record({
  InvitationSmsText: is.text(1600),
  InvitationEmailFrom: is.text(),
  InvitationEmailSubject: is.text(120),
  InvitationEmailBody: is.html,
  RegisterThanksTemplate: is.html,
  EnableExistingMembers: is.flag,
  EnableNewMembers: is.flag,
  EnableAutoApproval: is.flag,
  SelectedUsersForRegistrationNotifications: is.ids,
  ChurchInfoDto: is.record({
    Bio: is.text(FileSize.fiveMB),
    FacebookLink: link,
    WebsiteLink: link,
    SoundCloudLink: link,
    YoutubeLink: link,
    LiveStreamingLink: link,
    DonationLink: link,
    LegalAgreementsLink: link,
    Telegram: link,
    WhatsApp: link,
    Zoom: link,
    Instagram: link,
    WelcomeName: is.oneOf(WelcomeNameType, WelcomeNameType.FirstName),
  }),
  EnableCustomRegistration: is.flag,
  UseSsnToLogin: is.flag,
  HideEventsFromPendingApprovalMembers: is.flag,
  UpcomingEventsDurationInDays: is.integer(1, 365),
  EnableUsingMobilePassword: is.flag,
} satisfies is.FieldsOf<MemberAccessSettingsDto>);

export const memberAccessSettingsController: Controller = {
  GetChurchServiceSetting: get(administrator, (call): MemberAccessSettingsVm => {
    const { store, churchService: service } = call;
    return {
      Model: {
        ...accessSettingsOf(store, service.Id),
        ...templatesOf(call, service),
        ...flagsOf(service),
        ChurchInfoDto: churchInfoOf(store, service.Id),
      },
      MemberAccessRoleId: memberRole(store, service).Id,
      NewMemberRequestsCount: waitingPeople(call).length,
      CanEditTenantUrl: service.ParentId === null,
      EnableInvitationMessages: true,
      EmailAvailableVariables: INVITATION_VARIABLES,
      SmsAvailableVariables: INVITATION_VARIABLES,
      RegisterThanksMsgVariables: THANKS_VARIABLES,
      UsersForRegistrationNotifications: staffOf(call),
      IsSubAccountView: isSubAccount(store, service),
      IsSsnEnabled: ssnLoginOf(store, service).isOffered,
      IsDioceseAccount: service.ServiceType === ServiceType.Diocese,
      EnableNativeName: service.EnableNativeName,
    };
  }),

  Update: postWithPictures(administrator, (call) => {
    const { store, churchService: service } = call;
    const isBound = isSubAccount(store, service);
    const sent = { ...call.read(sentSettings), ...(isBound && flagsOf(service)) };
    settle(sent);
    if (Object.values(templateFaults(sent)).some(Boolean)) throw new Refusal(texts.template);
    const { Bio: _, WelcomeName: __, ...links } = sent.ChurchInfoDto;
    if (Object.values(links).some((one) => one && !new RegExp(Constants.Regex.urlRegex).test(one))) throw new Refusal(texts.link);

    const {
      EnableCustomRegistration: IsCustom,
      EnableNewMembers: IsNewAllowed,
      EnableExistingMembers: IsExistingAllowed,
      ...own
    } = sent;
    const told = staffOf(call)
      .map(({ Key }) => Key)
      .filter((id) => own.SelectedUsersForRegistrationNotifications.includes(id));
    saveAccessSettings(store, service.Id, {
      ...own,
      ...ownTemplates(own, service),
      SelectedUsersForRegistrationNotifications: told,
    });
    const bound = withDescendants(store, service).filter((place) => place === service || isSubAccount(store, place));
    for (const place of isBound ? [] : bound) {
      store.save(churchServices, { ...place, Registration: { IsCustom, IsNewAllowed, IsExistingAllowed } });
    }
    return new Success(true, { message: texts.saved });
  }),

  UploadFile: uploadPicture(administrator),
};

/** A diocese decides for all its churches who may register, and they for their ministries; another church's ministry decides itself. */
function isSubAccount(store: Store, service: Readonly<ChurchService>): boolean {
  return service.ParentId !== null && accountOf(store, service).ServiceType === ServiceType.Diocese;
}

function flagsOf({ Registration }: Readonly<ChurchService>) {
  const { IsCustom, IsNewAllowed, IsExistingAllowed } = Registration;
  return { EnableCustomRegistration: IsCustom, EnableNewMembers: IsNewAllowed, EnableExistingMembers: IsExistingAllowed };
}

function staffOf({ store, churchService }: Call) {
  return store
    .all(users)
    .filter((user) => isStaff(store, user.Id) && accessTo(store, user, churchService, false))
    .map(({ Id, MemberId, UserName }) => {
      const person = store.get(people, MemberId);
      return { Key: Id, Value: person ? fullName(person.Name, churchService) : UserName };
    });
}
