/*
 * Wraps the shared name form for a follow-up action and supplies it with the check for a taken
 * name and with the saving. Whether an action is added or renamed depends only on the
 * `editFollowUpAction` input, and the form's outcome is passed on to the parent through the
 * outputs.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpActionVm } from '../records/follow-up-records';

/** The name of a new action, or a new name for one. */
@Component({
  selector: 'pn-add-edit-follow-up-action',
  imports: [NameFormComponent],
  template: `<pn-name-form
    [name]="editFollowUpAction()?.Name"
    [isTaken]="isTaken"
    [save]="save"
    (saved)="addUpdateFollowupCallback.emit($event)"
    (cancelled)="cancelEdit.emit()"
  />`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddEditFollowUpActionComponent {
  /** Without it an action is added. */
  readonly editFollowUpAction = input<FollowUpActionVm>();
  /** The whole new list. */
  readonly addUpdateFollowupCallback = output<FollowUpActionVm[]>();
  readonly cancelEdit = output();

  private readonly service = inject(FollowUpService);

  protected readonly isTaken = (Name: string) => this.service.isFollowUpActionNameExist({ Id: this.id, Name });
  /**
   * An arrow function in a field keeps `this` when the form calls it. The form's `options` reach
   * only the creating request.
   */
  protected readonly save = (Name: string, options?: RequestOptions) =>
    this.id
      ? this.service.updateFollowUpAction({ Id: this.id, Name })
      : this.service.createFollowUpAction({ Id: this.id, Name }, options);

  /**
   * Read at each call, because inputs are not set yet while the fields are initialised. The 0 of a
   * new action is falsy and so leads `save` to create.
   */
  private get id(): number {
    return this.editFollowUpAction()?.Id ?? 0;
  }
}
