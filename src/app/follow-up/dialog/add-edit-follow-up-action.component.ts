import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpActionVm } from '../records/follow-up-records';

/** The name of a new action, or a new name for one. */
@Component({
  selector: 'pn-add-edit-follow-up-action',
  imports: [NameFormComponent, TranslatePipe],
  template: `<pn-name-form
      #form
      [name]="editFollowUpAction()?.Name"
      [isSaving]="requests.isSaving"
      (named)="saveAction($event, form)"
      (cancelled)="cancelEdit.emit()"
      (input)="isNameExist = false"
    />
    @if (isNameExist) {
      <div class="text-red mt-1" role="alert">{{ 'calendar.nameIsExist' | translate }}</div>
    }`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddEditFollowUpActionComponent {
  /** Without it an action is added. */
  readonly editFollowUpAction = input<FollowUpActionVm>();
  /** The whole new list. */
  readonly addUpdateFollowupCallback = output<FollowUpActionVm[]>();
  readonly cancelEdit = output();

  protected isNameExist = false;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(FollowUpService);

  protected saveAction(name: string, form: NameFormComponent): void {
    this.isNameExist = false;
    const Id = this.editFollowUpAction()?.Id ?? 0;
    const action = { Id, Name: name.trim() };
    this.requests.ask(this.service.isFollowUpActionNameExist(action), (isTaken) => {
      this.isNameExist = isTaken;
      if (isTaken) return;
      this.requests.save(
        Id ? this.service.updateFollowUpAction(action) : this.service.createFollowUpAction(action),
        ({ ResultData }) => {
          form.clear();
          this.addUpdateFollowupCallback.emit(ResultData);
        },
      );
    });
  }
}
