import { Directive, input } from '@angular/core';

export type LinkField = HTMLInputElement | HTMLTextAreaElement;

/** A click copies the text of the field, which stays selected to show what was copied. */
@Directive({ selector: '[copyLink]', host: { '(click)': 'copy()' } })
export class CopyLinkDirective {
  readonly copyLink = input.required<LinkField>();

  protected copy(): void {
    const field = this.copyLink();
    field.select();
    // Phones select only by a range.
    field.setSelectionRange(0, 99_999);
    // Unlike the clipboard's own interface, this works on plain http and inside another site's frame.
    field.ownerDocument.execCommand('copy');
  }
}
