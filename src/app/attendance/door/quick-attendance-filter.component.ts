import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { Gender } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import type { QuickAttendanceVm } from '@app/events';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { defaultFilter, type QuickAttendanceFilter } from './quick-attendance-filter';

/** Edits a copy of the list's filter and closes with it. */
@Component({
  selector: 'filter-modal',
  imports: [
    FieldLabelComponent,
    FormsModule,
    MatCheckbox,
    MatRadioModule,
    MobileActionDirective,
    ModalTemplateComponent,
    MultiSelectComponent,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate nothing-to-lose>
    <ng-container ngProjectAs="[title]">{{ 'quickAttendancePage.modalFilterTitle' | translate }}</ng-container>
    <div content class="d-grid gap-3">
      <div>
        <b id="sort-by" class="d-block">{{ 'quickAttendancePage.filterSortBy' | translate }}</b>
        <mat-radio-group aria-labelledby="sort-by" [(ngModel)]="filter.orderByAlphabetical">
          <mat-radio-button class="me-2" [value]="true">{{
            'quickAttendancePage.alphabeticalRadioBtn' | translate
          }}</mat-radio-button>
          <mat-radio-button [value]="false">{{ 'quickAttendancePage.lastAttendedLabel' | translate }}</mat-radio-button>
        </mat-radio-group>
      </div>
      @if (data.schedule.ShowGroupsInFilter) {
        <div>
          <lbl for="filter-groups" [label]="'quickAttendancePage.filterByGroup' | translate" />
          <pn-multiSelect
            id="filter-groups"
            [dataSource]="filterGroups"
            [placeHolder]="'membersPage.advancedSearch.allGroups' | translate"
            [pnModel]="filter.SelectedGroupsId"
            (pnModelChange)="filter.SelectedGroupsId = $event ?? []"
          />
        </div>
      }
      @if (hasGender) {
        <div role="group" aria-labelledby="by-gender">
          <b id="by-gender" class="d-block">{{ 'quickAttendancePage.filterByGender' | translate }}</b>
          @for (one of genders; track one.value) {
            <mat-checkbox class="me-2" [disabled]="one.isOn && chosenGenders.length === 1" [(ngModel)]="one.isOn">{{
              one.key | translate
            }}</mat-checkbox>
          }
        </div>
      }
      <div>
        <button type="button" class="btn btn-outline-primary btn-sm" (click)="reset()">{{ 'common.reset' | translate }}</button>
      </div>
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="closeDialog()">
        {{ 'quickAttendancePage.modalCancelBtn' | translate }}
      </button>
      <button type="button" class="btn btn-primary" cdkFocusInitial mobileAction (click)="apply()">
        {{ 'quickAttendancePage.modalApplyBtn' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QuickAttendanceFilterComponent extends OperationDialog<{
  filter: QuickAttendanceFilter;
  schedule: QuickAttendanceVm;
}> {
  protected readonly filter = structuredClone(this.data.filter);
  protected readonly filterGroups = (this.data.schedule.ScheduleGroups ?? []).filter(({ Key }) => Number(Key));
  protected readonly hasGender = inject(MemberSecurityService).isMemberFieldEnabled('Gender');
  protected readonly genders = [
    { value: Gender.Male, key: 'gender.male' },
    { value: Gender.Female, key: 'gender.female' },
    { value: Gender.Unknown, key: 'gender.unknown' },
  ].map((one) => ({ ...one, isOn: this.filter.gender.some((gender) => gender === Gender.All || gender === one.value) }));

  protected get chosenGenders(): Gender[] {
    return this.genders.filter(({ isOn }) => isOn).map(({ value }) => value);
  }

  protected reset(): void {
    this.closeDialog(defaultFilter());
  }

  protected apply(): void {
    const chosen = this.chosenGenders;
    this.closeDialog({ ...this.filter, gender: chosen.length === this.genders.length ? [Gender.All] : chosen });
  }
}
