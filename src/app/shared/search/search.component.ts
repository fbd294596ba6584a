import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, Input, OnChanges, Output, ViewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButtonModule } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { debounce, of, Subject, timer } from 'rxjs';
import { IconComponent } from '../icon/icon.component';
import { InputMobileSearchDirective } from './input-mobile-search.directive';

/** The search box above a page's list. */
@Component({
  selector: 'pn-search',
  imports: [IconComponent, InputMobileSearchDirective, MatButtonModule, MatInputModule, TranslatePipe],
  templateUrl: './search.component.html',
  styles: ':host { display: block; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SearchComponent implements OnChanges {
  @Input() searchText = '';
  @Input() placeholder = '';
  @Input() isSupportQR = false;
  /** For how many milliseconds a person must pause before the list is filtered. A list that is all here needs no pause. */
  @Input() pause = 400;
  @Input() set focusSearch(isWanted: boolean) {
    if (isWanted) setTimeout(() => this.input?.nativeElement.focus(), 100);
  }

  @Output() readonly filterText = new EventEmitter<string>();
  /** True from the web's scan button, false from the phone's own. */
  @Output() readonly readQR = new EventEmitter<boolean>();

  @ViewChild('input') private readonly input?: ElementRef<HTMLInputElement>;
  /** The text by which the page filters, unless it put another one into the box. */
  private lastEmitted?: string = '';
  private readonly searchInput = new Subject<string>();

  constructor() {
    this.searchInput
      .pipe(
        debounce(() => (this.pause ? timer(this.pause) : of(0))),
        takeUntilDestroyed(),
      )
      .subscribe((text) => this.emitIfChanged(text));
  }

  ngOnChanges(): void {
    if (this.searchText !== this.lastEmitted) this.lastEmitted = undefined;
  }

  filter(): void {
    this.searchText ??= '';
    this.searchInput.next(this.searchText);
  }

  clearSearchInput(): void {
    this.searchText = '';
    this.filter();
    this.input?.nativeElement.focus();
  }

  private emitIfChanged(text: string): void {
    if (text === this.lastEmitted) return;
    this.lastEmitted = text;
    this.filterText.emit(text);
  }
}
