import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { delay, of } from 'rxjs';
import { SkeletonComponent } from '../../skeleton/skeleton.component';
import { PaginationFilter } from '../../table/table-records';
import { VirtualScrollService } from '../../virtual-scroll/virtual-scroll.service';

const TOTAL = 50_000;

function fetchMessages({ Page, PageSize }: PaginationFilter) {
  const start = (Page - 1) * PageSize;
  const Data = Array.from({ length: Math.min(PageSize, TOTAL - start) }, (_, at) => ({ Id: start + at + 1 }));
  return of({ Data, Total: TOTAL, ServerPaging: true }).pipe(delay(150));
}

@Component({
  imports: [ScrollingModule, SkeletonComponent],
  providers: [VirtualScrollService],
  template: `
    <h2>An endless list</h2>
    @if (list.dataSource) {
      <cdk-virtual-scroll-viewport class="pn-card p-0" style="height: 28rem" [itemSize]="63">
        <div *cdkVirtualFor="let message of list.dataSource" class="border-bottom" style="height: 63px">
          @if (message) {
            <p class="p-3">Message {{ message.Id }}</p>
          } @else {
            <pn-skeleton [length]="1" />
          }
        </div>
      </cdk-virtual-scroll-viewport>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VirtualScrollGallery {
  readonly list = inject<VirtualScrollService<{ Id: number }>>(VirtualScrollService);

  constructor() {
    this.list.initDataSource(20, fetchMessages, 'gallery');
  }
}
