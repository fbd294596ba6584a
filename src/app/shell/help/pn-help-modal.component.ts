import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialogRef } from '@angular/material/dialog';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { AppURLs } from '@app/core/constants/actions';
import { Constants } from '@app/core/constants/constants';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Links } from '@app/core/settings/settings';
import { selectWindow } from '@app/core/start/store/events';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { TourGuideService } from '../tour/tour-guide.service';

type Page = 'help' | 'feedback' | 'releaseNotes' | 'usersGroup';

/** Each outside page in its English and its Arabic edition. */
const PAGES: Readonly<Record<Page, readonly [english: keyof Links, arabic: keyof Links]>> = {
  help: ['helpCenter', 'helpCenterArabic'],
  feedback: ['feedback', 'feedbackArabic'],
  releaseNotes: ['releaseNotes', 'updatesArabic'],
  usersGroup: ['usersGroup', 'usersGroupArabic'],
};

/** The help centre: what to read, the tour, and how to reach the support. */
@Component({
  selector: 'pn-help-modal',
  imports: [IconComponent, ModalTemplateComponent, TranslatePipe],
  templateUrl: './pn-help-modal.component.html',
  styleUrl: './pn-help-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PnHelpModalComponent {
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly location = inject(LocationUtility);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  private readonly navigation = inject(PnNavigation);
  private readonly tour = inject(TourGuideService);
  private readonly dialog = inject(MatDialogRef);
  private readonly chat = inject(EventEmitterService).listeners['chatSupport'];
  readonly model = this.initModel();

  constructor() {
    inject(Store)
      .select(selectWindow)
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.model.showOnboardingGuideCard = this.tour.isEligibleToSeeTourGuide));
  }

  initModel() {
    const email = Constants.Communication.getEmail;
    const { insideEgypt, outsideEgypt } = Constants.PhoneNumber;
    const phoneNumber = this.isInsideEgypt ? insideEgypt : outsideEgypt;
    return {
      email,
      emailHref: `mailto:${email}`,
      phoneNumber,
      phoneNumberHref: `tel:${phoneNumber}`,
      showOnboardingGuideCard: false,
    };
  }

  get isChatLoaded(): boolean {
    return !!(this.chat?.['loaded'] as BehaviorSubject<boolean> | undefined)?.value;
  }

  /** Empty when the deployment names no such page; then nothing offers it. */
  addressOf(page: Page): string {
    const [english, arabic] = PAGES[page];
    return Constants.Links[this.translate.isArabicLang || this.isInsideEgypt ? arabic : english];
  }

  openHelpWebsite(feedback = false): void {
    this.open(feedback ? 'feedback' : 'help');
  }

  openReleaseNotes(): void {
    this.open('releaseNotes');
  }

  openFacebookGroup(): void {
    this.open('usersGroup');
  }

  openChat(): void {
    this.chat['start'].next(undefined);
  }

  /** Also for somebody who has seen it. The dashboard starts the tour itself when it opens. */
  openOnboardingGuide(): void {
    const { DashboardUrl } = AppURLs.CoreUrls;
    this.localStorage.set(Constants.Storages.dismissTourGuide, false);
    this.dialog.close();
    if (this.location.currentUrl.includes(DashboardUrl)) this.tour.checkShowTourGuide();
    else void this.navigation.navigateByUrl(DashboardUrl);
  }

  private get isInsideEgypt(): boolean {
    return !!this.globals.currentUserSettingsVm?.IsInsideEgypt;
  }

  private open(page: Page): void {
    this.navigation.openUrlInBrowser(this.addressOf(page));
  }
}
