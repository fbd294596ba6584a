import { Injectable } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

/** Puts placeholders into a plain text. */
@Injectable({ providedIn: 'root' })
export class TextAreaService {
  getMessage(inserted: string, message: string | null | undefined, position: number): string {
    const text = message ?? '';
    return text.slice(0, position) + inserted + text.slice(position);
  }

  /** At the field's caret; the person writes on behind it. */
  insert(inserted: string, control: AbstractControl<string | null>, field: HTMLTextAreaElement): void {
    const position = field.selectionStart;
    control.setValue(this.getMessage(inserted, control.value, position));
    field.focus();
    field.setSelectionRange(position + inserted.length, position + inserted.length);
  }
}
