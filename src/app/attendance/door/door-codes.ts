import { DestroyRef, inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { Regex } from '@app/core/constants/regex';
import { Layers } from '@app/core/layers/layers';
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

/** In milliseconds. Without this pause, a code held before the camera would be sent again and again while the line is down. */
const READ_AGAIN_AFTER = 2000;

/** In milliseconds. After such a pause, what was typed before doesn't belong to the code. */
const BETWEEN_CODES = 1000;

/** What a reader's "b" becomes in the search box while the keyboard is set to Arabic or Russian. */
const OTHER_B = /^(لا|ﻻ|и)(?=\d+$)/;

/** Handles codes from the camera and from readers, and numbers that are typed into the search box and end with Enter. */
@Injectable()
export class DoorCodes {
  /** Emits when the list shows the result of a new search text. */
  readonly searched = new Subject<void>();
  private readonly notifications = inject(NotificationsUtility);
  private readonly manager = inject(ListMembersManager);
  private readonly scanner = inject(CodeScanner);
  private readonly tenant = inject(TenantService);
  private readonly translate = inject(TranslateService);
  private readonly screen = inject(DestroyRef);
  private readonly model = this.manager.model;
  private readonly layers = inject(Layers);
  /** What was just typed outside of fields. */
  private heard = { text: '', at: 0 };

  /** The search text as a code is written. */
  private get typed(): string {
    return spelling.sentenceCorrector(this.model.searchByName.trim()).replace(OTHER_B, 'b');
  }

  search(text: string): void {
    this.model.searchByName = text;
    this.manager.searchInMembers();
    this.searched.next();
  }

  /** Runs on Enter in the search box. A code reader ends each code with that key. */
  enter(): void {
    const text = this.typed;
    if (/^b\d+$/.test(text)) return this.showBooking(text);
    if (!text || isNaN(Number(text))) return;
    const { list, isScanReaderOn } = this.model;
    // People also type the ID of their registration. In reader mode, a number is a member's code.
    const isBooking = !isScanReaderOn && list.hasBooking(`b${text}`) && !list.find({ MemberId: Number(text) });
    if (isBooking) return this.showBooking(`b${text}`);
    this.search('');
    this.checkIn(list.findByNumber(text));
  }

  /**
   * A reader's card counts wherever the last press has left the focus. The search box can't have it after each tap, since a tablet
   * would open its keyboard over the list; and on a button, the reader's Enter would press that.
   */
  hear(press: KeyboardEvent): void {
    const { target, timeStamp: at } = press;
    // Without its first letter, a booking's number would be taken for a member's.
    const key = press.code === 'KeyB' ? 'b' : press.key;
    // On some keyboards, a reader holds one of them for each digit.
    if (key === 'Shift' || key === 'Alt') return;
    const isElsewhere = !!this.layers.top || (target as Element).matches('input, textarea');
    const text = at - this.heard.at > BETWEEN_CODES ? '' : this.heard.text;
    this.heard = { text: isElsewhere || key.length > 1 ? '' : text + key, at };
    if (isElsewhere || key !== 'Enter' || !/^b?\p{N}+$/u.test(text)) return;
    press.preventDefault();
    this.search(text);
    this.enter();
  }

  /** Asks about a list of another day before the camera opens: the camera's picture would cover a later question. */
  openCamera(): void {
    this.manager.onItsDay(() => void this.readQRCode());
  }

  /** Reads codes one after the other, until a form or the people of a booking must be shown. */
  private async readQRCode(held?: HeldCode): Promise<void> {
    const code = await this.scanner.scan(held);
    // The camera may have been open overnight.
    if (code && !this.screen.destroyed) this.manager.onItsDay(() => this.take(code));
  }

  private take(code: string): void {
    if (Regex.bookingRegex.test(code)) return this.showBooking(code);
    if (this.tenant.acceptsBareBookingIdInQr && this.model.list.hasBooking(`b${code}`)) return this.showBooking(`b${code}`);
    const MemberId = parseInt(code, 10);
    const next: HeldCode = { justRead: code };
    const readAgain = () => setTimeout(() => (next.justRead = undefined), READ_AGAIN_AFTER);
    this.checkIn(MemberId > 0 ? this.model.list.find({ MemberId }) : undefined, readAgain);
    if (!this.model.quickAttendancVm?.CheckInFormId) void this.readQRCode(next);
  }

  /** Loads the list again when a booking isn't on it, since people also book while they stand in the queue. */
  private showBooking(code: string): void {
    const { model, manager } = this;
    const show = () => {
      if (!model.list.hasBooking(code)) {
        if (this.typed === code) this.search('');
        return this.turnAway('common.noDataMessage');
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
    // The person's check-in is on its way, and its answer will be shown.
    if (row && this.manager.presence.isBusy(row)) return;
    if (!row) this.turnAway('common.noDataMessage');
    else if (row.IsAttended) this.turnAway('quickAttendancePage.alreadyAttended', row);
    else {
      const tellIt = () => this.tell('quickAttendancePage.attendedSuccessfully', 'success', row);
      this.manager.checkIn([{ row, isOn: true }], tellIt, lost);
    }
  }

  /** The card may be right, and the list last Sunday's. */
  private turnAway(key: string, row?: AttendeeRow): void {
    const tell = () => this.tell(key, 'attention', row);
    // A list that is still loading, or is gone, has no day.
    if (this.model.quickAttendancVm?.ScheduleStartTimeString) this.manager.onItsDay(tell);
    else tell();
  }

  private tell(key: string, type: 'success' | 'attention', row?: AttendeeRow): void {
    const text = this.translate.instant(key, { name: row?.FullName });
    if (environment.isNative) void Toast.show({ text, duration: 'long' });
    else this.notifications.showMessage(text, type);
  }
}
