/*
 * Shows one boolean next to its projected label, as a fixed check mark in view mode and as a
 * native checkbox otherwise. The label sits in a single template that both branches render, so the
 * content needs only one slot. `checked` works both ways: the parent's value flows in, and a
 * user's click goes through `toggle` back out as `checkedChange`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';

/** One yes or no of a role, labelled by its content. A role has hundreds, so it is the browser's own box. */
@Component({
  selector: 'pn-right-box',
  imports: [NgTemplateOutlet, ToggleCheckMarkComponent, TranslatePipe],
  template: `<ng-template #text
      ><span><ng-content /></span
    ></ng-template>
    @if (isView()) {
      <div class="box">
        <pn-toggle-check-mark
          role="img"
          [attr.aria-label]="(checked() ? 'usersRoles.held' : 'usersRoles.notHeld') | translate"
          [isCheck]="checked()"
        />
        <ng-container [ngTemplateOutlet]="text" />
      </div>
    } @else {
      <label class="box" [class.locked]="disabled()">
        <input type="checkbox" [checked]="checked()" [disabled]="disabled()" (change)="toggle($event)" />
        <ng-container [ngTemplateOutlet]="text" />
      </label>
    }`,
  styles: `
    .box {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 2rem;
      margin: 0;
    }

    input {
      flex: none;
      width: 1.125rem;
      height: 1.125rem;
      margin: 0;
      accent-color: var(--primary-ink);
    }

    .locked {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RightBoxComponent {
  readonly checked = model(false);
  /**
   * Only the editable branch reads this; in view mode it has no effect.
   */
  readonly disabled = input(false);
  readonly isView = input(false);

  protected toggle(event: Event): void {
    // The row around it has an output of the same name.
    event.stopPropagation();
    // The browser has already flipped the box, so its state is copied rather than the old value
    // negated, which keeps both in step.
    this.checked.set((event.target as HTMLInputElement).checked);
  }
}
