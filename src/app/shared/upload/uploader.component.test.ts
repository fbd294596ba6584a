import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { installPhone } from '@app/core/native/testing/phone-bridge';
import { environment } from '@app/core/settings/environment';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { UploaderComponent } from './uploader.component';

describe('UploaderComponent', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<UploaderComponent>;
  let heard: string[];

  const create = (inputs: Record<string, unknown> = {}) => {
    fixture = TestBed.createComponent(UploaderComponent);
    const names = (step: string) => (event: any) => void heard.push(`${step} ${event.response?.Type ?? event.files[0].name}`);
    const options = { success: names('success'), error: names('error'), remove: names('remove') };
    const all = { ActionUrl: 'Core/Member/UploadFile', extentions: ['.pdf', 'jpg'], options, ...inputs };
    Object.entries(all).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    fixture.detectChanges();
  };
  const drop = (...files: File[]) => {
    fixture.nativeElement.querySelector('.zone').dispatchEvent(Object.assign(new Event('drop'), { dataTransfer: { files } }));
    fixture.detectChanges();
  };
  const fileNamed = (name: string, size = 5) => new File(['x'.repeat(size)], name);
  const rows = () => [...fixture.nativeElement.querySelectorAll('.name')].map((row) => (row as HTMLElement).textContent);
  const press = (selector: string) => {
    fixture.nativeElement.querySelector(selector).click();
    fixture.detectChanges();
  };
  /** The content of the file is read before the page hears of the answer. */
  const told = async (...steps: string[]) => {
    await vi.waitFor(() => expect(heard).toEqual(steps));
    fixture.detectChanges();
  };

  beforeEach(() => {
    heard = [];
    server = playServer(provideTranslateService());
  });
  afterEach(() => {
    vi.restoreAllMocks();
    Object.assign(environment, { isNative: false });
  });

  it.each([
    ['report.2026.PDF', 5, undefined],
    ['choir.jpg', 5, undefined],
    ['choir.jpeg', 5, 'invalidFileExtension'],
    ['pdf', 5, 'invalidFileExtension'],
    ['songs.pdf', 11, 'invalidMaxFileSize'],
  ])('takes or refuses %s of %i bytes: %s', (name, size, failure) => {
    create({ maxSize: 10 });
    drop(fileNamed(name, size));
    expect(fixture.componentInstance.failure).toBe(failure);
    expect(server.requests('UploadFile')).toHaveLength(failure ? 0 : 1);
  });

  it('keeps the stored file until another one has taken its place, and removes without asking the service', async () => {
    vi.spyOn(NotificationsUtility.prototype, 'showNotification').mockReturnValue(undefined);
    create({ files: [{ name: 'old.pdf', extension: '.pdf' }], data: { eventId: 7 } });
    const usable: boolean[] = [];
    fixture.componentInstance.fileUploaded.subscribe((isUploaded) => usable.push(isUploaded));
    drop(fileNamed('wrong.exe'));
    expect(rows()).toEqual(['old.pdf', 'wrong.exe']);

    drop(fileNamed('new.pdf'));
    const { request } = server.answer('UploadFile', null, { Type: 'error', Message: 'Not today' });
    expect([(request.body.get('files') as File).name, request.body.get('eventId')]).toEqual(['new.pdf', '7']);
    await told('success error');
    expect(rows()).toEqual(['old.pdf', 'new.pdf']);
    expect(fixture.nativeElement.textContent).toContain('Not today');
    press('li:last-child .icon-button');
    expect(usable).toEqual([false, true]);

    drop(fileNamed('new.pdf'));
    server.answer('UploadFile', 15);
    await told('success error', 'success success');
    expect(rows()).toEqual(['new.pdf']);

    press('.icon-button');
    expect(rows()).toEqual([]);
    await told('success error', 'success success', 'remove new.pdf');
    expect(usable).toEqual([false, true, false, true, false]);
  });

  it('offers another try when no answer came', async () => {
    create({ allowMultiple: true });
    drop(fileNamed('a.pdf'), fileNamed('b.pdf'));
    const [first, second] = server.requests('UploadFile');
    first.error(new ProgressEvent('error'));
    second.flush({ Type: 'success' });
    await told('error a.pdf', 'success success');
    press('.btn-link');
    expect(server.requests('UploadFile')).toHaveLength(1);
  });

  it('sends the photo that was taken or chosen on the phone, and nothing when the person gave up', async () => {
    Object.assign(environment, { isNative: true });
    const getPhoto = vi.fn().mockRejectedValueOnce(new Error('User cancelled photos app'));
    installPhone({ platform: 'android', answers: { Camera: { getPhoto } } });
    const read = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('x'.repeat(20)));
    create({ maxSize: 10 });
    await fixture.componentInstance.clickToUpload();
    getPhoto.mockResolvedValue({ webPath: 'http://localhost/_capacitor_file_//_data/photo.jpg' });
    await fixture.componentInstance.clickToUpload();
    expect(read).toHaveBeenCalledWith('http://localhost/_capacitor_file_/_data/photo.jpg');
    expect((server.request('UploadFile').request.body.get('files') as File).name).toBe('photo.jpg');
  });
});
