import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ControlContainer, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Gender } from '@app/core/enums/enums';
import { MultipleChoiceComponent } from '@app/shared/custom-fields/choice/multiple-choice.component';
import { ProfileBlock } from './profile-block';
import { ReadOnlyValueComponent } from './read-only-value.component';

/** The gender, to choose or to read. */
@Component({
  selector: 'pn-profile-gender',
  imports: [MultipleChoiceComponent, ReactiveFormsModule, ReadOnlyValueComponent, TranslatePipe],
  templateUrl: './profile-gender.component.html',
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileGenderComponent extends ProfileBlock {
  protected readonly genders = [
    { uniqueId: Gender.Male, key: Gender.Male, value: this.translate.instant('gender.male') },
    { uniqueId: Gender.Female, key: Gender.Female, value: this.translate.instant('gender.female') },
  ];

  protected get genderText(): string {
    const texts: Partial<Record<Gender, string>> = { [Gender.Male]: 'gender.male', [Gender.Female]: 'gender.female' };
    return this.translate.instant(texts[this.member.Gender] ?? 'common.Unknown');
  }
}
