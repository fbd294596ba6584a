/*
 * Holds the form for an election's name and the days of its stages. A table of stages in order of
 * time drives the template and the rule that a stage starts after the one before it has ended. The
 * constructor builds an empty form and recalculates the earliest days on every value change. An
 * existing election is patched in through electionDto, and the parent dialog reads the result with
 * getValue.
 */
import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, inject, Input, Output, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { type ChurchAdminsDto, ELECTION_DAYS, type ElectionDay, type ElectionDto, type StageDays } from '../records/election';
import { isDayOver } from '../stages/election-stages';
import { ManageChurchAdminsComponent } from './manage-church-admins.component';

/**
 * The church admins are left out because they aren't fields of this form; the dialog adds them
 * when it saves. A day is null until it is picked.
 */
export type ElectionFormValue = Omit<ElectionDto<Date | null>, 'ChurchAdmins'>;

interface StageFields extends StageDays {
  titleKey: string;
  hintKey: string;
  /** The label of a stage that has one day. */
  labelKey?: string;
}

/**
 * The order matters: orderStages takes the entry before as the stage that must be over first. A
 * stage without an end lasts one day, its start.
 */
const STAGES: StageFields[] = [
  {
    titleKey: 'elections.nomination',
    hintKey: 'elections.nominationDesc',
    start: 'NominationStartDate',
    end: 'NominationEndDate',
  },
  {
    titleKey: 'elections.vetNominees',
    hintKey: 'elections.vetNomineesDesc',
    start: 'VetNomineesStartDate',
    end: 'VetNomineesEndDate',
  },
  {
    titleKey: 'elections.displayNomaniesDates',
    hintKey: 'elections.displayNomaniesDatesDesc',
    start: 'DisplayNomineesStartDate',
    end: 'DisplayNomineesEndDate',
  },
  {
    titleKey: 'elections.electionDay',
    hintKey: 'elections.electionDayDesc',
    start: 'ElectionDate',
    labelKey: 'elections.electionDay',
  },
  {
    titleKey: 'elections.electionResult',
    hintKey: 'elections.electionResultsDesc',
    start: 'ResultDate',
    labelKey: 'elections.resultDate',
  },
];

/** An election's name and days. The pickers keep the stages in order: each raises its day to the earliest that is left to it. */
@Component({
  selector: 'pn-manage-election-form',
  imports: [
    DatePickerComponent,
    FieldLabelComponent,
    IconComponent,
    ManageChurchAdminsComponent,
    MatInputModule,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  providers: [FormModel],
  templateUrl: './manage-election-form.component.html',
  styleUrl: './manage-election-form.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageElectionFormComponent {
  @Input() isChurchesVisible = false;
  @Input() churchesCount = 0;
  @Input() churchAdmin: ChurchAdminsDto | null = null;
  @Output() readonly openChurchAdmin = new EventEmitter<void>();
  @Output() readonly churchAdminsUpdated = new EventEmitter<ChurchAdminsDto>();

  protected readonly stages = STAGES;
  protected readonly fields = inject<FormModel<ElectionFormValue>>(FormModel);
  /**
   * The lower limit for each day's picker. NominationStartDate gets no entry, as no stage comes
   * before it.
   */
  protected readonly earliest: Partial<Record<ElectionDay, Date | null>> = {};
  protected lockedStages: StageFields[] = [];
  private readonly formElement = viewChild.required<ElementRef<HTMLFormElement>>('formElement');

  constructor() {
    const noDays = Object.fromEntries(ELECTION_DAYS.map((day) => [day, null]));
    this.fields.createForm({ Id: 0, Name: '', ...noDays } as ElectionFormValue);
    // Every day is required, so a value that passes validation has no null among its days.
    for (const name of ['Name', ...ELECTION_DAYS]) this.fields.updateValidators(name, Validators.requiredValidators);
    // takeUntilDestroyed without an argument works only in an injection context, which is why the
    // subscription is made in the constructor.
    this.fields.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.orderStages());
    // The form was created before the subscription, so the first limits have to be worked out by
    // hand.
    this.orderStages();
  }

  @Input() set electionDto(election: ElectionFormValue | null) {
    // For a new election nothing is passed, and the empty form of the constructor stays.
    if (!election) return;
    this.fields.patchValue(election);
    // Judged by the last day of a stage and by the election passed in, not by what is typed later,
    // so picking a past day doesn't lock a stage during editing.
    this.lockedStages = STAGES.filter(({ start, end }) => isDayOver(election[end ?? start]));
  }

  /** Nothing while something is missing; the form then shows what, and scrolls there. */
  getValue(): ElectionFormValue | undefined {
    if (this.fields.isValid) return this.fields.value;
    // Submitting through the element, as a button would, raises the submit event that the form's
    // directives listen to.
    this.formElement().nativeElement.requestSubmit();
    return undefined;
  }

  private orderStages(): void {
    const days = this.fields.value;
    STAGES.forEach(({ start, end }, index) => {
      // A stage may end on the day it starts, so the limit is the start itself, with no day added.
      if (end) this.earliest[end] = days[start];
      const before = STAGES[index - 1];
      // If nomination ends on 10 May, vetting can start on 11 May at the earliest. With an
      // election day of 20 May, which has no end, the result can come from 21 May. A missing day
      // is turned from null into undefined, which dayjs reads as now, so the limit becomes
      // tomorrow; null would give an invalid date.
      if (before)
        this.earliest[start] = dayjs(days[before.end ?? before.start] ?? undefined)
          .add(1, 'day')
          .toDate();
    });
  }
}
