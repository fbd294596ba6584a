import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** The label above a field. What belongs to no single input names itself by the label's id. */
@Component({
  selector: 'lbl',
  template: `<label [attr.id]="for && for + '-label'" [attr.for]="for"
    >{{ label }}
    @if (required) {
      <span class="text-red"> *</span>
    }
  </label>`,
  styles: `
    :host {
      display: block;
      margin-block-end: var(--space-1);
      font-size: var(--text-s);
      font-weight: 500;
      overflow-wrap: anywhere;
    }
    :host-context(.invalid) {
      color: var(--bad);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldLabelComponent {
  @Input() label?: string | null = '';
  @Input() required = false;
  /** The id of the input that the label belongs to. */
  @Input() for?: string;
}
