import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  Injector,
  Input,
  OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { WINDOW } from '@app/core/settings/window';
import { nextRender } from '@app/core/utilities/next-render';
import { FULL_WIDTH_ON_PHONES } from '../dialogs/dialog-utility.service';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';
import { MobileFilterData, MobileFilterDialogComponent } from './mobile-filter-dialog.component';

/**
 * The filter button of narrow screens. A page marks its filter block with `action-menu-filter`
 * (in a dialog `action-modal-filter`); the button moves that block into a dialog and back.
 */
@Component({
  selector: 'pn-modal',
  imports: [MobileActionDirective, TranslatePipe],
  template: `
    @if (showFilter) {
      <button
        type="button"
        class="d-none"
        mobileAction="filter"
        [title]="'quickAttendancePage.modalFilterTitle' | translate"
        (click)="openModal()"
      ></button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MobileFilterMenuComponent implements OnInit {
  @Input({ transform: booleanAttribute }) isInsideModal = false;
  showFilter = false;

  private contentFilterElement: HTMLElement[] = [];
  private dialog?: MatDialogRef<MobileFilterDialogComponent>;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly window = inject(WINDOW);
  private readonly dialogs = inject(MatDialog);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  ngOnInit(): void {
    if (!this.isInsideModal) this.followPages();
    this.initFilterMenu();
  }

  /** Looks for the filter block again. */
  initFilterMenu(): void {
    const marker = this.isInsideModal ? 'action-modal-filter' : 'action-menu-filter';
    const around = this.isInsideModal ? this.host.closest('mat-dialog-container') : this.document;
    const blocks = [...(around?.querySelectorAll<HTMLElement>(`[${marker}]`) ?? [])];
    this.contentFilterElement = blocks;
    this.showFilter = blocks.length > 0 && !blocks.some((block) => block.closest('[hidden], [inert]'));
  }

  openModal(): void {
    if (this.dialog?.getState() === MatDialogState.OPEN) return;
    const blocks = this.contentFilterElement;
    // A mark stays where each block stood, so that the block finds its place among changed neighbours.
    const marks = blocks.map((block) => {
      const mark = this.document.createComment('');
      block.before(mark);
      return mark;
    });
    this.dialog = this.dialogs.open<MobileFilterDialogComponent, MobileFilterData>(MobileFilterDialogComponent, {
      width: '100%',
      position: { top: '0' },
      panelClass: FULL_WIDTH_ON_PHONES,
      data: { element: blocks },
    });
    this.dialog.beforeClosed().subscribe(() => marks.forEach((mark, index) => mark.replaceWith(blocks[index])));
  }

  /** Pages say when they draw their filter, which is there after the next drawing; a page without one says nothing. */
  private followPages(): void {
    const update = () =>
      setTimeout(() => this.destroyRef.destroyed || nextRender(this.injector).then(() => this.initFilterMenu()));
    Object.assign(this.window, { updateFilterMenu: update });
    this.router.events.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((event) => event instanceof NavigationEnd && update());
  }
}
