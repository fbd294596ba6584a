import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, inject, Input, Output, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, merge, switchMap, tap } from 'rxjs';
import { deviceForm } from '@app/core/base/device-form';
import { plainText } from '@app/core/utilities/spelling.utility';
import { IconComponent } from '../../icon/icon.component';

/** The keys with which a person moves in the list, chooses and leaves while the caret stays in the box. */
const KEYS_OF_THE_LIST = ['ArrowUp', 'ArrowDown', 'Enter', 'Escape', 'Tab'];

/** The filter box at the head of an open `mat-select`. */
@Component({
  selector: 'pn-option-filter',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './option-filter.component.html',
  styleUrl: './option-filter.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OptionFilterComponent {
  @Input({ required: true }) text = '';
  @Output() readonly textChange = new EventEmitter<string>();

  protected readonly select = inject(MatSelect);
  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');

  constructor() {
    this.select.openedChange
      .pipe(
        tap((isOpen) => (isOpen ? this.focus() : this.leave())),
        switchMap((isOpen) => (isOpen ? this.followList() : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  clear(): void {
    this.textChange.emit('');
    this.box().nativeElement.focus();
  }

  /** Typing must not jump between the options. */
  keepTyping(event: KeyboardEvent): void {
    if (!KEYS_OF_THE_LIST.includes(event.key)) event.stopPropagation();
  }

  private followList() {
    const { options, selectionChange, _keyManager: keys } = this.select;
    return merge(
      keys.change.pipe(tap(() => this.box().nativeElement.setAttribute('aria-activedescendant', keys.activeItem?.id ?? ''))),
      // While a person types, the option that is meant is a press of Enter away.
      options.changes.pipe(tap(() => this.text && setTimeout(() => this.markMeant()))),
      // The list takes the focus with every choice; the next thing typed is meant for the box again.
      selectionChange.pipe(tap(() => this.focus())),
    );
  }

  /** The one that is called so, else the first that begins so, else the first that holds the text. */
  private markMeant(): void {
    const typed = plainText(this.text);
    const names = this.select.options.map(({ disabled, viewValue }) => (disabled ? '' : plainText(viewValue)));
    const meant = [names.indexOf(typed), names.findIndex((name) => name.startsWith(typed))].find((at) => at >= 0);
    if (meant === undefined) this.select._keyManager.setFirstItemActive();
    else this.select._keyManager.setActiveItem(meant);
  }

  /** A phone's keyboard would cover the list: there the box waits for a tap. */
  private focus(): void {
    if (deviceForm.isMobile()) return;
    this.box().nativeElement.focus();
    // A click still gives the focus to the field.
    setTimeout(() => this.select.panelOpen && this.box().nativeElement.focus());
  }

  private leave(): void {
    if (this.text) this.textChange.emit('');
    if ([this.box().nativeElement, document.body].includes(document.activeElement as HTMLElement)) this.select.focus();
  }
}
