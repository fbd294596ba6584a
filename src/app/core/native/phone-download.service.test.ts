import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { DownloadService } from './download.service';
import { NativeApi } from './native-api';
import { PhoneDownloadService } from './phone-download.service';
import { installPhone, PhoneOptions } from './testing/phone-bridge';

describe('saving files on a phone', () => {
  const save = async (platform: PhoneOptions['platform'], fileName: string, dismisses = false) => {
    const phone = Object.assign(installPhone({ platform }), { dismisses });
    TestBed.configureTestingModule({
      providers: [
        NativeApi,
        { provide: DownloadService, useClass: PhoneDownloadService },
        provideRouter([]),
        provideStore({}),
        provideTranslateService(),
      ],
    });
    const service = TestBed.inject(DownloadService);
    const shown = vi.spyOn(TestBed.inject(NotificationsUtility), 'showMessage').mockReturnValue(undefined);
    await service.save({ fileName, body: new TextEncoder().encode('Hi').buffer });
    return { calls: phone.calls.filter((call) => /^(Filesystem|Share)/.test(call)), shown: shown.mock.calls.length };
  };

  it('keeps a file among the documents, whatever its name says', async () => {
    const { calls, shown } = await save('android', '../../List.pdf');
    expect(calls).toEqual([
      'Filesystem.writeFile {"path":"Verezezo/..-..-List.pdf","directory":"DOCUMENTS","recursive":true,"data":"SGk="}',
    ]);
    expect(shown).toBe(1);
  });

  it('offers an iPhone to share the file, and dates a spreadsheet by the time', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 4, 1, 9, 5, 7) });
    const { calls } = await save('ios', 'Members.xlsx');
    vi.useRealTimers();
    expect(calls.map((call) => call.split(' ')[0])).toEqual([
      'Filesystem.writeFile',
      'Filesystem.getUri',
      'Share.share',
      'Filesystem.deleteFile',
    ]);
    expect(calls[0]).toContain('Verezezo/Members 9.5.7.xlsx');
  });

  it('keeps the file when the share sheet is closed without a choice', async () => {
    const { calls } = await save('ios', 'List.pdf', true);
    expect(calls.at(-1)).toContain('Share.share');
  });
});
