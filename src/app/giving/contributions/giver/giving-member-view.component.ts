import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ConvertGuestToMemberService, type LinkedGiver } from './convert-guest-to-member.service';

/** The giver in a row of gifts; under a guest's name stand the ways to make a person of them. */
@Component({
  selector: 'pn-giving-member-view',
  imports: [IconComponent, MemberInfoComponent, TranslatePipe],
  template: `
    <pn-member-info
      [name]="memberName ?? ''"
      [photo]="photo"
      [hidePhoto]="hidePhoto"
      [isMobileMode]="isMobileView"
      [isContact]="isContact"
      [memberId]="isNameLinkable ? memberId : 0"
    >
      @if (!isMobileView && (isLinkPersonVisible || isAddPersonVisible)) {
        <div class="conversions">
          @if (isAddPersonVisible) {
            <button type="button" class="btn-link" (click)="addPerson()">
              <pn-icon icon="plus-circle" /> {{ 'member.addMember' | translate }}
            </button>
          }
          @if (isLinkPersonVisible) {
            <button type="button" class="btn-link" (click)="linkPerson()">
              <pn-icon icon="user-circle" /> {{ 'linkMembers.connectWithPerson' | translate }}
            </button>
          }
        </div>
      }
      <ng-content />
    </pn-member-info>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;

      @media (width >= 769px) {
        margin-block: var(--space-1);
      }
    }

    .conversions {
      display: flex;
      flex-wrap: wrap;
      column-gap: var(--space-3);
      font-size: var(--text-s);
    }

    .btn-link {
      min-height: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingMemberViewComponent {
  @Input() memberName?: string | null;
  @Input() contributionId?: number | null;
  @Input() recurringId?: number | null;
  @Input() isNameLinkable = true;
  @Input() isMobileView = false;
  @Input() photo?: string | null;
  @Input() hidePhoto = false;
  @Input() isContact = false;
  /** 0 or none for a guest. */
  @Input() memberId?: number | null;
  @Output() readonly convertedSuccess = new EventEmitter<LinkedGiver>();

  private readonly guests = inject(ConvertGuestToMemberService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  get isAddPersonVisible(): boolean {
    return this.guests.isAddPersonVisible(this.memberId, this.memberName);
  }

  get isLinkPersonVisible(): boolean {
    return this.guests.isLinkPersonVisible(this.memberId);
  }

  protected addPerson(): void {
    const added = this.guests.addGuest('person', this.recurringId, this.contributionId, this.memberName ?? '');
    this.requests.ask(added, (giver) => this.convertedSuccess.emit(giver));
  }

  protected linkPerson(): void {
    void this.guests.openlinkWithMemberModal(this.recurringId, this.contributionId, (giver) => this.convertedSuccess.emit(giver));
  }
}
