import { ChangeDetectionStrategy, Component, computed, inject, Input, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { Storages } from '@app/core/constants/storage-keys';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { seenOnAnotherDay } from '@app/core/utilities/seen-on-another-day';
import { MemberEventsComponent } from '@app/events/member-screens';
import { webAddress } from '@app/pages';
import { CardsViewerComponent, DonationComponent } from '@app/pages/member-screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PendingApprovalAlertComponent } from '@app/shared/messages/pending-approval-alert.component';
import { SafePipe } from '@app/shared/pipes';
import { OwnProfile } from '../profile/own-profile';
import { selectHomeCardControls, selectHomeElectionDetails, selectHomeInfo } from './home.state';
import { MemberElectionCardComponent } from './member-election-card.component';
import { MemberHomeActions } from './member-home.actions';
import { NominatedElectionCardComponent } from './nominated-election-card.component';
import { ProfileMissingDataComponent } from './profile-missing-data.component';
import { socialLinksOf } from './social-links';

/** A member's start page: the church's profile and coming events, or the cards that the church has built. */
@Component({
  selector: 'pn-home',
  imports: [
    MemberEventsComponent,
    CardsViewerComponent,
    DonationComponent,
    IconComponent,
    MemberElectionCardComponent,
    NominatedElectionCardComponent,
    PendingApprovalAlertComponent,
    ProfileMissingDataComponent,
    SafePipe,
    TranslatePipe,
  ],
  templateUrl: './home.component.html',
  styleUrl: './home.component.scss',
  host: { '[class.cards-view]': 'model.isAllowedToShowMemberGuestView' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HomeComponent implements OnInit {
  /** The builder's preview: the cards, and nothing of the person who looks at them. */
  @Input() dynamicView = false;
  /** The first load of the cards may block the screen. */
  @Input() showLoading = true;

  protected readonly translate = inject(TranslateService);
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly store = inject(Store);
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly rights = inject(MemberSecurityService);
  private readonly navigation = inject(PnNavigation);
  private readonly profile = inject(OwnProfile);

  readonly model = { isAllowedToShowMemberGuestView: false, showFamilyMembersSection: false };
  protected readonly info = this.store.selectSignal(selectHomeInfo);
  protected readonly cards = this.store.selectSignal(selectHomeCardControls);
  protected readonly electionDetails = this.store.selectSignal(selectHomeElectionDetails);
  protected readonly church = computed(() => this.info().Model.ChurchInfoDto);
  protected readonly name = computed(() => this.info().MemberName || this.user?.Menu?.LoggedInUserName);
  protected readonly socialLinks = computed(() => socialLinksOf(this.church()));
  protected readonly liveStream = computed(() => webAddress(this.church()?.LiveStreamingLink)?.href);
  protected readonly canDonate = computed(() => !!(this.info().CanDonate || this.church()?.DonationLink));

  constructor() {
    seenOnAnotherDay()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.ngOnInit());
  }

  ngOnInit(): void {
    const { model } = this;
    model.isAllowedToShowMemberGuestView = this.dynamicView || !!this.user?.IsAllowedToShowMemberGuestView;
    if (model.isAllowedToShowMemberGuestView) this.initDynamicPage();
    if (this.dynamicView) return;

    model.showFamilyMembersSection =
      !this.localStorage.get(Storages.dismissFamilyMemberSec) && this.rights.canAddField(MemberFields.FamilyMember);
    this.store.dispatch(MemberHomeActions.fetchMemberAccessData());
    this.store.dispatch(MemberHomeActions.fetchMemberElection());
  }

  initDynamicPage(): void {
    this.store.dispatch(MemberHomeActions.fetchMemberCards({ showLoading: this.showLoading }));
  }

  protected async redirectToAddFamilyMember(): Promise<void> {
    if (!(await this.navigation.navigateByUrl('/profile'))) return;
    this.localStorage.set(Storages.addFamilyMemberKey, true);
    this.profile.edit();
  }

  protected dismissFamilyMemberSection(): void {
    this.localStorage.set(Storages.dismissFamilyMemberSec, true);
    this.model.showFamilyMembersSection = false;
  }
}
