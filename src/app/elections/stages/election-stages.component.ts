import { booleanAttribute, ChangeDetectionStrategy, Component, Input, OnChanges } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Dates } from '@app/core/constants/formats';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { type ElectionStage, marksOf, type StageDates, stagesOf } from './election-stages';

/** The stages of an election as numbered steps, marked by today's date. */
@Component({
  selector: 'pn-election-stages',
  imports: [PnDatePipe, TranslatePipe],
  template: `@if (!isMemberView) {
      <h2>{{ 'elections.stages' | translate }}</h2>
    }
    <ol [class.named]="!isMemberView" [attr.aria-label]="'elections.stages' | translate">
      @for (stage of eLectionStages; track stage.headerKey; let index = $index) {
        <li
          [class.completed]="index <= completedStep"
          [class.passed]="completedStep > index || currentStep > index"
          [attr.aria-current]="index === currentStep ? 'step' : null"
          [attr.aria-label]="isMemberView ? (stage.headerKey | translate) : null"
        >
          <span class="circle">{{ index + 1 }}</span>
          @if (!isMemberView) {
            <span class="words">
              <strong>{{ stage.headerKey | translate }}</strong>
              <bdi>{{ stage.startDate | pnDate: format }}{{ stage.endDate ? ' - ' + (stage.endDate | pnDate: format) : '' }}</bdi>
            </span>
          }
        </li>
      }
    </ol>`,
  styleUrl: './election-stages.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ElectionStagesComponent implements OnChanges {
  /** Three steps without names or dates. */
  @Input({ transform: booleanAttribute }) isMemberView = false;
  @Input() electionDates?: StageDates | null;

  protected eLectionStages: ElectionStage[] = [];
  protected currentStep = 0;
  protected completedStep = 0;
  protected readonly format = Dates.dateDaySmallMonthFormat;

  ngOnChanges(): void {
    this.eLectionStages = stagesOf(this.electionDates ?? {}, this.isMemberView);
    Object.assign(this, marksOf(this.eLectionStages));
  }
}
