import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { QueryStrings } from '@app/core/constants/addresses';
import { MemberIndexComponent } from './member-index.component';
import { CREATED } from './member-index-criteria';

const KEYS = [QueryStrings.groupId, QueryStrings.areaId, QueryStrings.baptism, CREATED];

/** Another query is another page: from a group's people the menu leads to everybody's. */
@Component({
  imports: [MemberIndexComponent],
  template: `
    @for (query of [query()]; track query) {
      <pn-member-index />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberIndexPageComponent {
  protected readonly query = toSignal(
    inject(ActivatedRoute).queryParams.pipe(map((params) => KEYS.map((key) => params[key]).join())),
    { requireSync: true },
  );
}
