import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { FormatChoice } from './lookups.service';

/** The name of the chosen format in brackets; a click offers the others. */
@Component({
  selector: 'pn-format-menu',
  imports: [IconComponent, MatMenuModule, TranslatePipe],
  template: `
    <button type="button" class="btn-link" [matMenuTriggerFor]="menu">
      (<bdi>{{ name() }}</bdi
      >) <pn-icon icon="cog" /><pn-icon icon="caret-down" />
    </button>
    <mat-menu #menu="matMenu" xPosition="before">
      @for (choice of choices(); track choice.Key) {
        <button
          type="button"
          mat-menu-item
          role="menuitemradio"
          [attr.aria-checked]="choice.Key === format()"
          (click)="format.set(choice.Key)"
        >
          {{ choice.Value }}
          @if (showsExamples()) {
            <small
              >{{ 'common.examples' | translate }}<bdi>{{ choice.examples.join(', ') }}</bdi></small
            >
          }
        </button>
      }
    </mat-menu>
  `,
  styles: `
    [aria-checked='true'] {
      background: var(--primary-tint-strong);
    }
    small {
      display: block;
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormatMenuComponent<Format extends number> {
  readonly choices = input.required<FormatChoice<Format>[]>();
  readonly format = model.required<Format>();
  readonly showsExamples = input(false);
  protected readonly name = computed(() => this.choices().find(({ Key }) => Key === this.format())?.Value ?? '');
}
