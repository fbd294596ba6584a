import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BirthdateFormat } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { MemberDataComponent } from '@app/people/member-screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { ShownPerson } from '../profile/shown-person';
import { type MemberDirectoryProfileVm, MemberDirectoryService } from './member-directory.service';

const NO_BIRTHDAY = '\u0640'.repeat(8);

/** One member, as far as they and the church let others see. */
@Component({
  selector: 'pn-member-directory-profile',
  imports: [IconComponent, LabelValuePairComponent, MemberDataComponent, RouterLink, SkeletonComponent, TranslatePipe],
  providers: [ShownPerson],
  template: `
    <a class="btn btn-link d-none d-md-inline-flex mb-2" routerLink="..">
      <pn-icon class="flip-rtl" icon="arrow-left" />{{ 'common.back' | translate }}
    </a>
    @if (person.isThere) {
      <pn-member-data
        class="pn-card d-block p-3 p-md-4"
        [isView]="true"
        [dataModel]="person.memberModalVM"
        [customFieldsSections]="person.customFieldsSections"
      >
        <pn-label-value-pair
          birthdate
          [hideSeparator]="true"
          [valueOnNewLine]="true"
          [label]="'manageMemberFields.fields.BirthDate' | translate"
          ><bdi>{{ birthdayValue }}</bdi></pn-label-value-pair
        >
      </pn-member-data>
    } @else {
      <pn-skeleton [length]="6" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberDirectoryProfileComponent {
  protected readonly person = inject(ShownPerson);
  protected birthdayValue = '';
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(MemberDirectoryService);
  private readonly formats = inject(DateFormatService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.requests.listen(inject(ActivatedRoute).params, ({ memberId }) =>
      this.person.load(this.service.memberProfile(Number(memberId)), (profile) => {
        this.person.show(profile.Member, true);
        this.birthdayValue = this.getBirthdateValueByFormat(profile);
      }),
    );
  }

  private getBirthdateValueByFormat({ Member, BirthdateFormat: format }: MemberDirectoryProfileVm): string {
    const day = Member.Model.Birthdate;
    if (!day) return NO_BIRTHDAY;
    if (format === BirthdateFormat.FullDate) return this.formats.getDateFormat(day);
    if (format === BirthdateFormat.MonthAndDay) return this.formats.getDateFormat(day, 'dd MMM');
    if (format !== BirthdateFormat.Age) return NO_BIRTHDAY;
    return this.translate.instant('member.age', { count: this.dateUtility.diffDates(new Date(), day, 'years') });
  }
}
