import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** A confession's notes in a row: a few lines, since others may see the screen. A press shows the rest. */
@Component({
  selector: 'pn-notes',
  template: `@if (text) {
    <details dir="auto">
      <summary>{{ text }}</summary>
    </details>
  }`,
  styles: `
    :host {
      display: block;
      max-width: 24rem;
    }

    summary {
      overflow-wrap: anywhere;
      unicode-bidi: plaintext;
      white-space: pre-line;
      cursor: pointer;
    }

    details:not([open]) summary {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
      line-clamp: 2;
    }

    details[open] summary {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotesComponent {
  @Input({ required: true }) text: string | null = '';
}
