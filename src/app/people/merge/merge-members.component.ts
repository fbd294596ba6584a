import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { DuplicateGroupsComponent } from './duplicate-groups.component';
import { ManualMergeComponent } from './manual-merge.component';

/** The two ways to clean up people who were recorded more than once. */
@Component({
  imports: [DuplicateGroupsComponent, IconComponent, ManualMergeComponent, PageHeaderComponent, TranslatePipe],
  template: `
    <pn-page-header key="mergeMembers.fixDuplicatesTitle" />
    @switch (step) {
      @case ('start') {
        <div class="ways">
          <section class="pn-card">
            <pn-icon icon="search" />
            <p>{{ 'mergeMembers.searchDescription' | translate }}</p>
            <button type="button" class="btn btn-primary" (click)="step = 'duplicates'">
              {{ 'mergeMembers.startSearch' | translate }}
            </button>
          </section>
          <section class="pn-card">
            <pn-icon icon="code-merge" />
            <p>{{ 'mergeMembers.searchDescriptionManually' | translate }}</p>
            <button type="button" class="btn btn-outline-primary" (click)="step = 'manual'">
              {{ 'mergeMembers.startSearchManually' | translate }}
            </button>
          </section>
        </div>
      }
      @case ('duplicates') {
        <pn-duplicate-groups (left)="step = 'start'" />
      }
      @case ('manual') {
        <pn-manual-merge (left)="step = 'start'" />
      }
    }
  `,
  styles: `
    .ways {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(18rem, 100%), 1fr));
      gap: var(--space-4);
      max-inline-size: 60rem;
    }
    section {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--space-3);
      text-align: center;
    }
    pn-icon {
      color: var(--primary-ink);
      font-size: var(--space-5);
    }
    p {
      flex: 1;
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MergeMembersComponent {
  protected step: 'start' | 'duplicates' | 'manual' = 'start';
}
