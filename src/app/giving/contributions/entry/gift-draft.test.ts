import type { ContributionDto, EditedContribution } from '../records/contribution';
import { GiftDraft } from './gift-draft';

const grace = { MemberId: 7, MemberDisplayName: 'Grace Hayes', MemberFullName: 'Grace Hayes', MemberPhoto: null };
const joseph = { MemberId: 8, MemberDisplayName: 'Joseph Brooks', MemberFullName: 'Joseph Brooks', MemberPhoto: null };

function edited(
  change: Partial<ContributionDto> = {},
  Contributor: EditedContribution['Contributor'] = grace,
): EditedContribution {
  const gift = { Id: 1, BatchId: 2, Date: '2026-06-10', ContributionFunds: [{ Amount: 20, FundId: 3 }], PaymentMethodId: 4 };
  const giver = { IsAnonymous: !Contributor, MemberId: Contributor ? Number(Contributor.MemberId) : null, EnvelopeNumber: 0 };
  const rest = { Note: null, IsOnlineGiving: false, CheckNo: '', GivingPaymentMethod: null };
  return { Model: { ...gift, ...giver, ...rest, ...change }, Contributor };
}

const split = [
  { Amount: 15, FundId: 3 },
  { Amount: 5, FundId: 5 },
];

it.each<[string, (draft: GiftDraft) => void, EditedContribution, Partial<ContributionDto>]>([
  [
    'a note leaves the corrected giver, amount and day',
    ({ gift }) => (gift.Note = 'Easter'),
    edited({ ContributionFunds: [{ Amount: 25, FundId: 3 }], Date: '2026-06-07' }, joseph),
    { Note: 'Easter', MemberId: 8, Date: '2026-06-07', ContributionFunds: [{ Amount: 25, FundId: 3 }] },
  ],
  [
    'a new giver comes without the envelope of the one who was entered meanwhile',
    (draft) => draft.setGiver(joseph),
    edited({ MemberId: 9, EnvelopeNumber: 104 }, { ...grace, MemberId: 9 }),
    { IsAnonymous: false, MemberId: 8, EnvelopeNumber: 0 },
  ],
  [
    'a gift that has become anonymous stays so',
    ({ gift }) => (gift.CheckNo = '4711'),
    edited({}, null),
    { CheckNo: '4711', IsAnonymous: true, MemberId: null },
  ],
  [
    'one corrects the amount, the other the fund',
    (draft) => (draft.amount = 25),
    edited({ ContributionFunds: [{ Amount: 20, FundId: 5 }] }),
    { ContributionFunds: [{ Amount: 25, FundId: 5 }] },
  ],
  [
    'the lines of a split gift are all from one side',
    (draft) => (draft.amount = 25),
    edited({ ContributionFunds: split }),
    { ContributionFunds: [{ Amount: 25, FundId: 3 }] },
  ],
  [
    'a split made meanwhile stays',
    ({ gift }) => (gift.Note = 'x'),
    edited({ ContributionFunds: split }),
    { ContributionFunds: split },
  ],
])('%s', (_, change, stored, sent) => {
  const draft = new GiftDraft();
  draft.show(edited());
  change(draft);
  expect(draft.toUpdate(stored)).toMatchObject(sent);
});
