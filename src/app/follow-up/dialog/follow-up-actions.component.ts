/*
 * Lists the church's follow-up actions with one form for adding on top and, in at most one row at
 * a time, a form for renaming. The list belongs to the parent: adding, renaming and deleting all
 * end in `changed` with a new list, and the rows change once the parent passes it back in through
 * `actions`. Deleting asks for confirmation first and also tells the rest of the app that
 * follow-ups have changed.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpActionVm } from '../records/follow-up-records';
import { AddEditFollowUpActionComponent } from './add-edit-follow-up-action.component';

/** The church's follow-up actions: add one, rename one in its row, delete one. */
@Component({
  selector: 'pn-follow-up-actions',
  imports: [AddEditFollowUpActionComponent, IconComponent, NoDataResultComponent, TranslatePipe],
  template: `<h3>{{ 'followUp.followUpAction.addNewAction' | translate }}</h3>
    <pn-add-edit-follow-up-action (addUpdateFollowupCallback)="changed.emit($event)" />
    <h3 class="mt-4">{{ 'followUp.followUpAction.actions' | translate }}</h3>
    @for (action of actions(); track action.Id) {
      <div class="label-row" role="group" [attr.aria-label]="action.Name">
        <bdi>{{ action.Name }}</bdi>
        @if (renamed() === action) {
          <pn-add-edit-follow-up-action
            class="w-100"
            [editFollowUpAction]="action"
            (addUpdateFollowupCallback)="changed.emit($event)"
            (cancelEdit)="renamed.set(null)"
          />
        } @else {
          <button type="button" class="icon-button" [attr.aria-label]="'common.Edit' | translate" (click)="renamed.set(action)">
            <pn-icon icon="pen" />
          </button>
          <button type="button" class="icon-button" [attr.aria-label]="'common.Delete' | translate" (click)="delete(action)">
            <pn-icon class="text-red" icon="minus-circle" />
          </button>
        }
      </div>
    } @empty {
      <no-data-result />
    }`,
  styleUrl: '../../shared/named-labels/_label-rows.scss',
  styles: `
    // Inline, a row that comes would make Firefox draw the field above it anew, and lose a key typed meanwhile.
    :host {
      display: block;
    }

    h3 {
      margin-block-end: var(--space-2);
      font-size: var(--text-m);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowUpActionsComponent {
  /**
   * Never altered here; a parent that ignores `changed` would keep showing the old rows.
   */
  readonly actions = input.required<FollowUpActionVm[]>();
  readonly changed = output<FollowUpActionVm[]>();

  /** The row whose editor is open; a new list closes it. */
  protected readonly renamed = linkedSignal<FollowUpActionVm[], FollowUpActionVm | null>({
    source: this.actions,
    // Runs again whenever `actions` gets a new list. The template compares `renamed()` with the
    // row by identity, so an action kept from the old list might match no row of the new one.
    computation: () => null,
  });
  private readonly service = inject(FollowUpService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected delete({ Id }: FollowUpActionVm): void {
    // The request is handed over as a function, so the click on its own does not call the service.
    // The last function takes the answer, whose `ResultData` is the list without the deleted
    // action.
    this.requests.confirmAndSave(
      { msgKey: 'followUp.followUpAction.deleteFollowupActionConfirmMsg' },
      () => this.service.deleteFollowUpAction(Id),
      ({ ResultData }) => {
        // Outputs call their listeners at once, so the parent has received the new list before the
        // announcement goes out. Adding and renaming emit the list only, without an announcement
        // from here.
        this.changed.emit(ResultData);
        // The follow-ups that carried it have lost it.
        this.hub.announceFollowUpChanged();
      },
    );
  }
}
