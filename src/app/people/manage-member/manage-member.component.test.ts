import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';
import { delay, map, type Observable, of, throwError } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { MenuService } from '@app/core/menu/menu.service';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { AddressService } from '../address/address.service';
import { emptyMemberVm } from '../records/empty-member';
import { ManageMemberService } from '../records/manage-member.service';
import { MemberDashboardService } from '../records/member-dashboard.service';
import type { MemberVm } from '../records/member-vm';
import { ManageMemberComponent } from './manage-member.component';

describe('the dialog that adds and edits people', () => {
  const own = 7;
  const service = { newMember: vi.fn(), editMember: vi.fn(), createMember: vi.fn(), updateMember: vi.fn() };
  const restored = of({ Type: 'success', ResultData: 1 });
  const store = { dispatch: vi.fn() };
  let announced: MemberChangeEvent[];
  let hub: ModalCommunication;

  beforeEach(() => {
    vi.resetAllMocks();
    vi.spyOn(NotificationsUtility.prototype, 'showNotification').mockReturnValue(undefined);
    service.newMember.mockImplementation(() => of(emptyMemberVm()));
    service.editMember.mockImplementation((Id: number) => of({ ...emptyMemberVm(), Model: { ...emptyMemberVm().Model, Id } }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: AuthService, useValue: { isLoggedIn: true, getCurrentUserSettings: () => of({ CurrentMembeId: own }) } },
        { provide: Globals, useValue: { currentUserSettingsVm: { CurrentMembeId: own } } },
        { provide: MenuService, useValue: { set: vi.fn() } },
        { provide: MemberSecurityService, useValue: { getMemberRoleFieldsConfigurations: () => [] } },
        { provide: ManageMemberService, useValue: service },
        { provide: MemberDashboardService, useValue: { toggleArchiveMember: () => restored } },
        { provide: AddressService, useValue: { listCities: () => of([]) } },
        { provide: DialogService, useValue: {} },
        { provide: PreviousRouteService, useValue: { getPreviousUrl: () => '/1/Core/Member' } },
        { provide: Store, useValue: store },
      ],
    });
    TestBed.overrideComponent(ManageMemberComponent, { set: { imports: [], template: '<ng-template #leaveConfirmation />' } });
    hub = TestBed.inject(ModalCommunication);
    announced = [];
    hub.membersChangeAnnounced$.subscribe((event) => announced.push(event));
  });

  const open = (url: string) => {
    const dialog = TestBed.createComponent(ManageMemberComponent).componentInstance;
    dialog.closeDialog = vi.fn();
    dialog.setUrl(url);
    dialog.ngOnInit();
    // The form has its own tests; here it is always complete.
    const withOwnChanges = (read: Observable<MemberVm>) => read.pipe(map(({ Model }) => Model));
    const similar = { nameOf: (id: number) => `P${id}` };
    Object.assign(dialog, { profile: { submit: (callback: () => void) => callback(), withOwnChanges, similar } });
    return dialog;
  };

  it.each([
    ['/Core/Member/Edit/15', { isEdit: true, isMainMember: true }],
    [
      '/Core/Member/New?addOnTheFly=true&AddressLine=5+Edit%2FEdith+Street',
      { isEdit: false, addOnTheFly: true, saveTextKey: 'common.add' },
    ],
    ['/Core/Member/Edit/0?customId=2', { isEdit: false, addOnTheFly: true, isMainMember: false }],
    ['/Core/Member/New?CustomFieldText=%7Bbroken', { customFieldTextFromUrl: undefined, saveTextKey: 'common.save' }],
  ])('opens %s as %j', (url, expected) => {
    expect(open(url).model).toMatchObject(expected);
  });

  it('fills a relative in with what the address holds, and puts a new person into the group it was opened for', () => {
    const relative = open(
      '/Core/Member/New?readDataFromUrl=true&LastName=Habib&Mobile=%2B20+100&CityId=12&Latitude=30.5&Birthday=2001-02-03&showFamily=false',
    );
    expect(service.newMember).toHaveBeenCalledWith(12);
    expect(relative.member).toMatchObject({
      Name: { FirstName: '', SecondName: 'Habib' },
      Mobile: '+20 100',
      Birthdate: '2001-02-03',
    });
    expect(relative.member.Address.Model).toMatchObject({ CityId: 12, AreaId: null, Latitude: 30.5, Longitude: null });
    expect(relative.model.showFamily).toBe(false);
    expect(open('/Core/Member/New?gid=7').member.SelectedGroupsIds).toEqual([7]);
  });

  it('keeps a relative unsent, with days as the server reads them', () => {
    const dialog = open('/Core/Member/New?addOnTheFly=true');
    dialog.member.Birthdate = new Date(2001, 1, 3);
    dialog.saveMember();
    expect(service.createMember).not.toHaveBeenCalled();
    expect(announced).toEqual([
      expect.objectContaining({
        action: ChangeAction.AddTemp,
        result: null,
        member: expect.objectContaining({ Birthdate: '2001-02-03' }),
      }),
    ]);
  });

  it.each([
    ['success', of({ Type: 'success', ResultData: 'Mina Habib' }), true, []],
    ['attention', of({ Type: 'attention', ResultData: null }), false, []],
    ['error', of({ Type: 'error', ResultData: null }), false, []],
    ['modelStateError', of({ Type: 'modelStateError', ResultData: ['No name'] }), false, ['No name']],
    ['no answer at all', throwError(() => 'no connection'), false, []],
  ])('after %s it closes only if the person was saved', (_, answer, closes, errors) => {
    service.updateMember.mockReturnValue(answer);
    const dialog = open(`/Core/Member/Edit/${own}`);
    hub.notSavedMembers = [{ CustomId: 1 } as never];
    dialog.saveMember();
    expect(dialog.closeDialog).toHaveBeenCalledTimes(closes ? 1 : 0);
    expect(dialog.model.modelStateErrors).toEqual(errors);
    // The relatives are new to the lists; those who weren't saved still wait.
    expect(announced.map(({ action }) => action)).toEqual(closes ? [ChangeAction.Add] : []);
    expect(hub.notSavedMembers === null).toBe(closes);
  });

  it('leaves answers to questions that were added since the program was opened', () => {
    const dialog = open('/Core/Member/Edit/15');
    const answer = (Value: unknown) => [{ ChurchServiceMemberFieldId: 7, FieldKey: 7, Value }];
    const Model = {
      ...emptyMemberVm().Model,
      Id: 15,
      CustomFieldText: answer('Nuts'),
      CustomFieldDates: answer('2001-02-03T00:00:00'),
    };
    service.editMember.mockReturnValue(of({ ...emptyMemberVm(), Model }));
    service.updateMember.mockReturnValue(of({ Type: 'success' }));
    dialog.saveMember();
    const sent = { CustomFieldText: answer('Nuts'), CustomFieldDates: answer('2001-02-03') };
    expect(service.updateMember).toHaveBeenCalledWith(expect.objectContaining(sent));
  });

  it('hands whoever comes back from the archive to what waits for a new person, such as a gift', () => {
    open('/Core/Member/New').restoreArchivedMember(9);
    expect(announced).toMatchObject([{ action: ChangeAction.Add, result: { ResultData: { Key: 9, Value: 'P9' } } }]);
  });

  it('takes the notice of missing data away only when the own record was saved', () => {
    const dialog = open(`/Core/Member/Edit/${own}`);
    service.updateMember.mockReturnValue(of({ Type: 'attention' }));
    dialog.saveMember();
    expect(store.dispatch).not.toHaveBeenCalled();
    service.updateMember.mockReturnValue(of({ Type: 'success', ResultData: 'Mina' }));
    dialog.saveMember();
    expect(store.dispatch).toHaveBeenCalledOnce();
  });

  it('closes when no person may be added', async () => {
    service.newMember.mockReturnValue(of(null).pipe(delay(0)));
    const dialog = open('/Core/Member/New');
    await vi.waitFor(() => expect(dialog.closeDialog).toHaveBeenCalledOnce());
  });

  it.each(['/Core/Member/Edit/15', '/Core/Member/Edit/0'])('says so when nobody may be seen at %s', (url) => {
    service.editMember.mockReturnValue(of(emptyMemberVm()));
    expect(open(url).model.isHaveNoAccessToMember).toBe(true);
  });
});
