import { ChangeDetectionStrategy, Component, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { nextFieldName } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { FormMenuComponent } from '@app/shared/form-menu/form-menu.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { isSaveHeldUp } from '@app/shared/requests/unfinished-fields';
import type { HostRequest } from '../host-request';
import { MOST_NEEDED, type ScheduleRoleCountDto } from '../records/volunteer-records';

/** Changes how many volunteers one occurrence needs in a role. */
@Component({
  selector: 'pn-edit-schedule-role',
  imports: [FieldLabelComponent, FormMenuComponent, IconComponent, NumericComponent, TranslatePipe],
  template: `
    @let label = 'volunteers.neededVolunteers' | translate;
    <button
      #button
      type="button"
      class="icon-button"
      aria-haspopup="dialog"
      [title]="label"
      [attr.aria-label]="label"
      [disabled]="isUpdating() && !menu.isOpen()"
      (click)="menu.open()"
    >
      <pn-icon icon="pen" />
    </button>
    <pn-form-menu #menu [button]="button" [label]="label" [width]="260" (closed)="typed.set(count())">
      @if (menu.isOpen()) {
        <form #form (submit)="$event.preventDefault(); updateRole(form)">
          <lbl [for]="id" [label]="label" />
          <div class="d-flex align-items-start gap-2">
            <pn-numeric
              noPlaceholder
              [id]="id"
              [min]="0"
              [max]="mostNeeded"
              [pnModel]="typed() || null"
              (pnModelChange)="typed.set($event ?? 0)"
            />
            <button type="submit" class="btn btn-primary flex-shrink-0" [disabled]="isUpdating()">
              @if (isUpdating()) {
                <pn-icon icon="spinner" [spin]="true" />
              }
              {{ 'common.update' | translate }}
            </button>
          </div>
        </form>
      }
    </pn-form-menu>
  `,
  // At its usual width, the field would push the button out of the menu.
  styles: `
    pn-numeric {
      flex: 1;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditScheduleRoleComponent {
  readonly scheduleEventVolunteerRoleId = input.required<number>();
  readonly count = input.required<number>();
  readonly submitted = output<HostRequest<ScheduleRoleCountDto>>();

  protected readonly id = nextFieldName();
  protected readonly mostNeeded = MOST_NEEDED;
  protected readonly typed = linkedSignal(() => this.count());
  protected readonly isUpdating = signal(false);
  private readonly formMenu = viewChild.required(FormMenuComponent);

  protected updateRole(form: Element): void {
    if (isSaveHeldUp(form)) return;
    this.isUpdating.set(true);
    this.submitted.emit({
      data: { ScheduleEventVolunteerRoleId: this.scheduleEventVolunteerRoleId(), Count: this.typed() },
      callBack: (isDone) => {
        this.isUpdating.set(false);
        if (isDone) this.formMenu().close();
      },
    });
  }
}
