import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { environment } from '@app/core/settings/environment';
import { type PlayedServer, playServer } from '@app/core/testing/data-layer';
import { FreeHeightService } from '@app/shared/layout/free-height.service';
import type { Group } from '../records/group';
import { GroupComponent } from './group.component';

const choir = {
  Id: 4,
  Name: 'Choir',
  MembersCount: 5,
  Leaders: [
    { Key: 0, Value: 'Guest' },
    { Key: 7, Value: 'Mina' },
  ],
} as Group;

describe('the groups page', () => {
  let server: PlayedServer;
  beforeEach(
    () => (server = playServer(provideTranslateService(), { provide: FreeHeightService, useValue: { watch: () => () => {} } })),
  );
  afterEach(() => Object.assign(environment, { isNative: false }));

  it.each([
    ['nobody', {}, false, 5, []],
    ['who may text', { sms: true }, false, 5, ['sms']],
    ['who may text, to an empty group', { sms: true }, false, 0, []],
    ['on a phone, who may read people', { read: true }, true, 5, ['sms']],
    ['on a phone, who may not', {}, true, 5, []],
    ['who may do all', { sms: true, email: true, notification: true }, false, 5, ['sms', 'email', 'notification']],
  ])('offers the menu of a group only where there is something in it: %s', (_, rights, isNative, MembersCount, channels) => {
    Object.assign(TestBed.inject(PermissionService).holders.members, rights);
    Object.assign(environment, { isNative });
    const page = TestBed.createComponent(GroupComponent).componentInstance;
    const group = { ...choir, MembersCount };
    expect(page.channelsTo(group).map(({ name }) => name)).toEqual(channels);
    expect(page.hasMenu(group)).toBe(channels.length > 0);
  });

  it.each([
    [true, '', ['Name', 'Privacy', 'Leaders', 'MembersCount', 'Description', 'Actions']],
    [false, 'Adel', ['Name', 'Leaders', 'ResponsibleName', 'MembersCount', 'Description', 'Actions']],
  ])(
    'has a column for the visibility (%s) and for an older leader (%s) only where they are used',
    (ShowPrivacy, ResponsibleName, columns) => {
      Object.assign(TestBed.inject(PermissionService).holders.members, { read: true });
      const fixture = TestBed.createComponent(GroupComponent);
      fixture.detectChanges();
      server.answer('Core/Group/List', {
        ShowPrivacy,
        DataSource: { Data: [{ ...choir, ResponsibleName }], Total: 1, ServerPaging: true },
      });
      fixture.detectChanges();
      fixture.detectChanges();
      const page: HTMLElement = fixture.nativeElement;
      expect([...page.querySelectorAll('tbody td')].map((cell) => /cdk-column-(\w+)/.exec(cell.className)?.[1])).toEqual(columns);
      const leaders = page.querySelector('.cdk-column-Leaders:is(td)')!;
      expect([leaders.textContent!.trim(), leaders.querySelectorAll('button').length]).toEqual(['Guest, Mina', 1]);
    },
  );
});
