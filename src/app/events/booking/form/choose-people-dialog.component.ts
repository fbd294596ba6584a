import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, Subscription } from 'rxjs';
import { KeyValue } from '@app/core/data/key-value';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PersonBoxComponent, type PersonSearch } from '@app/shared/person-box/person-box.component';
import { EventCommonService } from '../../event-common.service';
import { ScheduleService } from '../../records/schedule.service';
import type { BookingMemberVm } from '../booking-records';
import { WHY_NOT } from './reservation';

export interface ChosenPeople {
  /** One family. */
  candidates: BookingMemberVm[];
  /** The guests too. */
  chosen: BookingMemberVm[];
}

export interface ChoosePeopleData extends ChosenPeople {
  scheduleId: number;
  /** How many may be chosen. */
  room: number;
  limitOfDays: number;
  hasSearch: boolean;
}

/** The people of a family as cards to tick. Staff first search for somebody of it. */
@Component({
  imports: [IconComponent, MobileActionDirective, ModalTemplateComponent, PersonBoxComponent, TranslatePipe],
  template: `<pn-modalTemplate>
    <span title>{{ 'eventBookingPage.AddPeople' | translate }}</span>
    <div content class="d-grid gap-3">
      @if (data.hasSearch) {
        <pn-person-box
          labelKey="eventParticipants.selectParticipant"
          [search]="search"
          [memberId]="pickedId"
          (memberIdChange)="pick($event)"
        />
      }
      <div class="people">
        @for (person of model.candidates; track person.MemberId) {
          @let reason = whyNot(person);
          <button
            type="button"
            class="person"
            role="checkbox"
            [attr.aria-checked]="isChosen(person)"
            [attr.aria-disabled]="!!reason"
            (click)="selectMember(person)"
          >
            <b class="d-flex w-100 justify-content-between">
              {{ getRoleName(person) }}
              @if (isChosen(person)) {
                <pn-icon icon="check-circle" />
              }
            </b>
            <bdi>{{ person.MemberFullName }}</bdi>
            @if (reason) {
              <small><pn-icon icon="info-circle" /> {{ reason | translate: { days: data.limitOfDays } }}</small>
            }
          </button>
        }
      </div>
    </div>
    <div actions>
      <button
        type="button"
        class="btn btn-primary"
        mobileAction="save"
        [title]="'common.add' | translate"
        [disabled]="!!pickedId || !model.chosen.length"
        (click)="closeDialog(model)"
      >
        {{ 'common.add' | translate }}
      </button>
    </div>
  </pn-modalTemplate>`,
  styleUrl: './choose-people-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChoosePeopleDialogComponent extends OperationDialog<ChoosePeopleData> {
  readonly model: ChosenPeople = { candidates: this.data.candidates, chosen: this.data.chosen };
  /** Whose family is on its way: until it is there, whoever was chosen before can't be added in its place. */
  protected pickedId: number | null = null;
  private readonly bookings = inject(EventCommonService);
  private readonly schedules = inject(ScheduleService);
  private readonly texts = inject(TranslateService);
  private loadingFamily?: Subscription;

  protected readonly search: PersonSearch = (text) =>
    this.bookings
      .initializeBookingPage(this.data.scheduleId, text)
      .pipe(
        map((page) => page?.BookingMembers?.map((one) => new KeyValue(one.MemberId, one.MemberFullName, one.MemberName)) ?? []),
      );

  /** Another family takes the place of the one chosen so far; guests stay. */
  protected pick(memberId: number | null | undefined): void {
    if (!memberId) return;
    this.pickedId = memberId;
    this.loadingFamily?.unsubscribe();
    const request = this.schedules.listMemberFamilyForBooking<BookingMemberVm[] | null>(memberId, this.data.scheduleId);
    const familyLoaded = (family: BookingMemberVm[] | null) => {
      Object.assign(this.model, { candidates: family ?? [], chosen: this.model.chosen.filter((one) => one.guestInfo) });
      const picked = family?.find((one) => one.MemberId === memberId);
      if (picked) this.selectMember(picked);
      this.pickedId = null;
    };
    this.loadingFamily = this.requests.ask(request, familyLoaded, () => (this.pickedId = null));
  }

  protected isChosen(person: BookingMemberVm): boolean {
    return this.model.chosen.includes(person);
  }

  /** The key of the text that says why the person can't be chosen. */
  protected whyNot(person: BookingMemberVm): string | undefined {
    const isFull = !this.isChosen(person) && this.model.chosen.length >= this.data.room;
    return WHY_NOT[person.BookingMemberStatus] ?? (isFull ? 'eventBookingPage.noAvailableTickets' : undefined);
  }

  protected selectMember(person: BookingMemberVm): void {
    if (this.whyNot(person)) return;
    const { chosen } = this.model;
    this.model.chosen = this.isChosen(person) ? chosen.filter((one) => one !== person) : [...chosen, person];
  }

  protected getRoleName({ MemberFamilyRole: role }: BookingMemberVm): string {
    return this.texts.getFamilyRoleList().find(({ Value }) => Value === role)?.Key ?? this.texts.instant('membersPage.member');
  }
}
