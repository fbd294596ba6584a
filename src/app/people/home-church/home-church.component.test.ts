import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { HomeChurchComponent } from './home-church.component';

const globals = { memberAccess: false, ApplicationSettings: {}, reloadApp: vi.fn() };
const rights = { canManageField: () => true };

describe('the home church of a person', () => {
  let server: PlayedServer;
  let block: ComponentFixture<HomeChurchComponent>;
  const announced = vi.fn();
  const canEdit = vi.fn();
  const button = (text: string) => [...document.querySelectorAll('button')].find((one) => one.textContent!.includes(text));
  const draw = async () => {
    TestBed.tick();
    await settle();
    TestBed.tick();
  };

  async function openDialog(hasFamilyMembers: boolean): Promise<void> {
    server = playServer(
      provideTranslateService(),
      { provide: Globals, useValue: globals },
      { provide: MemberSecurityService, useValue: rights },
    );
    TestBed.inject(ModalCommunication).memberHomeChurchChangedAnnounced$.subscribe(announced);
    block = TestBed.createComponent(HomeChurchComponent);
    block.autoDetectChanges();
    const inputs = { churchName: 'St. Mark', canEdit: true, memberId: 7, hasFamilyMembers, lastChangeDate: '2026-01-05' };
    for (const [name, value] of Object.entries(inputs)) block.componentRef.setInput(name, value);
    block.componentInstance.canEditChange.subscribe(canEdit);
    await draw();
    block.nativeElement.querySelector('button[aria-label]').click();
    await draw();
    server.answer('GetMemberAvailableHomeChurches?memberId=7', [{ Key: 3, Value: 'St. Mary' }]);
    await draw();
  }

  async function choose(church: string): Promise<void> {
    document.querySelector<HTMLElement>('.mat-mdc-select-trigger')!.click();
    await draw();
    [...document.querySelectorAll('mat-option')]
      .find((option) => option.textContent!.includes(church))!
      .dispatchEvent(new Event('click'));
    await draw();
  }

  async function send(reason: string): Promise<void> {
    const field = document.querySelector('textarea')!;
    field.value = reason;
    field.dispatchEvent(new Event('input'));
    button('emailPage.change')!.click();
    await draw();
  }

  beforeEach(() => vi.clearAllMocks());

  it.each([
    ['with the family where there is one', false, true, true, 'Core/Member'],
    ['alone without a family', false, false, false, 'Core/Member'],
    ['by the members themselves, who then have to wait', true, true, true, 'Member/Profile'],
  ])('is changed %s', async (_, isMember, hasFamily, IncludeFamilyMembers, controller) => {
    globals.memberAccess = isMember;
    await openDialog(hasFamily);
    await choose('St. Mary');
    await send('   ');
    expect([server.requests('ChangeMemberHomeChurch').length, document.querySelector('mat-error')?.textContent]).toEqual([
      0,
      'validationsMsg.required',
    ]);

    await send(' Moved house ');
    const refused = server.request(`${controller}/ChangeMemberHomeChurch`);
    expect(refused.request.body).toEqual({ NewChurchId: 3, MemberId: 7, Reason: 'Moved house', IncludeFamilyMembers });
    refused.flush({ Type: 'error', Message: '' });
    await draw();
    expect([document.querySelector('textarea')?.value, announced.mock.calls.length]).toEqual([' Moved house ', 0]);

    await vi.waitUntil(() => !document.querySelector('.is-working'));
    button('emailPage.change')!.click();
    server.answer(`${controller}/ChangeMemberHomeChurch`);
    await vi.waitUntil(() => !document.querySelector('textarea'));
    expect([block.componentInstance.churchName, announced.mock.calls.length]).toEqual(['St. Mary', 1]);
    expect(canEdit.mock.calls).toEqual(isMember ? [[false]] : []);
    expect(globals.reloadApp.mock.calls).toEqual(isMember ? [['/profile', null, '3']] : []);
    expect(!!button('manageMemberFields.lastChangedOn')).toBe(!isMember);
  });
});
