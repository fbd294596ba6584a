import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DrawnField } from './drawn-field';

/** Heads a part of a form. */
@Component({
  selector: 'pnHeader',
  template: `<h1 class="hdr">{{ label }}</h1>`,
  styles: `
    .hdr {
      padding-block-end: var(--space-2);
      border-block-end: 1px solid var(--line);
      font-size: var(--text-xl);
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HeaderFieldComponent extends DrawnField<string> {}
