import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ControlContainer, FormGroupDirective } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { GradeKey } from '@app/core/constants/fields';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ProfileBlock } from './profile-block';
import { ProfileFieldComponent } from './profile-field.component';
import { ReadOnlyValueComponent } from './read-only-value.component';
import { schoolYear } from './school-year';

const YEARS_BACK = 100;

/** School or studies, with the year of graduation for those who have finished. */
@Component({
  selector: 'pn-profile-education',
  imports: [FieldLabelComponent, NumericComponent, ProfileFieldComponent, ReadOnlyValueComponent, TranslatePipe],
  templateUrl: './profile-education.component.html',
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileEducationComponent extends ProfileBlock {
  private readonly today = new Date();
  protected readonly graduated = GradeKey.graduated;
  protected readonly graduationYears = { first: this.today.getFullYear() - YEARS_BACK, last: this.today.getFullYear() + 1 };

  /** Says of which school year the grade is. */
  protected get gradeDescription(): string {
    const { GradeUpdateDate } = this.form.data;
    if (!GradeUpdateDate) return '';
    return ` (${this.translate.instant('manageMemberFields.gradeDescription')} ${schoolYear(GradeUpdateDate, this.today)})`;
  }

  /** "98" is 1998. */
  protected readonly fullYear = (typed: number) => {
    const { last } = this.graduationYears;
    return typed > 99 ? typed : last - ((last - typed) % 100);
  };
}
