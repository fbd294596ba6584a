import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  ContentChildren,
  DestroyRef,
  EmbeddedViewRef,
  QueryList,
  ViewChild,
  ViewContainerRef,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { merge, startWith, switchMap } from 'rxjs';
import { ScreenWidth } from '@app/core/constants/limits';
import { ChildBlockComponent } from './child-block.component';

/** Lays the sections of a long form out in two columns, or in one on a narrow window. */
@Component({
  selector: 'pn-layout-blocks',
  template: `<div class="column"><ng-container #first /></div>
    <div class="column" [hidden]="columnsView"><ng-container #second /></div>`,
  styleUrl: './layout-blocks.component.scss',
  host: { '(window:resize)': 'distribute()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LayoutBlocksComponent implements AfterViewInit {
  /** The first and the second column, and the only one of a narrow window. */
  evens: ChildBlockComponent[] = [];
  odds: ChildBlockComponent[] = [];
  allChildren: ChildBlockComponent[] = [];
  columnsView = isNarrow();

  @ContentChildren(ChildBlockComponent) readonly childrenBlocks!: QueryList<ChildBlockComponent>;
  @ViewChild('first', { read: ViewContainerRef, static: true }) private readonly first!: ViewContainerRef;
  @ViewChild('second', { read: ViewContainerRef, static: true }) private readonly second!: ViewContainerRef;
  private readonly destroyed = inject(DestroyRef);
  /** Each block's content stands in one place only, so its view moves with it. */
  private readonly views = new Map<ChildBlockComponent, EmbeddedViewRef<unknown>>();

  ngAfterViewInit(): void {
    this.childrenBlocks.changes
      .pipe(
        startWith(null),
        switchMap(() => merge(...this.childrenBlocks.map((block) => block.stateChanged)).pipe(startWith(null))),
        takeUntilDestroyed(this.destroyed),
      )
      // The blocks report while the form is being drawn.
      .subscribe(() => void Promise.resolve().then(() => this.distribute()));
  }

  /** Blocks are counted, not measured. */
  distribute(): void {
    const blocks = this.childrenBlocks.filter((block) => block.visible);
    this.columnsView = isNarrow();
    this.evens = [];
    this.odds = [];
    this.allChildren = this.columnsView ? blocks : [];
    if (!this.columnsView) for (const block of blocks) (this.isForSecond(block) ? this.odds : this.evens).push(block);
    this.removeOthers(blocks);
    this.fill(this.first, this.columnsView ? this.allChildren : this.evens);
    this.fill(this.second, this.odds);
  }

  private isForSecond({ col }: ChildBlockComponent): boolean {
    return col ? col === 2 : this.evens.length > this.odds.length;
  }

  private removeOthers(blocks: ChildBlockComponent[]): void {
    for (const [block, view] of this.views) {
      if (blocks.includes(block)) continue;
      view.destroy();
      this.views.delete(block);
    }
  }

  private fill(column: ViewContainerRef, blocks: ChildBlockComponent[]): void {
    blocks.forEach((block, index) => {
      const view = this.views.get(block);
      if (!view) this.views.set(block, column.createEmbeddedView(block.content, undefined, { index }));
      else if (column.get(index) !== view) column.insert(view, index);
    });
  }
}

function isNarrow(): boolean {
  return window.innerWidth < ScreenWidth.bootstrapTabletView;
}
