import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** A biography or a reason. Members write these, so they pass the framework's sanitiser, which lets less through than ours. */
@Component({
  selector: 'pn-written-text',
  template: `<div dir="auto" [innerHTML]="html"></div>`,
  styles: `
    :host {
      display: block;
      /* A class of the page that the text borrows can't lift it out of its place. */
      contain: paint;
      unicode-bidi: plaintext;
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WrittenTextComponent {
  @Input({ required: true }) html = '';
}
