import { DestroyRef, inject, Injectable } from '@angular/core';
import { BaseObject } from '@app/core/base/base-object';
import { Regex } from '@app/core/constants/regex';
import { Toast } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';
import { TenantService } from '@app/core/tenant/tenant.service';
import { TranslateService } from '@app/core/translate/translate.service';
import type { AttendeeRow } from '@app/events';
import { CodeScanner } from '../live/code-scanner';
import { ListMembersManager } from './list-members.manager';

/** What a code from the camera, or a number with Enter in the search box, does to the list. */
@Injectable()
export class DoorCodes extends BaseObject {
  private readonly manager = inject(ListMembersManager);
  private readonly scanner = inject(CodeScanner);
  private readonly tenant = inject(TenantService);
  private readonly translate = inject(TranslateService);
  private readonly screen = inject(DestroyRef);
  private readonly model = this.manager.model;

  constructor() {
    super('DoorCodes');
  }

  search(text: string): void {
    this.model.searchByName = text;
    this.manager.searchInMembers();
  }

  enterNumber(): void {
    const text = this.model.searchByName.trim();
    if (!text || isNaN(Number(text))) return;
    this.search('');
    this.checkIn(this.model.list.findByNumber(text));
  }

  /** The camera opens again for the next person, unless a form or a booking's people are to be seen. */
  async readQRCode(): Promise<void> {
    const code = await this.scanner.scan();
    if (!code || this.screen.destroyed) return;
    const bookingCode = this.tenant.acceptsBareBookingIdInQr && /^\d+$/.test(code) ? `b${code}` : code;
    const isBooked = this.model.list.rows.some(({ BookingId }) => BookingId && `b${BookingId}` === bookingCode);
    if (isBooked) return this.search(bookingCode);
    if (Regex.bookingRegex.test(code)) return this.checkIn(undefined);
    const MemberId = parseInt(code, 10);
    this.checkIn(MemberId > 0 ? this.model.list.find({ MemberId }) : undefined);
    if (!this.model.quickAttendancVm?.CheckInFormId) await this.readQRCode();
  }

  private checkIn(row: AttendeeRow | undefined): void {
    if (!row) this.tell('common.noDataMessage', 'attention');
    else if (row.IsAttended) this.tell('quickAttendancePage.alreadyAttended', 'attention', row);
    else this.manager.checkIn([{ row, isOn: true }], () => this.tell('quickAttendancePage.attendedSuccessfully', 'success', row));
  }

  private tell(key: string, type: 'success' | 'attention', row?: AttendeeRow): void {
    const text = `${row?.FullName ?? ''} ${this.translate.instant(key)}`.trim();
    if (environment.isNative) void Toast.show({ text, duration: 'long' });
    else this.notifications.showMessage(text, type);
  }
}
