import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { SrcDirective } from '@app/shared/images/src.directive';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnDatePipe } from '@app/shared/pipes';
import type { FamilyMemberVm } from './people-records';

/** One person of a family's row. */
@Component({
  selector: 'pn-family-member',
  imports: [PersonLinkComponent, PnDatePipe, SrcDirective, TranslatePipe],
  template: `@let person = member();
    <img loading="lazy" alt="" [pnSrc]="person.PhotoPath" />
    <div class="text">
      <pn-person-link [memberId]="person.MemberId" [name]="person.MemberName" />
      @if (role(); as role) {
        <small>({{ role }})</small>
      }
      @if (person.Birthdate; as day) {
        <small>
          @if (isPrimary()) {
            <b>{{ 'manageMemberFields.fields.BirthDate' | translate }}</b>
          }
          <bdi>{{ day | pnDate }}</bdi>
          <span>({{ 'member.age' | translate: { count: age(day) } }})</span>
        </small>
      }
      @if (isPrimary() && person.MarriageDate; as day) {
        <small>
          <b>{{ 'manageMemberFields.fields.MarriageDate' | translate }}</b>
          <bdi>{{ day | pnDate }}</bdi>
          <span>({{ 'reports.yearsMarried' | translate: { count: age(day) } }})</span>
        </small>
      }
    </div>`,
  styleUrl: './family-member.component.scss',
  host: { '[class.primary]': 'isPrimary()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FamilyMemberComponent {
  readonly member = input.required<FamilyMemberVm>();
  readonly isPrimary = input(false, { transform: booleanAttribute });
  private readonly roles = inject(TranslateService).getFamilyRoleList();
  private readonly dates = inject(DateUtility);
  protected readonly role = computed(() => this.roles.find(({ Value }) => Value === this.member().FamilyRole)?.Key);

  protected age(day: string): number {
    return this.dates.diffDates(new Date(), day, 'years');
  }
}
