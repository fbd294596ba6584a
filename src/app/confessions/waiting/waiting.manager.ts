import { DestroyRef, inject } from '@angular/core';
import { concat, interval, merge, type Observable, type Subscription, switchMap, takeLast, takeWhile } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { DateUtility } from '@app/core/utilities/date.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { type ConfessionWaitingRowDto, WaitingListFilter } from '../records/waiting-records';
import { WaitingService } from '../waiting.service';
import type { WaitingComponent } from './waiting.component';

const REFRESH_MILLISECONDS = 20_000;

export class WaitingManager extends BaseViewManager<WaitingComponent> {
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(WaitingService);
  private readonly hub = inject(ModalCommunication);
  private listing?: Subscription;

  start(): void {
    const { membersChangeAnnounced$, refreshWaitingListAnnounced$ } = this.hub;
    this.listConfessionWaiting();
    this.requests.listen(merge(membersChangeAnnounced$, refreshWaitingListAnnounced$), () => this.listConfessionWaiting());
    // The refresh leaves the overlay alone: it neither interrupts the operator nor frees the page during a save.
    this.requests.listen(interval(REFRESH_MILLISECONDS), () => this.listConfessionWaiting({ displayBlockUI: false }));
  }

  listConfessionWaiting(options?: RequestOptions): void {
    this.listing?.unsubscribe();
    this.listing = this.requests.load(this.read(options), (answer) => {
      if (answer) this.view.model.tableDataSource = answer;
    });
  }

  attend(Id: number): void {
    this.change(this.service.attend({ Id, ArrivalTime: this.dateUtility.getDateTimeMomentFormat(new Date()) }));
  }

  /** A move names a place, where another device may have put somebody else: the list is read anew. */
  updateSequence({ Id }: ConfessionWaitingRowDto, isUp: boolean): void {
    this.change(this.read().pipe(switchMap((answer) => this.move(answer?.Data ?? [], Id, isUp))));
  }

  deleteConfessionWaiting(row: ConfessionWaitingRowDto): void {
    const reload = () => this.listConfessionWaiting();
    this.requests.confirmAndSave(ARE_YOU_SURE, () => this.service.deleteConfessionWaiting(row), reload, { notSaved: reload });
  }

  private read(options?: RequestOptions): Observable<GridDataSource<ConfessionWaitingRowDto> | null> {
    const filter = { comingDate: new Date().toLocaleTimeString(), waitingListFilter: this.view.model.selectedFilter };
    return this.service.listConfessionWaiting(filter, options);
  }

  /**
   * The service moves by one place in the whole queue, so a row among those who have arrived goes on until it has passed
   * the next one in sight.
   */
  private move(rows: ConfessionWaitingRowDto[], id: number, isUp: boolean): Observable<JsonActionResult> {
    const index = rows.findIndex((row) => row.Id === id);
    const place = rows[index]?.SequenceNumber ?? 0;
    if (place && this.view.model.selectedFilter === WaitingListFilter.All) return this.service.updateSequence(place, isUp);
    const target = (place && rows[index + (isUp ? -1 : 1)]?.SequenceNumber) || place;
    const steps = Array.from({ length: Math.abs(target - place) }, (_, passed) =>
      this.service.updateSequence(isUp ? place - passed : place + passed, isUp),
    );
    if (!steps.length) this.listConfessionWaiting();
    return concat(...steps).pipe(
      takeWhile((answer) => isAccepted(answer), true),
      takeLast(1),
    );
  }

  /** A refusal mostly means that another device has changed the list, so any answer loads it anew. */
  private change(request: Observable<JsonActionResult>): void {
    const reload = () => this.listConfessionWaiting();
    this.requests.save(request, reload, { notSaved: reload });
  }
}
