import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { WrittenTextComponent } from './written-text.component';

/** What a candidate wrote about themselves, for voters and for staff. */
@Component({
  imports: [ModalTemplateComponent, WrittenTextComponent],
  template: `<pn-modalTemplate hideActions>
    <bdi title>{{ candidate.name }}</bdi>
    <pn-written-text content [html]="candidate.bio" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BioDialogComponent {
  protected readonly candidate = inject<{ name: string; bio: string }>(MAT_DIALOG_DATA);
}
