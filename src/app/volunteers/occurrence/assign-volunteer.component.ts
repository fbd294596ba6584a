import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { nextFieldName } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { FormMenuComponent } from '@app/shared/form-menu/form-menu.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { HostRequest } from '../host-request';
import { VolunteerService } from '../records/volunteer.service';
import type { AssignVolunteerDto, VolunteerCandidateDto } from '../records/volunteer-records';

/** Finds people and hands them to the host, which gives them the role. */
@Component({
  selector: 'pn-assign-volunteer',
  imports: [FieldLabelComponent, FormMenuComponent, IconComponent, MultiSelectComponent, TranslatePipe],
  template: `
    <button #button type="button" class="btn btn-sm btn-primary w-100" aria-haspopup="dialog" (click)="menu.open()">
      <pn-icon icon="plus-circle" />{{ 'volunteers.assign' | translate }}
    </button>
    <pn-form-menu #menu [button]="button" [label]="'volunteers.assign' | translate" [width]="420">
      <form (submit)="$event.preventDefault(); addVolunteer()">
        <lbl [for]="id" [label]="'common.name' | translate" [required]="true" />
        <div class="d-flex align-items-start gap-2">
          <pn-multiSelect
            textField="MemberName"
            valueField="MemberId"
            [id]="id"
            [itemTemplate]="candidate"
            [selectedItemTemplate]="candidate"
            [footerTemplate]="hasConflict ? conflictNote : null"
            [errorKey]="model.isTried && !model.selectedMembersIds.length ? 'validationsMsg.required' : ''"
            [pnModel]="model.selectedMembersIds"
            (pnModelChange)="model.selectedMembersIds = $event ?? []"
            (read)="getMembers($event)"
          />
          <button type="submit" class="btn btn-primary flex-shrink-0" [disabled]="model.isAddInProgress">
            @if (model.isAddInProgress) {
              <pn-icon icon="spinner" [spin]="true" />
            }
            {{ 'common.add' | translate }}
          </button>
        </div>
      </form>
    </pn-form-menu>
    <ng-template #candidate let-one>
      <span [class.text-red]="one.IsConflicted"
        ><bdi>{{ one.MemberName }}</bdi
        >{{ one.IsConflicted ? ' *' : '' }}</span
      >
    </ng-template>
    <ng-template #conflictNote>
      <small class="d-block text-center text-red">*{{ 'volunteers.volunteerAssignedMsg' | translate }}</small>
    </ng-template>
  `,
  styles: `
    pn-multiSelect {
      flex: 1;
      min-width: 0;
    }
    [type='submit'] {
      min-height: calc(var(--control-height) + var(--space-1));
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AssignVolunteerComponent {
  readonly scheduleEventVolunteerRoleId = input.required<number>();
  readonly submitted = output<HostRequest<AssignVolunteerDto>>();
  readonly model = {
    selectedMembersIds: [] as number[],
    membersDataSource: [] as VolunteerCandidateDto[],
    isTried: false,
    isAddInProgress: false,
    /** The list was opened again while others were being added. */
    isNextSought: false,
  };

  protected readonly id = nextFieldName();
  private readonly service = inject(VolunteerService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly formMenu = viewChild.required(FormMenuComponent);

  protected get hasConflict(): boolean {
    return this.model.membersDataSource.some(({ IsConflicted }) => IsConflicted);
  }

  /** Who is chosen stays in the list, whatever is typed next. */
  protected getMembers({ text = '', answerWith }: ItemsRequest): void {
    const { model } = this;
    model.isNextSought = true;
    const question = this.service.getMembersToVolunteerAssignment(text, this.scheduleEventVolunteerRoleId());
    const withChosen = question.pipe(
      map((answer) => {
        const found = answer ?? [];
        const kept = model.membersDataSource.filter(
          ({ MemberId }) => model.selectedMembersIds.includes(MemberId) && !found.some((one) => one.MemberId === MemberId),
        );
        return (model.membersDataSource = [...found, ...kept]);
      }),
    );
    answerWith(withChosen);
  }

  protected addVolunteer(): void {
    const { model } = this;
    model.isTried = true;
    const MembersIds = model.selectedMembersIds;
    if (!MembersIds.length) return;
    Object.assign(model, { isAddInProgress: true, isNextSought: false });
    this.submitted.emit({
      data: { MembersIds, ScheduleEventVolunteerRoleId: this.scheduleEventVolunteerRoleId() },
      callBack: (isDone) => {
        model.isAddInProgress = false;
        if (!isDone) return;
        // Whoever was chosen meanwhile, or is being looked for, is still to be added.
        const selectedMembersIds = model.selectedMembersIds.filter((id) => !MembersIds.includes(id));
        Object.assign(model, { selectedMembersIds, isTried: false });
        if (!model.isNextSought) this.formMenu().close();
      },
    });
  }
}
