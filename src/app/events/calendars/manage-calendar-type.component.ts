import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CalendarService } from '../records/calendar.service';
import type { CalendarVm } from '../records/calendar-vm';
import { ManageCalendarTypeFormComponent } from './manage-calendar-type-form.component';

export interface ManageCalendarsData {
  /** Runs after every change. */
  callBack?: () => void;
  /** The calendar of the event that is being edited. */
  preventDeleteCalId?: number;
}

/** Adds, renames, recolours and deletes calendars. */
@Component({
  imports: [IconComponent, ManageCalendarTypeFormComponent, ModalTemplateComponent, TranslatePipe],
  templateUrl: './manage-calendar-type.component.html',
  styles: `
    h3 {
      margin: 0 0 var(--space-2);
      font-size: var(--text-m);
    }

    li {
      padding-block: var(--space-1);
    }

    li + li {
      border-top: 1px solid var(--line);
    }

    .calendar {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: var(--control-height);
    }

    .name {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    .dot {
      flex: none;
      width: 1rem;
      height: 1rem;
      border-radius: var(--corner-full);
    }

    .locked {
      color: var(--text-soft);
    }

    .lock {
      width: var(--control-height);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageCalendarTypeComponent extends OperationDialog<ManageCalendarsData> implements OnInit {
  protected readonly model = { calendarsList: [] as (CalendarVm & { ShowEdit?: boolean })[] };
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly news = inject(EventEmitterService).listeners.calendars;
  private readonly service = inject(CalendarService);
  private readonly translate = inject(TranslateService);

  ngOnInit(): void {
    this.requests.load(this.service.listCalendars(true), (list) => (this.model.calendarsList = list ?? []));
  }

  protected deleteCalendar(calendar: CalendarVm): void {
    const sentences = ['calendar.deleteCalendarConfirmMsg', 'events.deletedWithIt', 'events.nobodyIsTold'];
    this.requests.confirmAndSave(
      { msg: sentences.map((key) => this.translate.instant(key)).join('<br>') },
      () => this.service.deleteCalendar(calendar.Id),
      ({ ResultData }) => {
        this.news.deleted.emit(calendar);
        this.changed(ResultData);
      },
    );
  }

  protected changed(list: CalendarVm[]): void {
    this.model.calendarsList = list;
    this.data.callBack?.();
  }
}
