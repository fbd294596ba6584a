import { DestroyRef, inject, Injectable } from '@angular/core';
import { Observable, Subscription } from 'rxjs';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { emptyMemberVm, MemberUtilityService, type MemberVm } from '@app/people';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** The record of a page that shows one person for reading. The page provides it. */
@Injectable()
export class ShownPerson {
  /** None of it is drawn before: an empty record looks like somebody of whom nothing is known. */
  isThere = false;
  memberModalVM = emptyMemberVm();
  customFieldsSections: FieldConfig[] = [];

  private readonly utility = inject(MemberUtilityService);
  private readonly rights = inject(MemberSecurityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private loading?: Subscription;

  /** Only the newest request counts, and a refusal leaves what is shown. */
  load<Answer>(request: Observable<Answer | null>, loaded: (answer: Answer) => void): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(request, (answer) => answer && loaded(answer));
  }

  show(record: MemberVm, inDirectory = false): void {
    const dates = new DateUtility();
    const { Model: person } = record;
    const { RecordInfoViewModel: info } = person;
    person.JoinDate = dates.parseJsonDate(person.JoinDate);
    info.CreatedOn = dates.parseJsonDate(info.CreatedOn);
    info.LastModifiedOn = dates.parseJsonDate(info.LastModifiedOn);
    this.isThere = true;
    this.memberModalVM = record;
    this.customFieldsSections = this.utility.prepareCustomFields(
      record,
      this.rights.getMemberRoleFieldsConfigurations(),
      inDirectory,
    );
  }
}
