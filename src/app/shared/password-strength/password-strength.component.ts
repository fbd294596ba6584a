import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** The class of the bar, by the highest score that it stands for. */
const CLASSES: readonly (readonly [upTo: number, name: string])[] = [
  [20, 'too-weak-pass'],
  [40, 'weak-pass'],
  [60, 'good-pass'],
  [80, 'very-good-pass'],
  [100, 'strong-pass'],
];

/** What makes a password hard to guess, and the text that says so; each counts for a fifth. */
const CRITERIA = [
  ['lowerCaseCriteriaMsg', /\p{Ll}/u],
  ['upperCaseCriteriaMsg', /\p{Lu}/u],
  ['digitsCriteriaMsg', /\d/],
  ['specialCharsCriteriaMsg', /[^\p{L}\p{N}\s]/u],
  ['minCharsCriteriaMsg', /.{8}/su],
] as const;

/** Rates a password while it is being typed, and says what it still lacks. */
@Component({
  selector: 'pn-password-strength',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './password-strength.component.html',
  styleUrl: './password-strength.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PasswordStrengthComponent extends BaseComponent {
  @Input() showMeter = false;
  /** The list of criteria under the bar. */
  @Input() showDetails = true;
  score = 0;
  model = this.initModel();

  constructor() {
    super('PasswordStrengthComponent');
  }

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
