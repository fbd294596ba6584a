import { TextFieldModule } from '@angular/cdk/text-field';
import { booleanAttribute, ChangeDetectionStrategy, Component, input } from '@angular/core';
import { createGuid } from '@app/core/base/values';
import { CopyQrComponent } from './copy-qr.component';

/** A link or a frame code to pass on, with the buttons that do so. */
@Component({
  selector: 'pn-link-field',
  imports: [CopyQrComponent, TextFieldModule],
  template: `<label [for]="id">{{ label() }}</label>
    <div class="d-flex align-items-start gap-1">
      <textarea #field class="pn-input" dir="ltr" readonly cdkTextareaAutosize [id]="id" [value]="text()"></textarea>
      <pn-copy-qr [link]="field" [fileName]="fileName()" [title]="shareTitle()" [isShareIconVisible]="shareable()" />
    </div>`,
  styles: `
    label {
      display: block;
      margin-bottom: var(--space-1);
      font-weight: 500;
    }
    textarea {
      /* Its height is measured without the padding. */
      box-sizing: content-box;
      flex: 1;
      min-width: 0;
      padding-block: var(--space-2);
      background: var(--surface-soft);
      font-size: var(--text-s);
      word-break: break-all;

      /* The browser's own measure also follows a width that changes after the text was set. */
      @supports (field-sizing: content) {
        field-sizing: content;
        height: auto !important;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LinkFieldComponent {
  readonly label = input.required<string>();
  readonly text = input.required<string>();
  /** With one, the link is offered as a QR code too. */
  readonly fileName = input('');
  readonly shareable = input(false, { transform: booleanAttribute });
  readonly shareTitle = input('');
  protected readonly id = `link-${createGuid()}`;
}
