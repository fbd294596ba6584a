import { DestroyRef, inject } from '@angular/core';
import { concat, interval, last, merge, type Observable, type Subscription, takeWhile } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { type ConfessionWaitingRowDto, WaitingListFilter } from '../records/waiting-records';
import { WaitingService } from '../waiting.service';
import type { WaitingComponent } from './waiting.component';

const REFRESH_MILLISECONDS = 20_000;

export class WaitingManager extends BaseViewManager<WaitingComponent> {
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(WaitingService);
  private readonly hub = inject(ModalCommunication);
  private listing?: Subscription;

  constructor(view: WaitingComponent) {
    super(view, 'WaitingManager');
  }

  start(): void {
    const { membersChangeAnnounced$, refreshWaitingListAnnounced$ } = this.hub;
    this.listConfessionWaiting();
    this.requests.listen(merge(membersChangeAnnounced$, refreshWaitingListAnnounced$), () => this.listConfessionWaiting());
    // The refresh leaves the overlay alone: it neither interrupts the operator nor frees the page during a save.
    this.requests.listen(interval(REFRESH_MILLISECONDS), () => this.listConfessionWaiting({ displayBlockUI: false }));
  }

  listConfessionWaiting(options?: RequestOptions): void {
    const { model } = this.view;
    const filter = { comingDate: new Date().toLocaleTimeString(), waitingListFilter: model.selectedFilter };
    this.listing?.unsubscribe();
    this.listing = this.requests.load(this.service.listConfessionWaiting(filter, options), (answer) => {
      if (answer) model.tableDataSource = answer;
    });
  }

  attend(Id: number): void {
    this.change(this.service.attend({ Id, ArrivalTime: this.dateUtility.getDateTimeMomentFormat(new Date()) }));
  }

  /**
   * The service moves by one place in the whole queue, so a row among those who have arrived goes on until it has passed
   * the next one in sight.
   */
  updateSequence({ SequenceNumber: place }: ConfessionWaitingRowDto, isUp: boolean): void {
    if (this.view.model.selectedFilter === WaitingListFilter.All) return this.change(this.service.updateSequence(place, isUp));
    const places = (this.view.model.tableDataSource?.Data ?? []).map((row) => row.SequenceNumber);
    const target = places[places.indexOf(place) + (isUp ? -1 : 1)] ?? place;
    const steps = Array.from({ length: Math.abs(target - place) }, (_, passed) =>
      this.service.updateSequence(isUp ? place - passed : place + passed, isUp),
    );
    if (steps.length)
      this.change(
        concat(...steps).pipe(
          takeWhile((answer) => isAccepted(answer), true),
          last(),
        ),
      );
  }

  deleteConfessionWaiting(id: number): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteConfessionWaiting(id),
      () => this.listConfessionWaiting(),
    );
  }

  /** A refusal mostly means that another device has changed the list, so any answer loads it anew. */
  private change(request: Observable<JsonActionResult>): void {
    const reload = () => this.listConfessionWaiting();
    this.requests.save(request, reload, { notSaved: reload });
  }
}
