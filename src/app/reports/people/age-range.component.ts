/*
 * Offers two number boxes for a range of ages, each limited by the value of the other. Both ends
 * are two-way models, so a choice goes straight to the filter that the parent has bound to them.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberConfig } from '@app/core/constants/limits';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';

/**
 * null and undefined both mean that this end of the range is open.
 */
type Age = number | null | undefined;

/** The lowest and the highest age of a filter; neither can pass the other. */
@Component({
  selector: 'pn-age-range',
  imports: [FieldLabelComponent, NumericComponent, TranslatePipe],
  template: `<div>
      <lbl for="age-from" [label]="'family.ageFrom' | translate" />
      <pn-numeric
        id="age-from"
        [step]="1"
        [min]="youngest()"
        [max]="to() || maxAge"
        [pnModel]="from()"
        (pnModelChange)="choose(from, $event)"
      />
    </div>
    <div>
      <lbl for="age-to" [label]="'family.ageTo' | translate" />
      <pn-numeric
        id="age-to"
        [step]="1"
        [min]="from() ?? youngest()"
        [max]="maxAge"
        [pnModel]="to()"
        (pnModelChange)="choose(to, $event)"
      />
    </div>`,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AgeRangeComponent {
  readonly from = model<Age>(null);
  readonly to = model<Age>(null);
  /**
   * The lower limit of the first box, and of the second while no lowest age is chosen.
   */
  readonly youngest = input(0);
  protected readonly maxAge = MemberConfig.maxAge;

  /**
   * Takes the model itself, not its value, so one method can serve both boxes. A cleared box sets
   * null, and a fraction is cut off: 17.9 becomes 17.
   */
  protected choose(end: typeof this.from, age: number | null): void {
    end.set(age === null ? null : Math.trunc(age));
  }
}
