import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { FamilyRelationComponent } from '@app/people/member-screens';
import { SrcDirective } from '@app/shared/images/src.directive';
import type { MemberDirectoryEntry } from './directory-records';

@Component({
  selector: 'pn-member-directory-card',
  imports: [FamilyRelationComponent, RouterLink, SrcDirective],
  template: `
    @let one = member();
    <img alt="" loading="lazy" width="70" height="70" [pnSrc]="one.PhotoPath" />
    <div>
      <p class="name">
        <a [routerLink]="[one.Id]"
          ><bdi>{{ one.FullName }}</bdi></a
        >
        @if (isFamilyView()) {
          <span> (<pn-family-relation [familyRole]="one.FamilyRole" />)</span>
        }
      </p>
      <p>
        <bdi dir="ltr">{{ one.Mobile }}</bdi>
      </p>
      <p>
        <bdi dir="ltr">{{ one.Email }}</bdi>
      </p>
    </div>
  `,
  styleUrl: './member-directory-card.component.scss',
  host: { class: 'pn-card', '[class.relative]': 'isFamilyView() && !isMainMemberInFamily()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberDirectoryCardComponent {
  readonly member = input.required<MemberDirectoryEntry>();
  readonly isFamilyView = input(false);
  readonly isMainMemberInFamily = input(false);
}
