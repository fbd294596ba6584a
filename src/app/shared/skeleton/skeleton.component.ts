import { ChangeDetectionStrategy, Component, Input, OnInit } from '@angular/core';

/** Grey rows that hold the place of a list while it loads. */
@Component({
  selector: 'pn-skeleton',
  template: `@for (row of model.rows; track $index) {
    <div class="row-place">
      @if (!hideAvatar) {
        <span class="avatar"></span>
      }
      <span class="lines"><i></i><i></i><i></i></span>
    </div>
  }`,
  styleUrl: './skeleton.component.scss',
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SkeletonComponent implements OnInit {
  /** Read once, when the rows are first drawn. */
  @Input() length = 11;
  @Input() hideAvatar = false;
  model = this.initModel();

  initModel() {
    return { rows: [] as null[] };
  }

  ngOnInit(): void {
    this.model.rows = new Array(this.length).fill(null);
  }
}
