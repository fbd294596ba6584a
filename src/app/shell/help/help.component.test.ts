import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { playServer } from '@app/core/testing/data-layer';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { HelpComponent, HelpGlobals } from './help.component';

it('shows the last explanation that was asked for, and none when there is none', () => {
  const openConfirmMsg = vi.fn();
  const server = playServer(provideTranslateService(), { provide: DialogService, useValue: { openConfirmMsg } });
  const help = TestBed.createComponent(HelpComponent).componentInstance;
  const page = window as unknown as HelpGlobals;

  page.loadHelpModalByCode('Core.Group', 'ar');
  const item = { Title: 'Groups', Description: '' };
  expect(server.answer('GetHelpItem', item).request.urlWithParams).toContain('code=Core.Group&lang=ar');
  expect(help.model).toEqual({ helpItemVm: item });

  page.loadHelpModalByKey('services.privateSeviceHelpDialog');
  expect(help.model).toEqual({ helpItemDescriptionKey: 'services.privateSeviceHelpDialog' });

  page.loadHelpModalByCode('Unknown');
  server.answer('GetHelpItem', null, { Type: 'error' });
  expect(openConfirmMsg).toHaveBeenCalledTimes(2);
});
