import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { type QuickAttendanceVm, ScheduleService } from '@app/events';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

@Component({
  selector: 'export-modal',
  imports: [FormsModule, MatRadioModule, MobileActionDirective, ModalTemplateComponent, SelectComponent, TranslatePipe],
  template: `<pn-modalTemplate nothing-to-lose>
    <ng-container ngProjectAs="[title]">{{ 'quickAttendancePage.modalExportTitle' | translate }}</ng-container>
    <div content class="d-grid gap-3">
      <mat-radio-group [attr.aria-label]="'quickAttendancePage.modalExportTitle' | translate" [(ngModel)]="request.IsAttended">
        @if (data.attended) {
          <mat-radio-button [value]="true">{{ 'quickAttendancePage.attendedMembersTab' | translate }}</mat-radio-button>
        }
        @if (data.absent) {
          <mat-radio-button [value]="false">{{ 'quickAttendancePage.absentMembersTab' | translate }}</mat-radio-button>
        }
      </mat-radio-group>
      @if (data.schedule.ShowGroupsInFilter) {
        <pn-select
          [label]="'quickAttendancePage.exportByGroup' | translate"
          [list]="data.schedule.ScheduleGroups"
          [(ngModel)]="request.GroupId"
        />
      }
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="closeDialog()">
        {{ 'quickAttendancePage.modalExportCancelBtn' | translate }}
      </button>
      <button type="button" class="btn btn-primary" cdkFocusInitial mobileAction (click)="download()">
        {{ 'quickAttendancePage.modalExportDownloadBtn' | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ExportModalComponent extends OperationDialog<{ schedule: QuickAttendanceVm; attended: number; absent: number }> {
  protected readonly request = {
    ScheduleId: this.data.schedule.ScheduleId,
    IsAttended: this.data.attended > 0 || !this.data.absent,
    GroupId: 0,
  };
  private readonly service = inject(ScheduleService);

  protected download(): void {
    this.service.exportMembers(this.request);
    this.closeDialog();
  }
}
