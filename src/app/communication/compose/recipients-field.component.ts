import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CommunicateWithComponent } from './communicate-with.component';
import type { Recipients } from './recipients';

/** The translation keys in which the kinds of message differ. */
export interface RecipientsWording {
  /** Takes `countOfMembers`. */
  count: string;
  noneFound: string;
  noneChosen: string;
}

/** The head of a message dialog: the scope, and whom the message will reach, by name or as a number. */
@Component({
  selector: 'pn-recipients',
  imports: [CommunicateWithComponent, FieldLabelComponent, IconComponent, MultiSelectComponent, TranslatePipe],
  templateUrl: './recipients-field.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
    }
    .summary {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      margin: 0;
      padding: var(--cell-padding) var(--space-3);
      border-radius: var(--corner-s);
      background: var(--primary-tint);
    }
    .summary.invalid {
      background: var(--bad-tint);
      color: var(--bad);
    }
    pn-icon {
      flex: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RecipientsFieldComponent<Id> {
  @Input({ required: true }) recipients!: Recipients<Id>;
  @Input({ required: true }) wording!: RecipientsWording;
  @Input() hideScope?: boolean;
  @Input() hideLabel?: boolean;
  /** The dialog is for this person alone, who can't be taken off. */
  @Input() isFixed?: boolean;
}
