import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { CalendarService, type CalendarVm } from '@app/events';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { CardCalendar } from '../cards/card-records';

/** Limits a list of events to some calendars. It reports only what a person changes, never a list that is still loading. */
@Component({
  selector: 'pn-card-calendars',
  imports: [MatRadioModule, MultiSelectComponent, TranslatePipe],
  template: `
    <small class="d-block">{{ 'calendar.calenders' | translate }}</small>
    <mat-radio-group
      class="d-flex flex-wrap column-gap-3"
      [attr.aria-label]="'calendar.calenders' | translate"
      [value]="isSpecific"
      (change)="change($event.value, selected)"
    >
      <mat-radio-button [value]="false">{{ 'common.all' | translate }}</mat-radio-button>
      <mat-radio-button [value]="true">{{ 'calendar.specific' | translate }}</mat-radio-button>
    </mat-radio-group>
    @if (isSpecific && offered) {
      <span hidden [id]="box.boxId + '-label'">{{ 'calendar.calenders' | translate }}</span>
      <pn-multiSelect
        #box
        valueField="Id"
        textField="Name"
        [placeHolder]="'calendar.calenders' | translate"
        [dataSource]="offered"
        [pnModel]="selected"
        (pnModelChange)="choose($event ?? [])"
      />
    }
  `,
  styles: `
    small {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CardCalendarsComponent implements OnInit {
  @Input() calendars?: CardCalendar[];
  @Output() readonly calendarsChange = new EventEmitter<CardCalendar[] | undefined>();

  protected offered?: CalendarVm[];
  protected isSpecific = false;
  /** Kept while "All" is chosen, for the way back. */
  protected selected: number[] = [];
  private readonly service = inject(CalendarService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.selected = (this.calendars ?? []).map(({ Key }) => Key);
    this.isSpecific = this.selected.length > 0;
    this.requests.load(this.service.listCalendars(true), (calendars) => (this.offered = calendars));
  }

  /** A calendar that this user isn't offered stays on the card. */
  protected choose(ids: number[]): void {
    const unseen = this.selected.filter((id) => !this.offered?.some(({ Id }) => Id === id));
    this.change(true, [...new Set([...unseen, ...ids])]);
  }

  protected change(isSpecific: boolean, ids: number[]): void {
    this.isSpecific = isSpecific;
    this.selected = ids;
    this.calendarsChange.emit(isSpecific ? ids.map((Key) => ({ Key, Value: '' })) : []);
  }
}
