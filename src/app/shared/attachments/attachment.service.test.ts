/*
 * Checks that the ending of a file's name decides whether a click opens the preview or saves the
 * file. The connection, the downloads and the dialogs are replaced by fakes that write what
 * happened into one list.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ConnectionSettings } from '@app/core/data/connection-settings';
import { DownloadService } from '@app/core/native/download.service';
import { DialogUtilityService } from '../dialogs/dialog-utility.service';
import { AttachmentService } from './attachment.service';
import { FilePreviewDialogComponent } from './file-preview-dialog.component';

const { Factory } = ConnectionSettings.Instance;
// The settings are a single shared instance, so a fake factory left in it would reach later tests.
// The real one is kept above, before any test runs.
afterEach(() => (ConnectionSettings.Instance.Factory = Factory));

// The capitals of 'photo.PNG' matter: the service lowers the name before it compares endings.
it.each([
  ['photo.PNG', 'previewed'],
  ['letter.pdf', 'saved'],
  ['poster.sketch', 'saved'],
])('%s is %s on a click', async (fileName, expected) => {
  // A call with the wrong file or dialog is noted as 'wrong', so it fails too.
  const outcome: string[] = [];
  const file = { fileName, blob: new Blob(), body: new ArrayBuffer(0) };
  ConnectionSettings.Instance.Factory = { getInstance: () => ({ getFile: () => of(file) }) } as never;
  TestBed.configureTestingModule({
    providers: [
      { provide: DownloadService, useValue: { save: (saved: unknown) => outcome.push(saved === file ? 'saved' : 'wrong') } },
      {
        provide: DialogUtilityService,
        useValue: {
          openDialogInsideZone: (dialog: unknown) => outcome.push(dialog === FilePreviewDialogComponent ? 'previewed' : 'wrong'),
        },
      },
    ],
  });
  TestBed.inject(AttachmentService).getFile({ FileName: fileName });
  // The preview's code is imported on demand, so the outcome comes after `getFile` has returned.
  await vi.waitFor(() => expect(outcome).toEqual([expected]));
});
