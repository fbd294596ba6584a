import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { WindowWidth } from '@app/core/window/window-width';
import { FieldMessageComponent } from '@app/shared/custom-fields/field-message.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { EditControlBase } from './edit-control-base';
import { MatchesDirective } from './matches.directive';

/** Words, or something to look at: an emptied editor leaves an empty paragraph behind. */
const HAS_CONTENT = /(^|>)(\s|&nbsp;)*(?!&nbsp;)[^<\s]|<(img|iframe|table|hr)\b/i;

/** Edits a block of formatted text. */
@Component({
  selector: 'pn-description-edit',
  imports: [EditorComponent, FieldMessageComponent, FormsModule, MatchesDirective, TranslatePipe],
  template: `
    <form #form="ngForm">
      <pn-editor
        name="desc"
        required
        [aria-label]="'staticControls.description' | translate"
        [pnMatches]="hasContent"
        [excludeTools]="excludeTools"
        [(ngModel)]="label"
        (change)="inputEvent()"
      />
      <pn-field-message [key]="form.submitted && form.invalid ? 'validationsMsg.required' : ''" />
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DescriptionEditComponent extends EditControlBase {
  protected readonly hasContent = HAS_CONTENT;
  protected readonly excludeTools = inject(WindowWidth).isNarrowFor('tabs') ? ['paragraphFormat'] : [];
}
