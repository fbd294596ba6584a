import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { FamilyRole } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { emptyMemberVm } from '../records/empty-member';
import type { FamilyMemberItem, MemberModel } from '../records/member-model';
import { FamilyManager } from './family.manager';

const { Primary, Spouse, Other } = FamilyRole;
const row = (MemberId: number, more: Partial<FamilyMemberItem> = {}) => ({
  MemberId,
  Name: `P${MemberId}`,
  FamilyRole: Other,
  ...more,
});

describe('the family of a person', () => {
  let server: PlayedServer;
  let hub: ModalCommunication;
  let family: FamilyManager;
  let member: MemberModel;
  const openModal = vi.fn();
  const rights = { canAddField: () => true, canManageField: () => true };

  function open(Id: number, rows: FamilyMemberItem[] = [], more: object = {}) {
    openModal.mockClear();
    server = playServer(
      { provide: Globals, useValue: { currentUserSettingsVm: { CurrentMembeId: 7 } } },
      { provide: PnModalService, useValue: { openModal } },
      {
        provide: DialogService,
        useValue: { openDefaultConfirmMsg: (_: unknown, answer: (isSure: boolean) => void) => answer(true) },
      },
    );
    hub = TestBed.inject(ModalCommunication);
    const data = emptyMemberVm();
    member = Object.assign(data.Model, { Id, FamilyMembers: rows });
    const form = {
      data,
      model: {
        canAddFamilyMember: false,
        isFamilySectionDisplayed: false,
        addressCustomFields: [],
        isMemberAccess: false,
        isAddModeOrEditTempMember: !Id,
      },
      memberForm: { value: { firstName: 'Mina', secondName: 'Adel' }, patchValue: () => {}, form: { patchValue: () => {} } },
      isApplyOffered: () => false,
      memberFormService: { customMemberId: 0, updateModelFromMemberForm: () => {} },
      memberSecurity: rights,
      isMainMember: true,
      isView: false,
      isEdit: Id > 0,
      showFamliy: true,
      markForCheck: () => {},
      ...more,
    };
    family = TestBed.runInInjectionContext(() => new FamilyManager(form as never));
    return form;
  }

  const relative = (FirstName: string) =>
    Object.assign(emptyMemberVm().Model, { Name: { FirstName, SecondName: 'Adel' } }) as MemberModel;
  const announce = (action: ChangeAction, person: MemberModel, customId?: number) =>
    family.membersChanged({ action, member: person, customId, memberId: 0, isQuickAdd: false });
  const unsaved = () => hub.notSavedMembers?.map(({ CustomId, Name }) => `${CustomId} ${Name.FirstName}`);
  const names = () => member.FamilyMembers!.map(({ Name }) => Name);

  it.each([
    [0, ['1 ', '2 Sara', '3 Adam']],
    [7, ['1 Sara', '2 Adam']],
  ])('new relatives of person %i wait unsaved, can be changed, and go again', (id, waiting) => {
    open(id);
    family.addNewMember();
    announce(ChangeAction.AddTemp, relative('Sara'));
    announce(ChangeAction.AddTemp, relative('Adam'));
    expect([unsaved(), names()]).toEqual([waiting, ['Mina Adel', 'Sara Adel', 'Adam Adel']]);
    expect(member.FamilyMembers!.map(({ FamilyRole: role }) => role)).toEqual([Primary, Other, Other]);

    const [, sara, adam] = member.FamilyMembers!;
    announce(ChangeAction.Update, relative('Sarah'), sara.MemberData!.CustomId);
    expect([names()[1], unsaved()!.at(-2)]).toEqual(['Sarah Adel', waiting.at(-2)!.replace('Sara', 'Sarah')]);
    family.deleteFamilyMemeber(adam);
    family.deleteFamilyMemeber(sara);
    expect([member.FamilyMembers, unsaved()]).toEqual([[], waiting.slice(0, -2)]);
  });

  it('hands the address to a new relative, and no empty value', () => {
    open(7);
    Object.assign(member.Address.Model, { AddressLine: 'Edith & Co, 5', CityId: 3, AreaId: null });
    family.addNewMember();
    const [address, closesOthers] = openModal.mock.calls[0];
    expect(closesOthers).toBe(false);
    expect(address).toBe(
      '/Core/Member/New?showFamily=false&CityId=3&AddressLine=Edith+%26+Co%2C+5&readDataFromUrl=true&addOnTheFly=true',
    );
  });

  it('a chosen person brings the whole family, but nobody twice', () => {
    open(7, [row(7, { IsCurrentMember: true }), row(8)]);
    family.deleteFamilyMemeber(member.FamilyMembers![1]);
    family.existingFamilyMember = { MemberId: 8, Name: 'P8' };
    family.addExistingFamliyMember();
    // The service still has them all in one family.
    server.answer('GetMemberFamily?memberId=8', [row(7), row(8, { FamilyRole: Spouse, IsCurrentMember: true }), row(9)]);
    expect(member.FamilyMembers!.map(({ MemberId, IsCurrentMember }) => [MemberId, !!IsCurrentMember])).toEqual([
      [7, true],
      [8, false],
      [9, false],
    ]);
    family.existingFamilyMember = { MemberId: 10, Name: 'P10' };
    family.addExistingFamliyMember();
    server.answer('GetMemberFamily?memberId=10', []);
    expect(member.FamilyMembers!.at(-1)).toEqual({ MemberId: 10, Name: 'P10', FamilyRole: Other, IsCurrentMember: false });

    const listed = vi.fn();
    const answerWith: ItemsRequest['answerWith'] = (request) => request.subscribe(listed);
    family.listLightMembers({ text: 'p', ctrl: null as never, callBack: vi.fn(), answerWith });
    server.request('ListLightMembers').flush([7, 9, 11].map((Key) => ({ Key })));
    expect(listed).toHaveBeenCalledWith([{ Key: 11 }]);
  });

  it('whoever is chosen while a family is being read takes nobody’s place, and is still to be added', () => {
    open(7, [row(7, { IsCurrentMember: true })]);
    family.showExistingFamliyMemberSection = true;
    // The box changes the record that it was given.
    const choose = (MemberId: number) => Object.assign(family.existingFamilyMember, { MemberId, Name: `P${MemberId}` });
    choose(8);
    family.addExistingFamliyMember();
    choose(9);
    server.answer('GetMemberFamily?memberId=8', []);
    expect(family.showExistingFamliyMemberSection).toBe(true);
    family.addExistingFamliyMember();
    server.answer('GetMemberFamily?memberId=9', []);
    expect(family.showExistingFamliyMemberSection).toBe(false);
    expect(member.FamilyMembers!.map(({ MemberId, Name }) => `${MemberId} ${Name}`).slice(1)).toEqual(['8 P8', '9 P9']);

    family.showExistingFamliyMemberSection = true;
    choose(10);
    const box = new FormControl('P10');
    family.addExistingFamliyMember(box);
    box.setValue('P1');
    server.answer('GetMemberFamily?memberId=10', []);
    expect(family.showExistingFamliyMemberSection).toBe(true);
  });

  it('whoever is put back brings nobody again whose row can’t be changed', () => {
    const father = { MemberDashboardUrl: '/Core/Member/MemberDashboard/9' };
    open(7, [row(7, { IsCurrentMember: true }), row(-1, father)]);
    family.existingFamilyMember = { MemberId: 8, Name: 'P8' };
    family.addExistingFamliyMember();
    server.answer('GetMemberFamily?memberId=8', [row(7), row(8), row(9, father)]);
    expect(member.FamilyMembers!.map(({ MemberId }) => MemberId)).toEqual([7, -1, 8]);
  });

  it.each([
    ['staff, a saved person', 5, {}, {}, true],
    ['staff, a person who waits for approval', 5, { IsPendingApproval: true }, {}, false],
    ['a relative’s own dialog', 0, {}, { isMainMember: false }, false],
    ['a member, themselves', 7, { IsPendingApproval: true }, { isMemberAccess: true }, true],
    ['a member, somebody else', 5, {}, { isMemberAccess: true }, false],
  ])(
    'lets %s: %i %j add relatives or not',
    (
      _,
      id,
      person,
      { isMainMember = true, isMemberAccess = false }: { isMainMember?: boolean; isMemberAccess?: boolean },
      canAdd,
    ) => {
      const form = open(id, [], { isMainMember });
      Object.assign(member, person);
      form.model.isMemberAccess = isMemberAccess;
      family.checkFamilySectionVisibility();
      expect([form.model.canAddFamilyMember, form.model.isFamilySectionDisplayed]).toEqual([canAdd, canAdd]);
    },
  );
});
