import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  ContentChildren,
  DestroyRef,
  EmbeddedViewRef,
  inject,
  NgZone,
  OnDestroy,
  QueryList,
  ViewChild,
  ViewContainerRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { merge, startWith, switchMap } from 'rxjs';
import { ScreenWidth } from '@app/core/constants/limits';
import { ChildBlockComponent } from './child-block.component';
import { WaitingContent } from './waiting-content';

/** Lays the sections of a long form out in two columns, or in one on a narrow window. */
@Component({
  selector: 'pn-layout-blocks',
  template: `<div class="column"><ng-container #first /></div>
    <div class="column" [hidden]="columnsView"><ng-container #second /></div>`,
  styleUrl: './layout-blocks.component.scss',
  host: { '(window:resize)': 'distribute()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LayoutBlocksComponent implements AfterViewInit, OnDestroy {
  /** The first and the second column, and the only one of a narrow window. */
  evens: ChildBlockComponent[] = [];
  odds: ChildBlockComponent[] = [];
  allChildren: ChildBlockComponent[] = [];
  columnsView = isNarrow();

  @ContentChildren(ChildBlockComponent) readonly childrenBlocks!: QueryList<ChildBlockComponent>;
  @ViewChild('first', { read: ViewContainerRef, static: true }) private readonly first!: ViewContainerRef;
  @ViewChild('second', { read: ViewContainerRef, static: true }) private readonly second!: ViewContainerRef;
  private readonly destroyed = inject(DestroyRef);
  private readonly zone = inject(NgZone);
  /** Each block's content stands in one place only, so its view moves with it. */
  private readonly views = new Map<ChildBlockComponent, EmbeddedViewRef<unknown>>();
  private readonly waiting = this.zone.runOutsideAngular(() => new WaitingContent(this.zone));

  /** Whether some content waits for somebody to come near. */
  get isWaiting(): boolean {
    return this.childrenBlocks.some((block) => block.visible && !block.isNear);
  }

  drawAll(): void {
    this.waiting.stop();
    this.childrenBlocks.forEach((block) => block.draw());
  }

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

  ngOnDestroy(): void {
    this.waiting.stop();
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
      if (!view) this.place(block, column, index);
      else if (column.get(index) !== view) {
        // Safari and Firefox tell no field that a move takes its focus: a date that was typed there would not be saved.
        (view.rootNodes[0] as Element).querySelector<HTMLElement>(':focus')?.blur();
        column.insert(view, index);
      }
    });
  }

  private place(block: ChildBlockComponent, column: ViewContainerRef, index: number): void {
    const view = column.createEmbeddedView(block.content, undefined, { index });
    this.views.set(block, view);
    if (!block.isNear) this.waiting.add(view.rootNodes[0], block);
  }
}

function isNarrow(): boolean {
  return window.innerWidth < ScreenWidth.bootstrapTabletView;
}
