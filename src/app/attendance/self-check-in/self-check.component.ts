import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { AttendanceActions, MemberEventService, type OccurrenceCardVm, type SelfCheckInDto } from '@app/events';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import { checkInFormUrl } from '../check-in-form/check-in-form-address';
import { PendingForms, SelfCheckInActions } from '../check-in-form/pending-forms';
import type { MemberSelfCheckInVm } from '../records/self-check-in';
import { SelfCheckInStatus } from './check-in-status-dialog.component';

/** Either the check-in is saved, or it goes on at this page of the event's form. */
export type SelfCheckResult = { status?: SelfCheckInStatus; formUrl?: string } | undefined;

/** A member chooses who of their family is there. */
@Component({
  selector: 'pn-self-checkin',
  imports: [IconComponent, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'events.attendanceMembers' | translate }}</ng-container>
    <div content>
      <div class="people">
        @for (person of people; track person) {
          @let isOn = selected.has(person);
          <button
            type="button"
            class="pn-card"
            [class.selected]="isOn"
            [attr.aria-pressed]="isOn"
            [disabled]="!isOn && !person.IsRelated"
            (click)="selectMember(person)"
          >
            <b class="d-flex justify-content-between"
              >{{ roleKeyOf(person) | translate }} <pn-icon icon="check" [class.invisible]="!isOn"
            /></b>
            <bdi>{{ person.MemberName }}</bdi>
            @if (!isOn && !person.IsRelated) {
              <small class="d-block"><pn-icon icon="info-circle" /> {{ 'schedulePage.cannotAttend' | translate }}</small>
            }
          </button>
        }
      </div>
      @if (isNobodyChosen) {
        <p class="text-red mt-3 mb-0" role="alert">{{ 'events.selectPerson' | translate }}</p>
      }
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-primary" mobileAction [disabled]="requests.isSaving" (click)="checkIn()">
        {{ 'events.attendance' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  styles: `
    .people {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(13rem, 1fr));
      gap: var(--space-3);
    }
    .pn-card {
      padding: var(--space-3);
      text-align: start;
      cursor: pointer;
    }
    .pn-card:disabled {
      color: var(--text-soft);
      cursor: default;
    }
    .selected {
      border-color: var(--primary-fill);
      background: var(--primary-tint);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SelfCheckComponent extends OperationDialog<OccurrenceCardVm> implements OnInit {
  protected people: MemberSelfCheckInVm[] = [];
  /** In the order in which they were chosen. */
  protected selected = new Set<MemberSelfCheckInVm>();
  protected isNobodyChosen = false;
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(MemberEventService);
  private readonly pendingForms = inject(PendingForms);
  private readonly store = inject(Store);
  private readonly roles = inject(TranslateService).getFamilyRoleList();

  ngOnInit(): void {
    const request = this.service.listMemberFamilyForSelfCheckIn<MemberSelfCheckInVm[] | null>(this.data.ScheduleId);
    const show = (people?: MemberSelfCheckInVm[] | null) => {
      if (!people) return this.closeDialog();
      this.people = people;
      this.selected = new Set(people.filter((one) => one.IsAttendedAlready));
    };
    this.requests.loadRecord(request, show);
  }

  protected roleKeyOf({ FamilyRole }: MemberSelfCheckInVm): string {
    return this.roles.find(({ Value }) => Value === FamilyRole)?.Key ?? 'membersPage.member';
  }

  protected selectMember(person: MemberSelfCheckInVm): void {
    this.isNobodyChosen = false;
    if (!this.selected.delete(person)) this.selected.add(person);
  }

  protected checkIn(): void {
    this.isNobodyChosen = !this.selected.size && !this.people.some((one) => one.IsAttendedAlready);
    if (this.isNobodyChosen) return;
    const { ScheduleId: scheduleId, CheckInFormId: formId } = this.data;
    const firstNew = [...this.selected].find((one) => !one.IsAttendedAlready);
    if (formId && firstNew) {
      const payload = this.getMembersCheckIn(true);
      this.pendingForms.dispatch(SelfCheckInActions.add({ payload }));
      const memberId = payload.MemberSelfCheckInDtos[this.people.indexOf(firstNew)].MemberId;
      this.closeDialog({ formUrl: checkInFormUrl({ formId, scheduleId, memberId, isMultiplePeopleCheckIn: true }) });
      return;
    }
    const dto = this.getMembersCheckIn(false);
    this.perform(this.service.selfCheckIn(dto).pipe(tellRefusal()), () => {
      const now = this.dateUtility.getDateTimeMomentFormat(new Date());
      const members = dto.MemberSelfCheckInDtos.filter((one) => one.Attend !== one.IsAttendedAlready).map(
        ({ MemberId, Attend }) => ({
          scheduleId,
          memberId: MemberId,
          isCheckIn: Attend,
          type: 'in' as const,
          date: Attend ? now : null,
        }),
      );
      this.store.dispatch(AttendanceActions.CHECK_IN_STATE_CHANGES({ members }));
      const isCheckIn = members.every((one) => one.isCheckIn);
      this.closeDialog({ status: isCheckIn ? SelfCheckInStatus.Success : SelfCheckInStatus.Saved });
    });
  }

  /** The pages of a form tell people without a record apart by ids below 0. */
  private getMembersCheckIn(withTemporaryIds: boolean): SelfCheckInDto {
    let temporaryId = 0;
    return {
      ScheduleId: this.data.ScheduleId,
      MemberSelfCheckInDtos: this.people.map((person) => ({
        MemberId: person.MemberId || (withTemporaryIds ? --temporaryId : 0),
        SubmissionId: person.SubmissionId,
        MemberName: person.MemberName,
        IsAttendedAlready: person.IsAttendedAlready,
        Attend: this.selected.has(person),
        FormUserEntryDto: null,
      })),
    };
  }
}
