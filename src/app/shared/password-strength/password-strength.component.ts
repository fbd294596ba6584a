import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Regex } from '@app/core/constants/regex';
import { IconComponent } from '../icon/icon.component';

export enum PasswordStrengthClass {
  TooWeakPass = 'too-weak-pass',
  WeakPass = 'weak-pass',
  GoodPass = 'good-pass',
  VeryGoodPass = 'very-good-pass',
  StrongPass = 'strong-pass',
}

/** The class of the bar, by the highest score that it stands for. */
const CLASSES: readonly (readonly [upTo: number, name: string])[] = [
  [20, PasswordStrengthClass.TooWeakPass],
  [40, PasswordStrengthClass.WeakPass],
  [60, PasswordStrengthClass.GoodPass],
  [80, PasswordStrengthClass.VeryGoodPass],
  [100, PasswordStrengthClass.StrongPass],
];

/** The rules by which the forms check a complex password, and the text that says so; each counts for a fifth. */
const CRITERIA = [
  ['lowerCaseCriteriaMsg', Regex.minOneLowerCharacterRegex],
  ['upperCaseCriteriaMsg', Regex.minOneUpperCharacterRegex],
  ['digitsCriteriaMsg', Regex.minOneDigitCharacterRegex],
  ['specialCharsCriteriaMsg', Regex.minOneSpecialCharacterRegex],
  ['minCharsCriteriaMsg', /.{8}/s],
] as const;

/** Rates a password while it is being typed, and says what it still lacks. */
@Component({
  selector: 'pn-password-strength',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './password-strength.component.html',
  styleUrl: './password-strength.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PasswordStrengthComponent {
  @Input() showMeter = false;
  /** The list of criteria under the bar. */
  @Input() showDetails = true;
  score = 0;
  model = this.initModel();

  @Input() set passwordValue(password: string | null | undefined) {
    this.model.criteria = CRITERIA.map(([name, pattern]) => ({ name, isMet: pattern.test(password ?? '') }));
    this.score = this.model.criteria.filter(({ isMet }) => isMet).length * (100 / CRITERIA.length);
    this.onStrengthChanged(this.score);
  }

  initModel() {
    return { colorClass: CLASSES[0][1], criteria: CRITERIA.map(([name]) => ({ name, isMet: false })) };
  }

  onStrengthChanged(score: number): void {
    this.model.colorClass = CLASSES.find(([upTo]) => score <= upTo)?.[1] ?? '';
  }
}
