import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WindowWidth } from '@app/core/window/window-width';
import {
  bindEditComponents,
  BuilderService,
  CardVisibility,
  DashboardBuilderService,
  getCardVisibilityIcon,
  PageCardDto,
  staticCardControls,
  staticControls,
} from '@app/pages';
import { BuilderComponent, cardBindingComponents, cardEditComponents } from '@app/pages/screens';
import { bindingComponents } from '@app/shared/custom-fields/binding-components';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { DashboardBuilderManager, DashboardBuilderView } from './dashboard-builder.manager';
import { DashboardCardsBuilderService } from './dashboard-cards-builder.service';
import { PhonePreviewComponent } from './phone-preview.component';

/** Where an administrator builds the start pages of guests and members. Every change is stored at once. */
@Component({
  selector: 'pn-dashboard-builder',
  imports: [BuilderComponent, IconComponent, PhonePreviewComponent, TranslatePipe],
  templateUrl: './dashboard-builder.component.html',
  styleUrl: './dashboard-builder.component.scss',
  providers: [
    { provide: staticControls, useValue: staticCardControls },
    { provide: bindingComponents, useValue: cardBindingComponents },
    { provide: bindEditComponents, useValue: cardEditComponents },
    { provide: BuilderService, useClass: DashboardCardsBuilderService },
  ],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DashboardBuilderComponent implements DashboardBuilderView, GuardedPage {
  @ViewChild(BuilderComponent) readonly builder?: BuilderComponent<PageCardDto>;
  @ViewChild(PhonePreviewComponent) private readonly preview?: PhonePreviewComponent;

  private readonly navigation = inject(PnNavigation);
  private readonly dialogs = inject(DialogService);
  private readonly width = inject(WindowWidth);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly manager = new DashboardBuilderManager(
    this,
    inject(DashboardBuilderService),
    new ScreenRequests(inject(DestroyRef)),
  );
  readonly model = this.manager.model;
  protected readonly legend = [
    { icon: getCardVisibilityIcon(CardVisibility.Member), label: 'dashboardBuilder.toggleMember' },
    { icon: getCardVisibilityIcon(CardVisibility.Guest), label: 'dashboardBuilder.toggleGuest' },
    { icon: getCardVisibilityIcon(CardVisibility.Both), label: 'dashboardBuilder.bothView' },
  ];

  constructor() {
    this.manager.load();
  }

  protected get isTablet(): boolean {
    return !this.width.isNarrowFor('tabs');
  }

  /** A card that is still being sent, as with its photo, arrives when another page is opened, but not after a reload. */
  canDeactivate(nextUrl: string): boolean | Observable<boolean> {
    if (!nextUrl && this.manager.requests.isSaving) return askBeforeLoss();
    return this.builder?.mayLeave(this.element) ?? true;
  }

  refreshPreview(): void {
    this.preview?.refresh();
  }

  protected goBack(): void {
    void this.navigation.navigateByUrl(Actions.Core.MemberAccess.pageUrl);
  }

  protected clearCards(): void {
    const question = { msgKey: 'dashboardBuilder.confirmClearCardsMsg' };
    this.dialogs.openDefaultConfirmMsg(question, (confirmed) => confirmed && this.manager.clearCards());
  }
}
