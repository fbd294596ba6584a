import { Constants } from '@app/core/constants/constants';
import { SocialStatus } from '@app/core/enums/enums';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { isHiddenByAnswers } from '@app/shared/custom-fields/values/hidden-by-answers';
import { waitForAnswerAboutPeople } from '../account/password-reset';
import { NEVER_MANDATORY } from '../account/role-matrix';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, signedIn } from '../framework/method';
import { Text } from '../framework/text';
import { fieldName } from '../people/field-names';
import { SystemField } from '../people/field-parts';
import { isMissing } from '../people/filter';
import { changeHomeChurch, homeChurchRequest } from '../people/home-church';
import { fieldConfigurations } from '../people/member-fields';
import { memberVm, newMemberVm } from '../people/member-record';
import { fullName } from '../people/names';
import { valueOf } from '../people/own-fields';
import { people, Person } from '../people/records';
import { updatePerson } from '../people/save-person';
import { sentPerson } from '../people/sent-person';

const { Constructs, Permissions } = Constants.Security;

const MANDATORY: Text = { en: '"{field}" must be filled in.', ar: 'يجب إدخال "{field}".' };
const SAVED: Text = { en: 'Your changes were saved.', ar: 'تم حفظ التغييرات.' };

/** What members do with their own record and their family's. */
export const profileController: Controller = {
  Edit: get(signedIn, (call) => shownPerson(call)),

  MemberProfile: get(signedIn, (call) => ({
    ...shownPerson(call),
    UserManagementData: null,
    IsAllowedToBeRemoved: false,
    IsAllowedToEditProfileDueToSelectedMemberRole: call.may(Constructs.MyProfile, Permissions.Edit),
  })),

  Update: post(may(Constructs.MyProfile, Permissions.Edit), (call) => {
    const sent = call.read(sentPerson);
    const stored = call.findOwnPerson(sent.Id);
    if (!stored) throw new NotAllowed();
    if (sent.SSN && sent.SSN !== stored.SSN) waitForAnswerAboutPeople(call, String(call.user.Id));
    const person = updatePerson(call, sent, stored, 'profile');
    // A field with a display condition is emptied when it goes out of sight.
    const emptied = fieldConfigurations(call.store, call.churchService).find(
      (field) =>
        field.IsMandatory &&
        field.CanManageOnProfile &&
        !field.FieldConfigurationDto.ExtraOptions &&
        isEmpty(person, field) &&
        !isEmpty(stored, field),
    );
    if (emptied) throw new Refusal(MANDATORY, { field: fieldName(call, emptied) });
    return new Success(fullName(person.Name, call.churchService), { message: SAVED });
  }),

  HaveMissingData: get(signedIn, (call) => {
    const person = call.store.get(people, call.user.MemberId);
    const fields = fieldConfigurations(call.store, call.churchService);
    const missing = fields.filter(
      (field) =>
        field.IsMandatory && field.CanManageOnProfile && person && isEmpty(person, field) && !isHidden(person, field, fields),
    );
    return {
      IsMissingData: missing.length > 0,
      MissedCustomFields: missing.filter((field) => field.IsCustomField).map((field) => field.FieldConfigurationDto),
    };
  }),

  ChangeMemberHomeChurch: post(signedIn, (call) => {
    const request = call.read(homeChurchRequest);
    const person = call.findOwnPerson(request.MemberId);
    if (!person) throw new NotAllowed();
    return changeHomeChurch(call, person, request);
  }),
};

function shownPerson(call: Call) {
  const person = call.findOwnPerson(call.id);
  return person ? memberVm(call, person, 'profile') : newMemberVm(call);
}

/** Whether the answers in the profile keep the question out of sight. */
function isHidden(person: Readonly<Person>, field: MemberFieldConfiguration, fields: MemberFieldConfiguration[]): boolean {
  const shown = fields
    .filter((one) => one.IsCustomField && one.CanReadOnProfile)
    .map(({ FieldConfigurationDto: dto }) => ({
      id: dto.ChurchServiceMemberFieldId,
      ControlType: dto.ControlType,
      ExtraOptions: dto.ExtraOptions,
      value: valueOf(person, dto.ChurchServiceMemberFieldId),
    }));
  const own = shown.find(({ id }) => id === field.FieldConfigurationDto.ChurchServiceMemberFieldId);
  return !!own && isHiddenByAnswers(own, shown);
}

/** Nobody is asked for the day of a wedding that wasn't, and whoever says "No" to being a deacon has answered. */
function isEmpty(person: Readonly<Person>, field: MemberFieldConfiguration): boolean {
  const { IsCustomField, ColumnKeyString, FieldConfigurationDto: dto } = field;
  if (NEVER_MANDATORY.includes(dto.ChurchServiceMemberFieldId)) return false;
  if (ColumnKeyString === 'MarriageDate' && person.SocialStatus !== SocialStatus.Married) return false;
  if (ColumnKeyString === 'EngagementDate' && person.SocialStatus !== SocialStatus.Engaged) return false;
  if (ColumnKeyString === 'Deacon') return person.SpiritualInfo.IsDeacon === null;
  if (!IsCustomField) return isMissing(person, ColumnKeyString as SystemField);
  const value = valueOf(person, dto.ChurchServiceMemberFieldId);
  return Array.isArray(value) ? value.length === 0 : value === null || value === '';
}
