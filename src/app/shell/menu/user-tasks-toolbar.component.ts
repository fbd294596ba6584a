import { ChangeDetectionStrategy, Component, DOCUMENT, effect, inject, TemplateRef, ViewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { RunningBackgroundTasksService } from '@app/core/data/background/running-background-tasks.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';

/** Says on phones that something still runs in the background; a tap tells what. */
@Component({
  selector: 'pn-user-tasks-statusbar',
  imports: [IconComponent, ModalTemplateComponent, NoDataResultComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="bar"
      [class.active]="runningTasks().length"
      [disabled]="!runningTasks().length"
      (click)="openRunningTasks()"
    >
      {{ 'common.inProgress' | translate }}
    </button>
    <ng-template #list>
      <pn-modalTemplate customClose hideActions (onclose)="closeTasksDialog()">
        <ng-container title>{{ 'common.runningTasks' | translate }}</ng-container>
        <div content>
          @for (task of runningTasks(); track task.id) {
            <p class="d-flex align-items-center gap-2">
              <pn-icon icon="spinner-third" [spin]="true" /> <small>{{ task.message | translate }}</small>
            </p>
          } @empty {
            <no-data-result />
          }
        </div>
      </pn-modalTemplate>
    </ng-template>
  `,
  styleUrl: './user-tasks-toolbar.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserTasksToolbarComponent {
  protected readonly runningTasks = toSignal(inject(RunningBackgroundTasksService).$workerTasks, { requireSync: true });
  @ViewChild('list', { static: true }) private readonly list!: TemplateRef<unknown>;
  private readonly dialogs = inject(DialogUtilityService);
  private dialog?: MatDialogRef<unknown>;

  constructor() {
    const { classList } = inject(DOCUMENT).body;
    effect((onCleanup) => {
      if (!this.runningTasks().length) return;
      classList.add('has-running-tasks');
      onCleanup(() => classList.remove('has-running-tasks'));
    });
  }

  openRunningTasks(): void {
    this.dialog = this.dialogs.openDialog(this.list, {}, 'md');
  }

  closeTasksDialog(): void {
    this.dialog?.close();
  }
}
