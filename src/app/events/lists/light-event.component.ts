import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
  ViewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { timer } from 'rxjs';
import { QrScanSelfCheckinComponent } from '@app/attendance/screens';
import { QueryStrings } from '@app/core/constants/addresses';
import { ScreenWidth } from '@app/core/constants/limits';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { BookingDirective } from '@app/shared/event-card/booking.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventDateTimeComponent } from '../lines/event-date-time.component';
import { EventNameComponent } from '../lines/event-name.component';
import { OccurrenceCardVm } from '../occurrence-card-vm';
import { OccurrenceLinks } from './occurrence-links';

type Row = OccurrenceCardVm & { isRegisterButtonDisabled: boolean };

const REPORT_HEIGHT_AFTER_MS = 150;
/** What the page around the list needs in a frame, in pixels. */
const ROOM_AROUND = 300;

/** Coming occurrences as members and visitors book from them, also inside another site's frame. */
@Component({
  selector: 'pn-light-event',
  imports: [
    QrScanSelfCheckinComponent,
    BookingDirective,
    EventDateTimeComponent,
    EventNameComponent,
    IconComponent,
    NoDataResultComponent,
    TranslatePipe,
  ],
  templateUrl: './light-event.component.html',
  styleUrl: './light-event.component.scss',
  host: { '(window:resize)': 'fit()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LightEventComponent {
  /** Above 0, Register opens the page for this person. */
  @Input() memberId?: number | null;
  /** A host inside a dialog closes it now. */
  @Output() readonly navigating = new EventEmitter<void>();

  protected rows: Row[] = [];
  protected maxHeight = '100%';
  protected readonly globals = inject(Globals);
  protected readonly tenant = inject(TenantService);
  @ViewChild('box', { static: true }) private readonly box!: ElementRef<HTMLElement>;
  private readonly links = inject(OccurrenceLinks);
  private readonly navigation = inject(PnNavigation);
  private readonly window = inject(WINDOW);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.requests.listen(timer(REPORT_HEIGHT_AFTER_MS), () => {
      this.fit();
      this.window.top?.postMessage({ height: this.box.nativeElement.scrollHeight + ROOM_AROUND }, '*');
    });
  }

  @Input() set instances(instances: readonly OccurrenceCardVm[] | null | undefined) {
    this.rows = (instances ?? []).map((one) => ({ ...one, isRegisterButtonDisabled: false }));
  }

  /** On a wide screen the list scrolls inside the window, unless it begins too far down to have room there. */
  protected fit(): void {
    const { innerWidth, innerHeight } = this.window;
    const room = innerHeight - this.box.nativeElement.getBoundingClientRect().top - 30;
    this.maxHeight = innerWidth >= ScreenWidth.tabletView && room > ROOM_AROUND ? `${room}px` : '100%';
  }

  protected open(row: Row, forMember: boolean): void {
    const isEmbed = new URLSearchParams(this.window.location.search).get('isEmbed') === 'true';
    // Safari opens it only during the press, not once the answer is there.
    const tab = isEmbed ? this.window.open('', '_blank') : null;
    const query = forMember && Number(this.memberId) > 0 ? `?${QueryStrings.memberId}=${this.memberId}` : '';
    const goOn = (page: string | null) => {
      row.isRegisterButtonDisabled = false;
      if (page) this.show(page + query, tab);
      else tab?.close();
    };
    row.isRegisterButtonDisabled = true;
    this.requests.ask(this.links.pageOf(row), goOn, () => goOn(null));
  }

  private show(path: string, tab: Window | null): void {
    if (tab) {
      tab.location.href = this.navigation.getUrlWithServiceId(path);
      return;
    }
    void this.navigation.navigate(path);
    this.navigating.emit();
  }
}
