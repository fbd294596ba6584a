import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import type { RegistrationChurchDto } from '@app/people';
import { SelectComponent } from '@app/shared/controls/select.component';
import { SrcDirective } from '@app/shared/images/src.directive';

/** The church of a diocese that a person registers with. */
@Component({
  selector: 'pn-church-choice',
  imports: [ReactiveFormsModule, SelectComponent, SrcDirective],
  template: `
    <pn-select [formControl]="control()" [label]="label()" [list]="churches()" [bind]="bind" (selectionChange)="chosen.emit()">
      <ng-template let-church="item">
        <span class="d-flex align-items-center gap-2 py-1">
          <img churchPhoto alt="" width="36" height="36" [pnSrc]="church.PhotoPath" />
          <span
            >{{ church.ChurchServiceName }}&ngsp;<small>{{ church.Address }}</small></span
          >
        </span>
      </ng-template>
    </pn-select>
  `,
  styles: `
    :host {
      display: block;
    }

    img {
      border-radius: 50%;
      object-fit: cover;
    }

    small {
      display: block;
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchChoiceComponent {
  readonly control = input.required<FormControl<number | null>>();
  readonly churches = input.required<readonly RegistrationChurchDto[]>();
  readonly label = input.required<string>();
  readonly chosen = output();
  protected readonly bind = { key: 'Id', value: 'ChurchServiceName' };
}
