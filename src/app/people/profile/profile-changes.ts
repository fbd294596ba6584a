import { DestroyRef, ElementRef, inject, Injectable, NgZone } from '@angular/core';
import { objectDeepCopy } from '@app/core/base/values';
import { MemberUtilityService } from '../custom-fields/member-utility.service';
import { emptyMember } from '../records/empty-member';
import type { FamilyMemberItem, MemberModel } from '../records/member-model';
import { personToSave } from './person-to-save';
import type { ProfileForm } from './profile-form';

/** One of these comes before anything that a person, or the browser's autofill, does to a control. */
const USER_EVENTS = ['pointerdown', 'keydown', 'click', 'input', 'change', 'drop'];

type WatchedForm = Pick<ProfileForm, 'data' | 'model' | 'memberFormService'>;

/**
 * Knows what was changed in the person form. Controls tidy up their values when they are first drawn, which is no
 * change; so the form is compared with what it held just before the user first touched it.
 */
@Injectable()
export class ProfileChanges {
  private readonly utility = inject(MemberUtilityService);
  private form!: WatchedForm;
  private untouched?: MemberModel;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const remember = () => this.beforeChange();
    // Captured, so that it runs before the control's own listener.
    inject(NgZone).runOutsideAngular(() => USER_EVENTS.forEach((name) => element.addEventListener(name, remember, true)));
    inject(DestroyRef).onDestroy(() => USER_EVENTS.forEach((name) => element.removeEventListener(name, remember, true)));
  }

  /** The form shows another record, which counts as unchanged. */
  startOver(form: WatchedForm): void {
    this.form = form;
    this.untouched = undefined;
  }

  /** Also for changes that come from outside the form, such as a relative added in another dialog. */
  beforeChange(): void {
    this.untouched ??= this.content();
  }

  get isChanged(): boolean {
    return this.untouched !== undefined && !isEqual(this.untouched, this.content());
  }

  /** What completes the address by itself, such as the place that the map finds for it, is no change of it. */
  completeAddress(complete: () => void): void {
    const isChanged = this.isPartChanged('Address');
    complete();
    if (this.untouched && !isChanged) this.untouched.Address.Model = this.content().Address.Model;
  }

  /** Whether the home phone or the address was changed here. */
  isPartChanged(part: 'Telephone' | 'Address'): boolean {
    const { untouched, form } = this;
    if (!untouched) return false;
    // The form asks with every key, and a copy of the whole record would take a sixth of its time.
    const now = { ...emptyMember(), Address: objectDeepCopy(form.data.Model.Address) };
    form.memberFormService.updateModelFromMemberForm(now);
    return part === 'Address'
      ? !isEqual(untouched.Address.Model, now.Address.Model)
      : untouched.Telephone !== (now.Telephone || null);
  }

  /** Whether somebody is in the family who wasn't when the form was opened. */
  get hasRelativeJoined(): boolean {
    const before = this.untouched?.FamilyMembers ?? [];
    const isNew = ({ MemberId }: FamilyMemberItem) => !MemberId || !before.some((row) => row.MemberId === MemberId);
    return !!this.untouched && (this.form.data.Model.FamilyMembers ?? []).some((row) => !row.IsCurrentMember && isNew(row));
  }

  /** Gives the function that adds to a record as it is stored by then what has been changed here until now. */
  taken(): (stored: MemberModel) => MemberModel {
    const here = this.content();
    const opened = this.untouched ?? here;
    return (stored) => personToSave(opened, here, stored);
  }

  /** The record as the form would send it now. */
  private content(): MemberModel {
    const { data, model, memberFormService } = this.form;
    const member = objectDeepCopy(data.Model);
    memberFormService.updateModelFromMemberForm(member);
    this.utility.getCustomFieldsValues(member, model.allCustomFieldsSections);
    this.utility.setDefaultValues(this.utility.formatMemberDates(member));
    return member;
  }
}

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
