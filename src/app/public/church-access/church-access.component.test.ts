import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { updateAccountSettings } from '@app/core/state/account-state';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { provideTexts } from '@app/core/translate/translation.module';
import { ChurchAccessComponent } from './church-access.component';
import { churchSite } from './church-site';

it.each([
  ['https://app.verezezo.app', 'https://grace.verezezo.app'],
  ['https://myapp.example', 'https://grace.myapp.example'],
  ['http://localhost:4300', 'http://grace.localhost:4300'],
  ['http://127.0.0.1:4300', 'http://grace.localhost:4300'],
])('from %s the church "Grace" is found at %s', (page, site) => {
  expect(churchSite('Grace', new URL(page))).toBe(site);
});

it('shows the churches of the latest search, and opens one of a diocese that its list lacks', () => {
  const navigateByUrl = vi.fn();
  const dispatch = vi.fn();
  const server = playServer(
    provideTexts(),
    { provide: PnNavigation, useValue: { navigateByUrl } },
    { provide: Store, useValue: { dispatch } },
  );
  TestBed.inject(Globals).ApplicationSettings = applicationSettings({ IsStandaloneEnabled: true, IsDiocese: true });
  const page = TestBed.createComponent(ChurchAccessComponent);
  page.detectChanges();
  const { model } = page.componentInstance;
  const search = (text: string) => {
    model.churchAccessForm.getControl('churchId').setValue(text);
    page.componentInstance.onSubmit();
  };
  search('mary');
  expect(server.requests('searchText=').map((request) => request.cancelled)).toEqual([true, false]);
  search('St. Mark & more');
  server.answer('searchText=St.%20Mark%20%26%20more', { IsTenant: false });
  expect(model).toMatchObject({ churches: [], isSearching: false });

  model.churches = null;
  search('refused');
  server.answer('searchText=refused', null, { Type: 'error' });
  expect(model).toMatchObject({ churches: [], isSearching: false });

  search('stmark');
  server.answer('searchText=stmark', { IsTenant: true, TenantWebUrl: 'https://stmark.example' });
  expect(dispatch).toHaveBeenLastCalledWith(updateAccountSettings(null, null));
  expect(navigateByUrl).toHaveBeenCalledWith('/stmark/guest');
});
