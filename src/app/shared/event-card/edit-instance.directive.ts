import { Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { takeUntil } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { Security } from '@app/core/constants/security';
import { ModalCommunication } from '../dialogs/modal-communication';
import { PnModalService } from '../dialogs/pn-modal.service';
import { Occurrence, OccurrenceUpdate } from './occurrence';
import { OccurrenceItem } from './occurrence-item';

const { editEventInstanceUrl, editScheduleContentUrl } = Actions.Meeting.Schedule;

/** Opens the editor of an occurrence, or of the event when it takes place only once. */
@Directive({ selector: '[editInstance]', exportAs: 'editInstance' })
export class EditInstanceDirective extends OccurrenceItem {
  @Input({ required: true }) editInstance!: Occurrence | null | undefined;
  @Input() IsRecurrence?: boolean;
  @Input() isGroupLeaderCanEditEvent?: boolean;
  /** Off: the page itself calls `editInstanceFn`. */
  @Input() directAction = true;
  @Output() readonly onUpdated = new EventEmitter<OccurrenceUpdate>();
  private readonly modal = inject(PnModalService);
  private readonly hub = inject(ModalCommunication);

  editInstanceFn(): void {
    const occurrence = this.editInstance;
    if (!occurrence) return;
    this.hub.eventInstancesUpdatedAnnounced$
      .pipe(takeUntil(this.hub.modalClosingFinishedAnnounced$))
      .subscribe((update) => update?.Name && this.onUpdated.emit(update));
    this.modal.openModal(this.IsRecurrence ? addressOfOccurrence(occurrence) : `${editScheduleContentUrl}/${occurrence.EventId}`);
  }

  protected isAllowed(): boolean {
    return !!this.editInstance?.EventId && (this.holds(Security.Permissions.Edit) || !!this.isGroupLeaderCanEditEvent);
  }

  protected override run(): void {
    if (this.directAction) this.editInstanceFn();
  }
}

function addressOfOccurrence({ ScheduleId, EventId, Date: date }: Occurrence): string {
  const query =
    ScheduleId > 0 ? `id=${ScheduleId}&isVirtual=false` : `id=${EventId}&isVirtual=true&instanceDate=${date.slice(0, 10)}`;
  return `${editEventInstanceUrl}?${query}`;
}
