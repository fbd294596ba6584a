import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { MobileActionService } from '@app/shared/mobile-action/mobile-action.service';
import { QuickSearchComponent } from './quick-search.component';

const PHONE = 390;
const DESKTOP = 1400;

describe('QuickSearchComponent', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<QuickSearchComponent>;

  const open = (screenWidth: number, SecurityRoleSlug = 'admin') => {
    const screen = Object.assign(Object.create(window), { screen: { width: screenWidth } });
    server = playServer(provideTranslateService(), { provide: WINDOW, useValue: screen });
    TestBed.inject(Globals).currentUserSettingsVm = userSettings({ SecurityRoleSlug });
    fixture = TestBed.createComponent(QuickSearchComponent);
  };
  const type = (text: string, pause = 300) => {
    fixture.componentInstance.quickSearch(text);
    vi.advanceTimersByTime(pause);
  };
  const searched = () => server.requests('QuickSearch');
  const pageSearch = (text = '') => ({
    placeholder: 'Search groups',
    isSupportQR: false,
    text,
    mobileSearchValueChange: { emit: vi.fn() },
    fireKeyUp: vi.fn(),
  });
  const register = async (box: ReturnType<typeof pageSearch>) => {
    TestBed.inject(MobileActionService).addInputMobileSearch(box);
    await Promise.resolve();
  };

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('searches for the last text after a pause, gives up the one before and goes on after a failure', () => {
    open(DESKTOP);
    type('an', 100);
    type(' Anna ');
    const [first, ...others] = searched();
    expect([first.request.urlWithParams.endsWith('input=anna'), others.length]).toEqual([true, 0]);
    type('annab');
    expect(first.cancelled).toBe(true);
    for (let attempt = 0; attempt < 2; attempt++) {
      searched()[0].flush(null, { status: 400, statusText: 'Bad Request' });
      vi.advanceTimersByTime(1000);
    }
    expect(fixture.componentInstance.model.showLoadingIcon).toBe(false);
    type('anne');
    searched()[0].flush({ Type: 'success', ResultData: [{ Title: 'Anne' }] });
    expect(fixture.componentInstance.model.autocompleteList).toEqual([{ Title: 'Anne' }]);
    type('');
    expect([searched().length, fixture.componentInstance.model.autocompleteList.length]).toEqual([0, 0]);
  });

  it('says that there is nobody only after the answer', () => {
    open(DESKTOP);
    const { model } = fixture.componentInstance;
    type('');
    type('anna');
    expect(model.isQuickSearhListloaded).toBe(false);
    server.answer('QuickSearch', []);
    expect(model.isQuickSearhListloaded).toBe(true);
  });

  it("drives the page's own search box on phones", async () => {
    open(PHONE);
    const box = pageSearch();
    await register(box);
    type('Choir');
    expect(box.mobileSearchValueChange.emit).toHaveBeenCalledWith('choir');
    expect(box.fireKeyUp).toHaveBeenCalled();
    expect(searched()).toEqual([]);
  });

  it('shows by what a page comes back filtered, and leaves it so', async () => {
    open(PHONE);
    const [left, opened] = [pageSearch(), pageSearch('psalm')];
    await register(left);
    type('choir', 100);
    TestBed.inject(MobileActionService).removeInputMobileSearch(left);
    await register(opened);
    vi.advanceTimersByTime(1000);
    expect(fixture.componentInstance.searchText).toBe('psalm');
    expect([left, opened].flatMap((box) => box.mobileSearchValueChange.emit.mock.calls)).toEqual([]);
  });

  it.each([
    ['staff on a computer', DESKTOP, 'admin', false, true],
    ['staff on a phone without a page search', PHONE, 'admin', false, false],
    ['a member on a phone with a page search', PHONE, 'member', true, true],
    ['a member on a computer', DESKTOP, 'member', true, false],
  ])('%s: shown or not', async (_, width, role, hasPageSearch, isShown) => {
    open(width, role);
    if (hasPageSearch) await register(pageSearch());
    expect(fixture.componentInstance.isShown).toBe(isShown);
  });
});
