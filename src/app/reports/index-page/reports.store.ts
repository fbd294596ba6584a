/*
 * Feeds the shared link-group store with report links, sorted within each group.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { linkGroupsStore } from '@app/shared/link-groups/link-groups.store';
import { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';
import { ReportIndexService } from './report-index.service';

export const reportsStore = linkGroupsStore('Reports', () => {
  const service = inject(ReportIndexService);
  return () => service.getReportsLinks().pipe(map((groups) => groups?.map(withSortedLinks) ?? null));
});

/** By character codes, so capital letters come first. */
function withSortedLinks(group: ReportLinkDto): ReportLinkDto {
  // Sorts a copy, as `sort` changes its array; missing `Children` become an empty one. 'Zoo'
  // against 'apple' gives 0 - 1 = -1, so 'Zoo' leads.
  return { ...group, Children: [...(group.Children ?? [])].sort((a, b) => Number(a.Text > b.Text) - Number(a.Text < b.Text)) };
}
