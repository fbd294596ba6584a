import { TestBed } from '@angular/core/testing';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { SimilarPeopleManager } from './similar-people.manager';

type Form = ConstructorParameters<typeof SimilarPeopleManager>[0];

describe('people like the one being typed in', () => {
  let server: PlayedServer;
  let form: Form;
  let similar: SimilarPeopleManager;

  beforeEach(() => {
    server = playServer();
    form = {
      data: { Model: { Id: 5 } },
      model: { isMemberAccess: false, similarMembers: [], similarMobileMembers: [] },
      memberForm: { value: {}, patchValue: () => {} },
      markForCheck: () => {},
    } as unknown as Form;
    similar = TestBed.runInInjectionContext(() => new SimilarPeopleManager(form));
  });

  it.each<[keyof SimilarPeopleManager, object, string]>([
    ['showHideExistingMembersWithSameName', { firstName: 'Mina' }, ''],
    [
      'showHideExistingMembersWithSameName',
      { firstName: 'Mina', secondName: 'Adel', fourthName: 'Aziz' },
      'ListMembersByName?searchName=Mina%20Adel%20Aziz',
    ],
    ['mobileChanged', { mobile: '+20 10#1&2' }, 'ListMembersByMobile?mobileNumber=%2B20%2010%231%262'],
    ['emailChanged', { email: '' }, ''],
    ['showHideExistingMembersWithSameSsn', { ssn: '1'.repeat(13) }, ''],
    ['showHideExistingMembersWithSameSsn', { ssn: '1'.repeat(14) }, 'ListMembersBySSN?ssn=11111111111111'],
  ])('%s with %j asks %s', (left, value, question) => {
    Object.assign(form.memberForm, { value });
    (similar[left] as () => void).call(similar);
    expect(server.requests('/ListMembers').map(({ request }) => request.urlWithParams.split('Core/Member/')[1])).toEqual(
      question ? [`${question}&excludedMemberId=5`] : [],
    );
    form.model.isMemberAccess = true;
    const ofMember = TestBed.runInInjectionContext(() => new SimilarPeopleManager(form));
    (ofMember[left] as () => void).call(ofMember);
    expect(server.requests('/ListMembers')).toHaveLength(0);
  });

  it('keeps the list while the field is only left again, and shows the answer for what stands there now', () => {
    const leave = (mobile: string) => {
      Object.assign(form.memberForm, { value: { mobile } });
      similar.mobileChanged();
    };
    leave('0101');
    leave('0102');
    const [early, late] = server.requests('ListMembersByMobile');
    late.flush([{ Id: 9 }]);
    leave('0102');
    expect([early.cancelled, form.model.similarMobileMembers, server.requests('/ListMembers').length]).toEqual([
      true,
      [{ Id: 9 }],
      0,
    ]);
    leave('');
    expect(form.model.similarMobileMembers).toEqual([]);
  });
});
