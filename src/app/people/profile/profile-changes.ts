import { DestroyRef, ElementRef, inject, Injectable, NgZone } from '@angular/core';
import { objectDeepCopy } from '@app/core/base/values';
import type { MemberModel } from '../records/member-model';
import type { ProfileForm } from './profile-form';

/** One of these comes before anything that a person, or the browser's autofill, does to a control. */
const USER_EVENTS = ['pointerdown', 'keydown', 'click', 'input', 'change', 'drop'];

type WatchedForm = Pick<ProfileForm, 'data' | 'model' | 'memberFormService'>;

/**
 * Knows whether the person form was changed. Controls tidy up their values when they are first drawn, which is no
 * change; so the form is compared with what it held just before the user first touched it.
 */
@Injectable()
export class ProfileChanges {
  private form!: WatchedForm;
  private untouchedContent?: string;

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
    this.untouchedContent = undefined;
  }

  /** Also for changes that come from outside the form, such as a relative added in another dialog. */
  beforeChange(): void {
    this.untouchedContent ??= this.content();
  }

  get isChanged(): boolean {
    return this.untouchedContent !== undefined && this.untouchedContent !== this.content();
  }

  /** What completes the address by itself, such as the place that the map finds for it, is no change of it. */
  completeAddress(complete: () => void): void {
    const isChanged = this.isPartChanged('Address');
    complete();
    if (this.untouchedContent === undefined || isChanged) return;
    const [before, ...fields] = JSON.parse(this.untouchedContent) as [MemberModel];
    const [{ Address: completed }] = JSON.parse(this.content()) as [MemberModel];
    const Address = { ...before.Address, Model: completed.Model };
    this.untouchedContent = JSON.stringify([{ ...before, Address }, ...fields]);
  }

  /** Whether the home phone or the address was changed here. */
  isPartChanged(part: 'Telephone' | 'Address'): boolean {
    if (this.untouchedContent === undefined) return false;
    const valueIn = (content: string) => {
      const [member] = JSON.parse(content) as [MemberModel];
      return JSON.stringify(part === 'Address' ? member.Address.Model : member.Telephone);
    };
    return valueIn(this.untouchedContent) !== valueIn(this.content());
  }

  private content(): string {
    const { data, model, memberFormService } = this.form;
    const member = objectDeepCopy(data.Model);
    memberFormService.updateModelFromMemberForm(member);
    return JSON.stringify([member, model.allCustomFieldsSections.map(({ value }) => value ?? null)]);
  }
}
