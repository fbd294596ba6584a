import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** A biography or a reason. Members write these, so they pass the framework's sanitiser, which lets less through than ours. */
@Component({
  selector: 'pn-written-text',
  template: `<div class="stored-text" dir="auto" [innerHTML]="html"></div>`,
  styles: `
    :host {
      display: block;
      unicode-bidi: plaintext;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WrittenTextComponent {
  @Input({ required: true }) html = '';
}
