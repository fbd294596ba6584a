import { Location, LocationStrategy } from '@angular/common';
import { ChangeDetectionStrategy, Component, provideZoneChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog } from '@angular/material/dialog';
import { provideRouter, Router, RouterOutlet } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { LayerHistory } from '@app/core/layers/layer-history';
import { settle as turns } from '@app/core/testing/data-layer';
import { DialogUtilityService } from './dialog-utility.service';
import { ModalCommunication } from './modal-communication';
import { modalRoute } from './modal-route';
import { ModalTemplateComponent } from './modal-template.component';
import { PnModalService } from './pn-modal.service';

@Component({
  imports: [ModalTemplateComponent],
  template: `<pn-modalTemplate
    ><span title>{{ url }}</span></pn-modalTemplate
  >`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class RecordPage {
  url = '';
  setUrl(url: string): void {
    this.url = url;
  }
  closeDialog(): void {}
  closeDialogWithoutChangeUrl(): void {}
}

@Component({
  imports: [RouterOutlet],
  template: `<router-outlet /><router-outlet name="modal" /><router-outlet name="extraModal" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Root {}

@Component({ template: 'A page', changeDetection: ChangeDetectionStrategy.OnPush })
class Page {}

const dialogRoutes = [
  { path: 'ManageMember/:url', children: [modalRoute(RecordPage)] },
  { path: 'MemberDashboard/:url', children: [modalRoute(RecordPage, { closeOnClickOutSide: true })] },
  { path: 'ManageFund/:id', children: [modalRoute(RecordPage)] },
  { path: 'eventVolunteers/:id', children: [modalRoute(RecordPage)] },
];

const DASHBOARD = '/Core/Member/MemberDashboard/15';
const EDIT = '/Core/Member/Edit/15';

describe('dialogs that are pages', () => {
  let modals: PnModalService;
  let router: Router;
  let location: Location;

  const titles = () => [...document.querySelectorAll('modal-dialog h2')].map((title) => title.textContent?.trim());
  /** Until dialogs and address stand still: the dialog kit and the history both take their time. */
  const settle = async () => {
    for (let calm = 0, before = ''; calm < 3;) {
      await turns(5);
      const now = `${router.url} ${titles().join()} ${TestBed.inject(MatDialog).openDialogs.length}`;
      calm = now === before ? calm + 1 : 0;
      before = now;
    }
  };
  const open = async (...args: Parameters<PnModalService['openModal']>) => {
    modals.openModal(...args);
    await settle();
  };
  const back = async () => {
    location.back();
    await settle();
  };

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        provideZoneChangeDetection(),
        provideTranslateService(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: LocationStrategy, useExisting: LayerHistory },
        provideRouter([
          { path: '', outlet: 'modal', children: dialogRoutes },
          { path: '', outlet: 'extraModal', children: dialogRoutes },
          { path: 'start', component: Page },
          { path: 'people', component: Page },
        ]),
      ],
    });
    modals = TestBed.inject(PnModalService);
    router = TestBed.inject(Router);
    location = TestBed.inject(Location);
    TestBed.createComponent(Root).autoDetectChanges();
    router.initialNavigation();
    await router.navigateByUrl('/start');
    await router.navigateByUrl('/people?filter=a');
  });

  afterEach(async () => {
    TestBed.inject(MatDialog).closeAll();
    await settle();
  });

  it('opens a page address under its dialog route, and a dialog route by its path', async () => {
    await open(EDIT);
    expect(router.url).toBe('/people(modal:ManageMember/%2FCore%2FMember%2FEdit%2F15)?filter=a');
    expect(titles()).toEqual([EDIT]);
    await open('ManageFund/0');
    expect(titles()).toEqual(['0']);
    expect(router.url).toBe('/people(modal:ManageFund/0)?filter=a');
  });

  it('tells records apart whose addresses begin alike, and leaves an open one alone', async () => {
    await open(EDIT);
    await open(EDIT);
    expect(titles()).toEqual([EDIT]);
    await open('/Core/Member/Edit/1');
    expect(titles()).toEqual(['/Core/Member/Edit/1']);
  });

  it('cleans the address when a dialog closes, so that the same record opens again', async () => {
    await open(DASHBOARD);
    await open(EDIT);
    for (const close of ['frame', 'hub'] as const) {
      if (close === 'frame') document.querySelector<HTMLElement>('[aria-label="common.close"]')!.click();
      else TestBed.inject(ModalCommunication).closeModalDialog(true);
      await settle();
      expect([router.url, titles()]).toEqual(['/people?filter=a', []]);
      await open(EDIT);
      expect(titles()).toEqual([EDIT]);
    }
  });

  it('opens a second dialog over the first and closes one at a time', async () => {
    await open(DASHBOARD);
    await open(EDIT, false);
    expect(titles()).toEqual([DASHBOARD, EDIT]);
    await back();
    expect(titles()).toEqual([DASHBOARD]);
    await back();
    expect([router.url, titles()]).toEqual(['/people?filter=a', []]);
  });

  it('gives the focus back to the page when one step closes two dialogs', async () => {
    const opener = document.querySelector('button') ?? document.body.appendChild(document.createElement('button'));
    opener.focus();
    await open(DASHBOARD);
    await open(EDIT, false);
    location.historyGo(-2);
    await settle();
    expect([titles(), document.activeElement]).toEqual([[], opener]);
  });

  it('opens a tower of any height, whose dialogs close one by one', async () => {
    const tower = [DASHBOARD, EDIT, '/Core/Member/Edit/16', 'ManageFund/7', '/Core/Member/Edit/17'];
    const heights = tower.map((_, floor) => tower.slice(0, floor + 1).map((url) => url.replace('ManageFund/', '')));
    for (const [floor, url] of tower.entries()) {
      await open(url, false);
      expect(titles()).toEqual(heights[floor]);
    }
    for (const floor of [3, 2, 1, 0]) {
      if (floor % 2) await back();
      else {
        [...document.querySelectorAll<HTMLElement>('[aria-label="common.close"]')].at(-1)!.click();
        await settle();
      }
      expect(titles()).toEqual(heights[floor]);
    }
    await back();
    expect([router.url, titles()]).toEqual(['/people?filter=a', []]);
  });

  it('clears only its own outlet, and both when another page takes their place', async () => {
    await open(DASHBOARD);
    await open(EDIT, false);
    document.querySelectorAll<HTMLElement>('[aria-label="common.close"]')[1].click();
    await settle();
    expect(titles()).toEqual([DASHBOARD]);
    await open(EDIT, false);
    await open('ManageFund/7');
    expect(titles()).toEqual(['7']);
    expect(router.url).toBe('/people(modal:ManageFund/7)?filter=a');
  });

  it('follows a link that is pressed while a dialog fades out', async () => {
    await open(EDIT);
    document.querySelector<HTMLElement>('[aria-label="common.close"]')!.click();
    void router.navigateByUrl('/start');
    await settle();
    expect([router.url, titles()]).toEqual(['/start', []]);
  });

  it('opens a record again that closed without leaving the address', async () => {
    await open(EDIT);
    TestBed.inject(MatDialog).closeAll();
    await settle();
    expect(router.url).toContain('modal:');
    await open(EDIT);
    expect(titles()).toEqual([EDIT]);
  });

  it('lets a page rewrite its own address and still leaves with one step back', async () => {
    await open('eventVolunteers/12');
    modals.navigateToModalUrl('eventVolunteers/12?sid=3', true);
    await settle();
    expect(titles()).toEqual(['12']);
    await back();
    expect([router.url, titles()]).toEqual(['/people?filter=a', []]);
  });

  it('goes when its page goes', async () => {
    await open(EDIT);
    await router.navigateByUrl('/start');
    await settle();
    expect(titles()).toEqual([]);
  });

  it('stays on the page when there is no such dialog', async () => {
    await open(EDIT);
    await open('/Core/Report/MapHouseHolds');
    expect([router.url, titles()]).toEqual(['/people?filter=a', []]);
  });

  it('keeps a small dialog that opens while a routed one steps back, and closes it with its page', async () => {
    await open(EDIT);
    document.querySelector<HTMLElement>('[aria-label="common.close"]')!.click();
    const small = TestBed.inject(DialogUtilityService).openDialog(Page);
    await settle();
    expect([router.url, small.getState()]).toEqual(['/people?filter=a', 0]);
    await back();
    expect([router.url, TestBed.inject(MatDialog).openDialogs.length]).toEqual(['/start', 0]);
  });
});
