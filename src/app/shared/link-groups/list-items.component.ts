import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Observable } from 'rxjs';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { IconComponent } from '../icon/icon.component';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { ReportLink, ReportLinkDto } from './report-link.dto';

/** Cards of links to pages of the church service. */
@Component({
  selector: 'pn-list-items',
  imports: [AsyncPipe, IconComponent, NoDataResultComponent],
  template: `@for (group of items() | async; track $index) {
    <section class="pn-card">
      <h2>{{ group.Text }}</h2>
      @for (link of group.Children; track $index) {
        <a [href]="navigation.getUrlWithServiceId(link.Url)" (click)="redirectToUrl(link, $event)">
          <span [innerHTML]="link.Text"></span><pn-icon class="flip-rtl" icon="angle-right" />
        </a>
      } @empty {
        <no-data-result />
      }
    </section>
  }`,
  styleUrl: './list-items.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListItemsComponent {
  readonly items = input.required<Observable<readonly ReportLinkDto[]>>();
  protected readonly navigation = inject(PnNavigation);

  protected redirectToUrl({ Url }: ReportLink, click: MouseEvent): void {
    // With one of these keys the browser opens a tab or window of its own.
    if (click.ctrlKey || click.metaKey || click.shiftKey) return;
    click.preventDefault();
    void this.navigation.navigate(Url);
  }
}
