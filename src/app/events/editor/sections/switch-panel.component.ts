import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { IconComponent } from '@app/shared/icon/icon.component';

/** A section that is open while its switch is on. Its content lives on while it is closed; mark `beside` what belongs in the head. */
@Component({
  selector: 'pn-switch-panel',
  imports: [IconComponent, MatSlideToggle],
  template: `
    <section class="box">
      <div class="line">
        @if (isFixed) {
          <h3 class="flex-fill">
            <button type="button" [attr.aria-expanded]="!isFolded" (click)="isFolded = !isFolded">
              {{ label }}<pn-icon [icon]="isFolded ? 'angle-down' : 'angle-up'" />
            </button>
          </h3>
        } @else {
          <mat-slide-toggle [checked]="isOn" (change)="isOnChange.emit($event.checked)"
            ><h3>{{ label }}</h3></mat-slide-toggle
          >
        }
        <ng-content select="[beside]" />
      </div>
      <div class="mt-3" [hidden]="!isOn || isFolded"><ng-content /></div>
    </section>
  `,
  styleUrl: './section.scss',
  styles: `
    h3 {
      margin: 0;
    }

    h3 button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      width: 100%;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchPanelComponent {
  @Input({ required: true }) label = '';
  @Input() isOn = false;
  /** There is no switch; the section can only be folded, which changes nothing. */
  @Input() isFixed = false;
  @Output() readonly isOnChange = new EventEmitter<boolean>();
  protected isFolded = false;
}
