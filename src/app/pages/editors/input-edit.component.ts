import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { EditControlBase } from './edit-control-base';
import { MatchesDirective } from './matches.directive';

/** Edits a field that has nothing but its label. */
@Component({
  selector: 'pn-input-edit',
  imports: [FormsModule, MatInputModule, MatchesDirective, TranslatePipe],
  template: `
    <form #form>
      <mat-form-field class="w-100" subscriptSizing="dynamic">
        <mat-label>{{ 'staticControls.label' | translate }}</mat-label>
        <input matInput name="label" required autocomplete="off" [pnMatches]="notBlank" [(ngModel)]="label" />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InputEditComponent extends EditControlBase {}
