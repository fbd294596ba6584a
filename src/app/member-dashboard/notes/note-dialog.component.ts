import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, switchMap } from 'rxjs';
import { withOwnChanges } from '@app/core/base/own-changes';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { MemberDashboardService, type MemberNoteDto } from '@app/people';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { Validators } from '@app/shared/forms/validators';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

export interface NoteDialogData {
  memberId: number;
  /** The note to edit; without it one is added. */
  note?: MemberNoteDto;
}

@Component({
  imports: [
    DisableButtonFormSubmitDirective,
    MatCheckbox,
    MatFormFieldModule,
    MatInput,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './note-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NoteDialogComponent extends OperationDialog<NoteDialogData> {
  readonly form = inject(NonNullableFormBuilder).group({
    note: [this.data.note?.Note ?? '', Validators.requiredValidators],
    isPrivate: this.data.note?.IsPrivate ?? false,
  });
  private readonly service = inject(MemberDashboardService);
  private readonly text = new ReplacedText();

  addUpdateMemberNote(): void {
    if (!this.form.valid) return;
    const { memberId, note: opened } = this.data;
    const { note, isPrivate } = this.form.getRawValue();
    const typed = { MemberId: memberId, Note: note, IsPrivate: isPrivate };
    this.perform(opened ? this.update(opened, { ...opened, ...typed }) : this.service.addMemberNote(typed));
  }

  /** A colleague may have rewritten the note meanwhile. */
  private update(opened: MemberNoteDto, here: MemberNoteDto): Observable<JsonActionResult> {
    const stored = this.service.editMemberNote(opened.Id).pipe(map((note) => note ?? here));
    return this.text
      .newest(stored, ({ Note }) => Note, opened.Note, here.Note)
      .pipe(switchMap((newest) => this.service.updateMemberNote(withOwnChanges(opened, here, newest))));
  }
}
