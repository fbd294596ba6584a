import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  viewChild,
} from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { MemberService } from '@app/people';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { Validators } from '@app/shared/forms/validators';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { EditedSession } from '../edited-event';
import type { EventTimes } from '../event-times';
import { SessionTimes } from './session-times';

/** The form of one session. It works on a copy, so that going back changes nothing. */
@Component({
  selector: 'pn-manage-session',
  imports: [
    ComboBoxComponent,
    DatePickerComponent,
    TimePickerComponent,
    FormsModule,
    MatInputModule,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './manage-session.component.html',
  styleUrl: './section.scss',
  styles: '.line { flex-wrap: nowrap; align-items: flex-start; } .line > * { flex: 1; min-width: 0; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageSessionComponent implements OnInit, AfterViewInit {
  @Input({ required: true }) session!: EditedSession;
  /** The event's, which the session stays inside. */
  @Input({ required: true }) datesTimes!: EventTimes;
  @Input() isAllDayEvent = false;
  @Output() readonly saved = new EventEmitter<EditedSession>();

  protected readonly subject = new FormControl('', { nonNullable: true, validators: Validators.requiredValidators });
  protected draft!: EditedSession;
  protected times!: SessionTimes;
  protected isSubmitted = false;
  private readonly topicBox = viewChild.required<ElementRef<HTMLElement>>('topic');
  private readonly members = inject(MemberService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    const { StartDateTime, EndDateTime } = this.session;
    const start = dayjs(this.datesTimes.start.dateTime ?? StartDateTime);
    const end = dayjs(this.datesTimes.savedEnd.dateTime ?? EndDateTime);
    const [first, last] = this.isAllDayEvent ? [start.startOf('day'), end.hour(23).minute(59)] : [start, end];
    this.times = new SessionTimes(first.toDate(), last.toDate(), StartDateTime, EndDateTime);
    this.draft = { ...this.session };
    this.subject.setValue(this.session.Subject);
  }

  ngAfterViewInit(): void {
    // After this round of drawing: the field changes its own look when it gets the keyboard.
    queueMicrotask(() => this.topicBox().nativeElement.focus());
  }

  isValid(): boolean {
    return this.subject.valid && !this.times.isStartMissing && !this.times.isEndMissing;
  }

  submitForm(): void {
    this.isSubmitted = true;
    this.subject.markAsTouched();
    if (!this.isValid()) return;
    this.saved.emit({
      ...this.draft,
      Subject: this.subject.value.trim(),
      MemberName: this.draft.MemberName?.trim() ?? '',
      Notes: this.draft.Notes?.trim() ?? '',
      StartDateTime: this.times.start.dateTime!,
      EndDateTime: this.times.end.dateTime!,
    });
  }

  protected readMembersData({ text, answerWith }: ItemsRequest): void {
    answerWith(this.members.listLightMembers(text));
  }

  protected requiredKey(value: Date | null): string {
    return this.isSubmitted && !value ? 'validationsMsg.required' : '';
  }
}
