import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { type QuickAttendanceVm, ScheduleService } from '@app/events';
import { type LightMember, MergeMembersService } from '@app/people';
import { AutocompleteMultiselectComponent } from '@app/shared/autocomplete-multiselect/autocomplete-multiselect.component';
import type { AutocompleteSearchRequest } from '@app/shared/autocomplete-multiselect/autocomplete-search-request';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { checkInFormUrl } from '../check-in-form/check-in-form-address';
import { PendingForms, ScheduleActions } from '../check-in-form/pending-forms';

/** Checks in people who are not on the list. When the event has a form, closes with the address of the first person's form. */
@Component({
  imports: [
    AutocompleteMultiselectComponent,
    FormsModule,
    MemberInfoComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate>
    <ng-container ngProjectAs="[title]">{{ 'eventBookingPage.AddPeople' | translate }}</ng-container>
    <div content>
      <pn-autocomplete-multiselect
        id="Id"
        display="Name"
        listClass="members-list"
        [displayTemplate]="suggestion"
        [(ngModel)]="chosen"
        (get)="suggest($event)"
      />
      <ng-template #suggestion let-person>
        <pn-member-info [name]="person.Name" [photo]="person.Photo"
          ><small dir="ltr">{{ person.Mobile }}</small></pn-member-info
        >
      </ng-template>
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="closeDialog()">{{ 'common.cancel' | translate }}</button>
      <button
        type="button"
        class="btn btn-primary"
        mobileAction
        [disabled]="!chosen?.length || requests.isSaving"
        (click)="add()"
      >
        {{ 'common.add' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddPeopleDialogComponent extends OperationDialog<QuickAttendanceVm> {
  protected chosen: LightMember[] | null = [];
  private readonly people = inject(MergeMembersService);
  private readonly service = inject(ScheduleService);
  private readonly pendingForms = inject(PendingForms);
  private readonly hub = inject(ModalCommunication);

  protected suggest({ txt, answerWith }: AutocompleteSearchRequest<LightMember>): void {
    const request = { SearchText: txt, IncludeArchived: false, ExcludedMembersIds: this.chosenIds, SearchInAccount: false };
    answerWith(this.people.listLightMembersByName(request));
  }

  protected add(): void {
    const { ScheduleId, CheckInFormId: formId } = this.data;
    const ids = this.chosenIds;
    const payload = { ScheduleId, MemberEntries: ids.map((MemberId) => ({ MemberId, FormUserEntry: null })) };
    if (!formId) {
      this.perform(this.service.addNonParticipantsAttendance(payload), (answer) => {
        this.hub.announceAddedNonParticipantsAttendance(answer);
        this.closeDialog();
      });
      return;
    }
    const isMultiplePeopleCheckIn = ids.length > 1;
    if (isMultiplePeopleCheckIn) this.pendingForms.dispatch(ScheduleActions.addNonParticipants({ payload }));
    this.closeDialog(
      checkInFormUrl({
        formId,
        scheduleId: ScheduleId,
        memberId: ids[0],
        isMultiplePeopleCheckIn,
        isNonParticipantsAttendance: true,
      }),
    );
  }

  private get chosenIds(): number[] {
    return (this.chosen ?? []).map(({ Id }) => Id);
  }
}
