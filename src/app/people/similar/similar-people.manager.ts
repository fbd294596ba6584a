import { inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { tellsItself } from '@app/core/data/failures';
import { Validators } from '@app/shared/forms/validators';
import type { ProfileForm, ProfileModel } from '../profile/profile-form';
import { MemberService } from '../records/member.service';
import type { SimilarMemberItem } from '../records/similar-member-item';

type SimilarList = keyof Pick<
  ProfileModel,
  'similarMembers' | 'similarMobileMembers' | 'similarEmailMembers' | 'similarSsnMembers'
>;

interface Question {
  text: string;
  request?: Subscription;
}

/** Looks for people like the one being typed in; the form calls these when a field is left. Members are told nothing of others. */
export class SimilarPeopleManager extends BaseViewManager<ProfileForm> {
  private readonly service = inject(MemberService);
  private readonly asked = new Map<SimilarList, Question>();

  showHideExistingMembersWithSameName(): void {
    const { firstName, secondName, thirdName, fourthName } = this.view.memberForm.value;
    const name = [firstName, secondName, thirdName, fourthName].filter(Boolean).join(' ');
    this.look('similarMembers', firstName && secondName ? name : '', (text, id) => this.service.listMemberByName(text, id));
  }

  mobileChanged(): void {
    const { mobile } = this.view.memberForm.value;
    this.view.memberForm.patchValue({ mobile });
    this.look('similarMobileMembers', mobile, (text, id) => this.service.listMemberByMobile(text, id));
  }

  emailChanged(): void {
    const { email } = this.view.memberForm.value;
    this.look('similarEmailMembers', email, (text, id) => this.service.listMemberByEmail(text, id));
  }

  showHideExistingMembersWithSameSsn(): void {
    const { ssn } = this.view.memberForm.value;
    const whole = ssn?.length === Validators.ssnLength ? ssn : '';
    this.look('similarSsnMembers', whole, (text, id) => this.service.listMembersBySSN(text, id));
  }

  /** Of somebody who is listed under one of the fields. */
  nameOf(id: number): string {
    const { similarMembers, similarMobileMembers, similarEmailMembers, similarSsnMembers } = this.view.model;
    const listed = [similarMembers, similarMobileMembers, similarEmailMembers, similarSsnMembers].flat();
    return listed.find(({ Id }) => Id === id)?.Name ?? '';
  }

  /**
   * A field that is left as it was keeps its list: what is clicked there takes the focus from the field first,
   * and must not vanish under the finger.
   */
  private look(
    list: SimilarList,
    text: string,
    find: (text: string, excludedId: number) => Observable<SimilarMemberItem[]>,
  ): void {
    const { model, data } = this.view;
    const last = this.asked.get(list);
    if (model.isMemberAccess || (last?.text ?? '') === (text ?? '')) return;
    last?.request?.unsubscribe();
    model[list] = [];
    const question: Question = { text };
    this.asked.set(list, question);
    if (!text) return;
    question.request = find(text, data.Model.Id).subscribe({
      next: (found) => this.show(list, found),
      // It is asked again when the field is next left.
      error: (failure) => {
        tellsItself(failure);
        this.asked.delete(list);
      },
    });
  }

  private show(list: SimilarList, found: SimilarMemberItem[]): void {
    this.view.model[list] = found;
    this.view.markForCheck();
  }
}
