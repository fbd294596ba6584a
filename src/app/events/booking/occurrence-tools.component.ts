import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EditInstanceDirective } from '@app/shared/event-card/edit-instance.directive';
import { OpenEventShareLinkDialogDirective } from '@app/shared/event-card/open-event-share-link-dialog.directive';
import { ToggleBookingDirective } from '@app/shared/event-card/toggle-booking.directive';
import { ToggleRestrictionDirective } from '@app/shared/event-card/toggle-restriction.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { DeleteInstanceDirective } from '../lists/delete-instance.directive';
import { OccurrenceLinks } from '../lists/occurrence-links';
import type { EventInstanceDetailsVm } from './booking-records';
import type { OccurrencePageModel } from './occurrence-page-model';
import { ReportsInstanceDirective } from './reports-instance.directive';

/** What can be done with an occurrence besides booking it. The page reloads when one of these announces a change. */
@Component({
  selector: 'pn-occurrence-tools',
  imports: [
    DeleteInstanceDirective,
    EditInstanceDirective,
    IconComponent,
    MatMenuModule,
    MobileActionDirective,
    OpenEventShareLinkDialogDirective,
    ReportsInstanceDirective,
    ToggleBookingDirective,
    ToggleRestrictionDirective,
    TranslatePipe,
  ],
  templateUrl: './occurrence-tools.component.html',
  styles: `
    .below-header {
      position: fixed;
      inset-block-start: calc(var(--safe-area-top) + var(--navbar-height));
      inset-inline-end: var(--space-2);
    }
  `,
  host: { class: 'd-flex align-items-center gap-1' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OccurrenceToolsComponent {
  @Input({ required: true }) event!: EventInstanceDetailsVm;
  @Input({ required: true }) page!: OccurrencePageModel;
  @Input() isStaff = false;
  /** Pages for everybody have no header that would offer the menu on narrow screens. */
  @Input() isVisitor = false;

  protected readonly dialogs = inject(DialogService);
  protected readonly links = inject(OccurrenceLinks);
  protected readonly modals = inject(PnModalService);
  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly navigation = inject(PnNavigation);
  private readonly previousRoute = inject(PreviousRouteService);

  protected editMainEvent(): void {
    this.modals.openModal(`/Meetings/Schedule/Edit/${this.event.EventId}`);
  }

  protected leave(): void {
    if (this.event.IsRecurrence && this.previousRoute.isBackEnabled) this.previousRoute.goBack();
    else void this.navigation.navigate('/Core/Event');
  }
}
