/*
 * Tries the rich text editor in three places: bound to a reactive control, bound with ngModel on
 * the page, and inside a dialog. The letter shows how existing markup passes through the editor,
 * with its current value, a count of change events and the dirty state printed beside it. The
 * other two editors share one string.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { AuthService } from '@app/core/auth/auth.service';
import { DialogService } from '../../dialogs/dialog.service';
import { ModalTemplateComponent } from '../../dialogs/modal-template.component';
import { EditorComponent } from '../../editor/editor.component';

/** What older programs and word processors have left in the texts of churches. */
const LETTER = `<p style="text-align: center;"><b>Dear</b> <span style="color: rgb(184, 49, 47);" data-field="name">[First Name]</span>,</p>
<p>&nbsp;</p>we are glad to have you.<br>
<ul><li>Sunday 10:00</li><li></li></ul><table style="width: 100%;"><tbody><tr><td style="width: 50%;">Choir</td><td>Room 4</td></tr></tbody></table>
<p><a href="https://example.org" target="_blank">Our page</a></p><iframe src="https://www.youtube.com/embed/x" width="300"></iframe>`;

@Component({
  imports: [EditorComponent, FormsModule, ModalTemplateComponent, ReactiveFormsModule],
  template: `
    <section class="pn-card mb-4">
      <h2>Letter</h2>
      <pn-editor #editor aria-label="Letter" [formControl]="letter" [height]="400" (change)="changes = changes + 1" />
      <button type="button" class="btn btn-outline-primary mt-2" (click)="editor.inserthtml('[Church]')">Insert [Church]</button>
      <p>{{ changes }} changes, {{ letter.dirty ? 'changed' : 'as loaded' }}</p>
      <pre class="text-wrap">{{ letter.value }}</pre>
    </section>
    <section class="pn-card">
      <h2>Pictures at the service</h2>
      <pn-editor
        placeHolder="Write something"
        allowUploadImageAsAnchor
        actionUrl="/Meetings/Event/UploadImage"
        [excludeTools]="['html']"
        [(ngModel)]="text"
      />
      <pre class="text-wrap">{{ text }}</pre>
      <button type="button" class="btn btn-outline-primary" (click)="dialogs.openTemplate(dialog, 'md')">
        Write in a dialog
      </button>
    </section>
    <ng-template #dialog>
      <pn-modalTemplate>
        <span title>Message</span>
        <pn-editor content [(ngModel)]="text" />
      </pn-modalTemplate>
    </ng-template>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EditorGallery {
  readonly dialogs = inject(DialogService);
  /**
   * Starts with the sample markup and is pristine, so the page says "as loaded" until the control
   * is marked dirty. That state is separate from the changes counter, which goes up by one with
   * each change event of the editor.
   */
  readonly letter = new FormControl(LETTER);
  changes = 0;
  /**
   * Bound both ways by the page's second editor and by the one in the dialog, so text written in
   * the dialog also shows up on the page.
   */
  text = '';

  /** The service takes pictures only from those who are signed in. */
  constructor() {
    // The result is ignored; subscribing is what matters, as a cold observable does no work
    // without it. inject() is allowed here because a constructor runs in an injection context.
    inject(AuthService).getUserStateVm().subscribe();
  }
}
