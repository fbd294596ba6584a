import { ChangeDetectionStrategy, Component, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatFabButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { delay } from 'rxjs';
import { LayerDirective } from '../directives/layer.directive';
import { IconComponent } from '../icon/icon.component';
import type { FabChildDirective } from './fab-child.directive';
import { FloatingActionButtonService } from './floating-action-button.service';

/** The round button in the corner of a phone: it presses the page's main button or fans out what that offers. */
@Component({
  selector: 'fab-button',
  imports: [IconComponent, LayerDirective, MatFabButton, TranslatePipe],
  templateUrl: './fab-button.component.html',
  styleUrl: './fab-button.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FabButtonComponent {
  // Pages register while they are being drawn, when this button is already done.
  protected readonly btn = toSignal(inject(FloatingActionButtonService).action.pipe(delay(0)), { initialValue: null });
  protected readonly isOpenItems = linkedSignal({ source: this.btn, computation: () => false });

  protected press(): void {
    const action = this.btn();
    action?.clickFn();
    if (action?.children?.length) this.isOpenItems.update((isOpen) => !isOpen);
  }

  protected childClk(child: FabChildDirective): void {
    child.element.click();
    this.isOpenItems.set(false);
  }
}
