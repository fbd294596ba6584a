import { TestBed } from '@angular/core/testing';
import { PeriodType } from '../enums/enums';
import { settings } from '../settings/settings';
import { playServer } from '../testing/data-layer';
import { pdfOf } from './chart-picture';
import { MapService } from './map.service';
import { UrlFactoryService } from './url-factory.service';

const payment = (isDonation: boolean, period?: PeriodType) =>
  new UrlFactoryService().getPayPalUrl(
    'ch@x.org',
    'https://pay.test',
    25,
    'USD',
    'Bread & wine',
    7,
    'https://n.test',
    'https://r.test?b=1',
    'https://c.test',
    isDonation,
    period,
  );

describe('UrlFactoryService', () => {
  it.each([
    ['a one-time donation', true, PeriodType.Once, ['cmd=_donations', '&amount=25', '&bn=PP-DonationsBF'], ['&src=', '&a3=']],
    [
      'a monthly donation',
      true,
      PeriodType.Month,
      ['cmd=_xclick-subscriptions', '&a3=25', '&src=1&srt=0&p3=1&t3=M&'],
      ['&bn=', '&amount='],
    ],
    ['a donation every two weeks', true, PeriodType.Every2Weeks, ['&p3=2&t3=W&'], ['&bn=']],
    ['a payment', false, undefined, ['cmd=_xclick&', '&amount=25', 'item_name=Bread%20%26%20wine&'], ['&bn=', '&src=']],
  ])('asks the payment page for %s', (_, isDonation, period, holds, lacks) => {
    const url = payment(isDonation, period);
    for (const part of holds) expect(url).toContain(part);
    for (const part of lacks) expect(url).not.toContain(part);
    expect(url).toContain('&notify_url=https://n.test/7&return=https://r.test?b=1&cancel_return=https://c.test');
  });

  it('names an occurrence, a day and flags only when there are any', () => {
    const urls = new UrlFactoryService();
    expect(urls.getEventParticipantsUrl(5, 2, true, false, true)).toBe(
      'EventParticipants/5?attendeeType=2&isBooking=true&perSchedules=false&isAllowPayment=true',
    );
    expect(urls.getEventParticipantsUrl(5, 2, true, false, true, 9, '2026-05-01')).toMatch(/&sId=9&day=2026-05-01$/);
    expect(urls.getCheckInFormPageUrl(1, 2, 3, false, false, false, false)).toBe('forms/1?mid=3&sid=2');
    expect(urls.getCheckInFormPageUrl(1, 2, 3, true, true, true, true)).toMatch(
      /&mPeople=true&nonParticipants=true&participants=true&isBookingForm=true$/,
    );
  });
});

describe('MapService', () => {
  const geocoder = settings.maps.geocoder;
  afterEach(() => (settings.maps.geocoder = geocoder));

  it('writes an address of the parts that there are', () => {
    playServer();
    expect(TestBed.inject(MapService).getFormattedAddress('12 High St', '', null, 'Leeds', undefined, '')).toBe(
      '12 High St, Leeds, ',
    );
  });

  it.each([
    ['no field in use', [false, false, false, '', 0, ''], false],
    ['a street alone', [false, false, true, '12 High St', 0, ''], true],
    ['a street field left empty', [true, true, true, '', 3, 'West'], false],
    ['a city and a blank area', [true, true, false, '', 3, ' '], false],
    ['a city and an area', [true, true, false, '', 3, 'West'], true],
  ])('offers the map for %s: %j %s', (_, fields, expected) => {
    playServer();
    expect(TestBed.inject(MapService).canUseAddressMap(...(fields as Parameters<MapService['canUseAddressMap']>))).toBe(expected);
  });

  it('looks an address up once, and again only after a failure', () => {
    settings.maps.geocoder = 'https://maps.test/search?q=';
    const server = playServer();
    const answers: unknown[] = [];
    const ask = () =>
      TestBed.inject(MapService)
        .getGeocoderAddress('Rue & 1')
        .subscribe(({ geo, isFromCache }) => answers.push([geo?.place_id, isFromCache]));
    ask();
    server.request('q=Rue%20%26%201').flush([]);
    ask();
    server.request('q=Rue%20%26%201').flush([{ place_id: 8, display_name: 'Rue', lat: '1.5', lon: '2' }]);
    ask();
    expect(answers).toEqual([
      [undefined, false],
      ['8', false],
      ['8', true],
    ]);
  });
});

it('writes a PDF whose table of contents leads to its objects', async () => {
  const photo = new Blob([new Uint8Array([255, 216, 0, 10, 13, 255, 217])]);
  const picture = { width: 400, height: 200, toBlob: (done: (blob: Blob) => void) => done(photo) } as HTMLCanvasElement;
  const text = new TextDecoder('latin1').decode(await (await pdfOf([picture, picture])).arrayBuffer());
  const starts = [...text.matchAll(/^(\d{10}) 00000 n/gm)].map(([, start]) => text.slice(Number(start), Number(start) + 7));
  expect(starts).toEqual(['1 0 obj', '2 0 obj', '3 0 obj', '4 0 obj', '5 0 obj', '6 0 obj', '7 0 obj', '8 0 obj']);
  expect(text.slice(Number(/startxref\n(\d+)/.exec(text)![1])).startsWith('xref')).toBe(true);
});
