import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { MobileActionService } from '../mobile-action/mobile-action.service';
import { FloatingActionButtonService } from './floating-action-button.service';

/** Inside "no data": the page's main button once more, for whoever has one. Not while a search hides what there is. */
@Component({
  selector: 'pn-first-entry',
  imports: [TranslatePipe],
  template: `@if (mainButton(); as button) {
    @if (isPagesOwn && !isSearching) {
      @let choices = button.children ?? [];
      @for (choice of choices; track choice) {
        <button type="button" class="btn btn-outline-primary" (click)="choice.element.click()">
          {{ choice.name ?? '' | translate }}
        </button>
      } @empty {
        <button type="button" class="btn btn-outline-primary" (click)="button.clickFn()">{{ button.name }}</button>
      }
    }
  }`,
  host: { class: 'd-flex flex-wrap justify-content-center gap-2' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FirstEntryComponent {
  protected readonly mainButton = toSignal(inject(FloatingActionButtonService).action);
  private readonly search = inject(MobileActionService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** A list in a dialog is another one than the page's. */
  protected get isPagesOwn(): boolean {
    return !this.host.closest('mat-dialog-container');
  }

  protected get isSearching(): boolean {
    return !!this.search._inputMobileSearchOptions?.text;
  }
}
