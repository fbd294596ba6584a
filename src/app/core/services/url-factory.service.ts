import { Injectable } from '@angular/core';
import { Actions } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import { PeriodType } from '../enums/enums';

/** How the payment page counts a recurring payment: so many days, weeks, months or years. */
const PERIODS: Readonly<Record<PeriodType, { count: number; unit: string }>> = {
  [PeriodType.Once]: { count: 0, unit: '' },
  [PeriodType.Week]: { count: 1, unit: 'W' },
  [PeriodType.Every2Weeks]: { count: 2, unit: 'W' },
  [PeriodType.Month]: { count: 1, unit: 'M' },
  [PeriodType.Year]: { count: 1, unit: 'Y' },
};

const DONATION_BUTTON = 'PP-DonationsBF:btn_donateCC_LG.gif:NonHosted';

/** Builds the addresses that several features share. */
@Injectable({ providedIn: 'root' })
export class UrlFactoryService {
  /** The payment provider's page for one payment or a subscription. Callers give the addresses as they stand in a query. */
  getPayPalUrl(
    business: string,
    domain: string,
    amount: number | string,
    currency: string,
    itemName: string,
    notifyId: number | string,
    notifyUrl: string,
    returnUrl: string,
    cancelUrl: string,
    isDonation: boolean,
    periodType = PeriodType.Once,
  ): string {
    const isOnce = periodType === PeriodType.Once;
    const query = [
      `cmd=${this.getPayPalCommand(isDonation, periodType)}`,
      // A "+" in a query is read as a blank.
      `business=${business.replaceAll('+', '%2B')}`,
      `item_name=${encodeURIComponent(itemName)}`,
      `${isOnce ? 'amount' : 'a3'}=${amount}`,
      `no_note=0&currency_code=${currency}`,
      ...(isDonation && isOnce ? [`bn=${DONATION_BUTTON}`] : []),
    ].join('&');
    const returns = `&notify_url=${notifyUrl}/${notifyId}&return=${returnUrl}&cancel_return=${cancelUrl}`;
    return `${domain}/cgi-bin/webscr?${query}${this.getPayPalRecurrentUrl(periodType)}${returns}`;
  }

  getPayPalCommand(isDonation: boolean, periodType: PeriodType): string {
    if (!isDonation) return '_xclick';
    return periodType === PeriodType.Once ? '_donations' : '_xclick-subscriptions';
  }

  getPayPalRecurrentUrl(periodType: PeriodType): string {
    if (periodType === PeriodType.Once) return '';
    return `&src=1&srt=0&p3=${PERIODS[periodType].count}&t3=${this.getPayPalPeriodTypeValue(periodType)}`;
  }

  getPayPalPeriodTypeValue(periodType: PeriodType): string {
    return PERIODS[periodType].unit;
  }

  /** The dialog with an event's participants, or with those of one occurrence. */
  getEventParticipantsUrl(
    eventId: number | string,
    attendeeType: number,
    isBooking: boolean,
    perSchedules: boolean,
    isAllowPayment: boolean,
    scheduleId = 0,
    day = '',
  ): string {
    const query = [
      `attendeeType=${attendeeType}`,
      `isBooking=${isBooking}`,
      `${QueryStrings.perSchedules}=${perSchedules}`,
      `${QueryStrings.isAllowPayment}=${isAllowPayment}`,
      ...(scheduleId > 0 ? [`sId=${scheduleId}`] : []),
      ...(day ? [`${QueryStrings.scheduleDay}=${encodeURIComponent(day)}`] : []),
    ];
    return `EventParticipants/${eventId}?${query.join('&')}`;
  }

  /** Callers add further keys behind it. */
  getCheckInFormPageUrl(
    formId: number | string,
    scheduleId: number | string,
    memberId: number | string,
    multiple: boolean,
    nonParticipants: boolean,
    bookingForm: boolean,
    participants: boolean,
  ): string {
    const flags = [
      [QueryStrings.multiplePeopleCheckIn, multiple],
      [QueryStrings.isNonParticipantsAttendance, nonParticipants],
      [QueryStrings.isParticipantsAttendance, participants],
      [QueryStrings.isBookingForm, bookingForm],
    ] as const;
    const people = `${QueryStrings.memberId}=${memberId}&${QueryStrings.scheduleId}=${scheduleId}`;
    return `${Actions.Forms.pageUrl}/${formId}?${people}${flags.map(([key, isSet]) => (isSet ? `&${key}=true` : '')).join('')}`;
  }
}
