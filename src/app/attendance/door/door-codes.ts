import { DestroyRef, inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { Regex } from '@app/core/constants/regex';
import { Toast } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';
import { TenantService } from '@app/core/tenant/tenant.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { SpellingUtility } from '@app/core/utilities/spelling.utility';
import type { AttendeeRow } from '@app/events';
import { CodeScanner, type HeldCode } from '@app/shared/qr-scanner/code-scanner';
import { CheckInTab } from './attendee-list';
import { ListMembersManager } from './list-members.manager';

const spelling = new SpellingUtility();

/** While the line is down, the camera would open and close without a pause otherwise, in milliseconds. */
const READ_AGAIN_AFTER = 2000;

/** What a code from the camera, or a number with Enter in the search box, does to the list. */
@Injectable()
export class DoorCodes {
  /** The list shows the result of another search text. */
  readonly searched = new Subject<void>();
  private readonly notifications = inject(NotificationsUtility);
  private readonly manager = inject(ListMembersManager);
  private readonly scanner = inject(CodeScanner);
  private readonly tenant = inject(TenantService);
  private readonly translate = inject(TranslateService);
  private readonly screen = inject(DestroyRef);
  private readonly model = this.manager.model;

  search(text: string): void {
    this.model.searchByName = text;
    this.manager.searchInMembers();
    this.searched.next();
  }

  /** A reader ends each code with Enter. */
  enter(): void {
    const text = spelling.sentenceCorrector(this.model.searchByName.trim());
    if (/^b\d+$/.test(text)) return this.showBooking(text);
    if (!text || isNaN(Number(text))) return;
    this.search('');
    this.checkIn(this.model.list.findByNumber(text));
  }

  /** A question would lie under the camera's picture, which is open again before it is answered. */
  openCamera(): void {
    this.manager.onItsDay(() => void this.readQRCode());
  }

  /** The camera opens again for the next person, unless a form or a booking's people are to be seen. */
  private async readQRCode(held?: HeldCode): Promise<void> {
    const code = await this.scanner.scan(held);
    if (!code || this.screen.destroyed) return;
    if (Regex.bookingRegex.test(code)) return this.showBooking(code);
    if (this.tenant.acceptsBareBookingIdInQr && this.model.list.hasBooking(`b${code}`)) return this.showBooking(`b${code}`);
    const MemberId = parseInt(code, 10);
    const next: HeldCode = { justRead: code };
    const readAgain = () => setTimeout(() => (next.justRead = undefined), READ_AGAIN_AFTER);
    this.checkIn(MemberId > 0 ? this.model.list.find({ MemberId }) : undefined, readAgain);
    if (!this.model.quickAttendancVm?.CheckInFormId) await this.readQRCode(next);
  }

  /** People also book while they stand in the queue, so an unknown code has the list read anew first. */
  private showBooking(code: string): void {
    const { model, manager } = this;
    const show = () => {
      if (!model.list.hasBooking(code)) {
        if (model.searchByName.trim().toLowerCase() === code) this.search('');
        return this.tell('common.noDataMessage', 'attention');
      }
      this.search(code);
      if (model.displayedMembers.length) return;
      model.selectedTab = CheckInTab.all;
      manager.searchInMembers();
    };
    if (model.list.hasBooking(code)) show();
    else manager.getQuickAttendanceMembers(show);
  }

  private checkIn(row: AttendeeRow | undefined, lost?: () => void): void {
    // Its answer is still to come, and will be told.
    if (row && this.manager.isBusy(row)) return;
    if (!row) this.tell('common.noDataMessage', 'attention');
    else if (row.IsAttended) this.tell('quickAttendancePage.alreadyAttended', 'attention', row);
    else {
      const tellIt = () => this.tell('quickAttendancePage.attendedSuccessfully', 'success', row);
      this.manager.checkIn([{ row, isOn: true }], tellIt, lost);
    }
  }

  private tell(key: string, type: 'success' | 'attention', row?: AttendeeRow): void {
    const text = this.translate.instant(key, { name: row?.FullName });
    if (environment.isNative) void Toast.show({ text, duration: 'long' });
    else this.notifications.showMessage(text, type);
  }
}
