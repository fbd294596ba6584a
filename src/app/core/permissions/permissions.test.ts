import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouterState } from '@angular/router';
import { Globals } from '../state/globals';
import type { MemberFieldConfiguration, ProfileFieldsPermissions } from '../state/member-fields';
import { granted, userSettings } from '../testing/records';
import { MemberSecurityService } from './member-security.service';
import { PermissionDirective } from './permission.directive';

@Component({
  imports: [PermissionDirective],
  template: `<ng-template permission #permission="permission" />
    @if (permission.groups.addMembers) {
      add
    }
    @if (permission.followUp.canReadWithAnyLevel) {
      read
    }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class ScreenComponent {}

function field(ColumnKeyString: string, rights: Partial<MemberFieldConfiguration>, id = 0): MemberFieldConfiguration {
  return { ColumnKeyString, FieldConfigurationDto: { ChurchServiceMemberFieldId: id }, ...rights } as MemberFieldConfiguration;
}

describe('permissions', () => {
  let globals: Globals;
  let security: MemberSecurityService;
  const open = (url: string) =>
    vi.spyOn(TestBed.inject(Router), 'routerState', 'get').mockReturnValue({ snapshot: { url } } as RouterState);

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    globals = TestBed.inject(Globals);
    security = TestBed.inject(MemberSecurityService);
  });

  it('allows an owner exactly what the server lists, whatever the letter case', () => {
    expect(security.isAdminOrOwner()).toBe(false);
    globals.currentUserSettingsVm = userSettings({ LightSecurityPermissions: granted('MEMBERS/Export') });
    expect(security.isAllowedConstruct('members', 'export')).toBe(true);
    expect(security.isAllowedConstruct('members', 'delete')).toBe(false);
    expect(security.isAdminOrOwner()).toBe(true);
  });

  it('shows an open screen the rights of whoever is signed in now', async () => {
    const screen = TestBed.createComponent(ScreenComponent);
    const shown = () => {
      screen.detectChanges();
      return screen.nativeElement.textContent.trim();
    };
    expect(shown()).toBe('');
    globals.currentUserSettingsVm = userSettings({ LightSecurityPermissions: granted('members/edit') });
    expect(shown()).toBe('add');
    globals.currentUserSettingsVm = userSettings({ LightSecurityPermissions: granted('followUp/readCreatedByMe') });
    expect(shown()).toBe('read');
  });

  it("gives a contact the contact fields that the church uses, whatever the rights on people's", () => {
    const FieldConfigurationDto = { IsShown: true } as MemberFieldConfiguration['FieldConfigurationDto'];
    globals.currentUserSettingsVm = userSettings({
      MemberFieldsConfigurations: [
        field('Mobile', { CanRead: true, FieldConfigurationDto }),
        field('Job', { CanRead: true, FieldConfigurationDto }),
        field('Email', { FieldConfigurationDto }),
        field('ZipCode', { CanRead: true }),
      ],
    });
    const enabled = () => ['Mobile', 'Job', 'Email', 'ZipCode'].filter((key) => security.isMemberFieldEnabled(key));
    expect(enabled()).toEqual(['Mobile', 'Job', 'ZipCode']);
    open('/42/Core/Member(modal:manageContact/5)');
    expect(enabled()).toEqual(['Mobile', 'Email']);
  });

  it('judges the own profile by the rights of members, and the directory by its own', () => {
    const job = field('Job', { CanRead: false, CanReadOnProfile: true, CanReadOnMemberDirectory: false, CanManage: true });
    globals.currentUserSettingsVm = userSettings({ MemberFieldsConfigurations: [field('Job', { CanRead: false })] });
    globals.myProfileFieldsPermissionsViewModel = { MemberRoleFieldsConfigurations: [job] } as ProfileFieldsPermissions;
    expect(security.isMemberFieldEnabled('Job')).toBe(false);
    open('/42/profile');
    expect(security.isMemberFieldEnabled('Job')).toBe(true);
    expect(security.canManageField('Job')).toBe(false);
    open('/42/member-directory');
    expect(security.isMemberFieldEnabled('Job')).toBe(false);
  });

  it('asks for the right to add only where people register themselves', () => {
    const custom = field('', { IsCustomField: true, CanAdd: true, CanManage: false, IsMandatory: true }, 7);
    globals.currentUserSettingsVm = userSettings({ MemberFieldsConfigurations: [custom], IsCustomRegistrationEnabled: false });
    expect(security.canAddOrEditCustomField(7, true)).toBe(false);
    globals.currentUserSettingsVm.IsCustomRegistrationEnabled = true;
    expect(security.canAddOrEditCustomField(7, true)).toBe(true);
    expect(security.canAddOrEditCustomField(7, false)).toBe(false);
    expect([security.isCustomFieldMandatory(7), security.getMandatorySystemFields()]).toEqual([true, []]);
  });
});
