import { withOwnChanges } from '@app/core/base/own-changes';
import { inLatinDigits } from '@app/core/formats/date-pattern';
import { DateUtility } from '@app/core/utilities/date.utility';
import { sumMoney } from '@app/core/utilities/money';
import {
  type ContributionDto,
  type ContributionFundDto,
  type ContributorItem,
  type EditedContribution,
  SMALLEST_AMOUNT,
} from '../records/contribution';

/** Taken from one side: a new giver with the old number would be somebody else. The lines of a split gift make one sum. */
const TOGETHER = [['IsAnonymous', 'MemberId', 'EnvelopeNumber'], ['ContributionFunds']];

/** Up to this much may be left in the fund row of a split gift; it is then added with the save. */
const LARGEST_UNCONFIRMED = 1;

/** Without a date it is the day on which the gift is entered. */
type TypedGift = Omit<ContributionDto, 'Date'> & Partial<ContributionDto>;

/** The gift that is being typed or edited. */
export class GiftDraft {
  /** A new one begins with the service's defaults. */
  gift = {} as TypedGift;
  /** Read when the gift is sent: the batch may only be opened until then. */
  batch = { id: 0 };
  contributor: ContributorItem | null = null;
  giverId: ContributorItem['MemberId'] | null = null;
  /** Who that is shows when the gift is sent, if nobody was chosen. */
  giverText = '';
  /** A person who was added meanwhile, and whom nobody has typed in here. */
  addedGiver = '';
  isEnvelopeInvalid = false;
  amount: number | null = null;
  fundId: number | null = null;
  isSplit = false;
  lines: ContributionFundDto[] = [];
  isSubmitted = false;
  isRowSubmitted = false;
  isUnconfirmed = false;
  /** A stored gift as it would be saved unchanged. */
  private opened?: ContributionDto;

  /** The number in the person field, whose owner the service finds. */
  get envelopeNumber(): number {
    const typed = inLatinDigits(this.giverText);
    return typeof this.giverId !== 'number' && /^\d+$/.test(typed) ? Number(typed) : 0;
  }

  get isGiverKnown(): boolean {
    const isGuest = this.contributor?.MemberId === 0 && this.giverText === this.contributor.MemberFullName;
    return this.gift.IsAnonymous || isGuest || typeof this.giverId === 'number';
  }

  /** Typed or chosen here. */
  get isGiverMeant(): boolean {
    return !!this.giverText && this.giverText !== this.addedGiver;
  }

  /** Something stands there that the next gift wouldn't begin with. */
  get isBegun(): boolean {
    const { Note, CheckNo } = this.gift;
    return !!(this.isGiverMeant || this.amount || this.lines.length || Note || CheckNo);
  }

  get isRowValid(): boolean {
    return (this.amount ?? 0) >= SMALLEST_AMOUNT && !!this.fundId;
  }

  get total(): number {
    return this.isSplit ? sumMoney(this.lines.map(({ Amount }) => Amount)) : (this.amount ?? 0);
  }

  show({ Model, Contributor }: EditedContribution): void {
    this.gift = Model;
    this.batch = { id: Model.BatchId };
    this.setGiver(Contributor);
    this.isSplit = Model.ContributionFunds.length > 1;
    if (this.isSplit) this.lines = Model.ContributionFunds.map((line) => ({ ...line }));
    else ({ Amount: this.amount, FundId: this.fundId } = Model.ContributionFunds[0]);
    this.opened = this.toSave();
  }

  setGiver(giver: ContributorItem | null): void {
    this.contributor = giver;
    this.giverId = giver?.MemberId || null;
    this.giverText = giver?.MemberFullName ?? '';
    this.isEnvelopeInvalid = false;
  }

  addRow(): void {
    this.isRowSubmitted = true;
    if (!this.isSplit || !this.isRowValid) return;
    const line = this.lines.find(({ FundId }) => FundId === this.fundId);
    if (line) line.Amount = sumMoney([line.Amount, this.amount]);
    else this.lines.push({ Amount: this.amount!, FundId: this.fundId! });
    this.amount = null;
    this.isRowSubmitted = this.isUnconfirmed = false;
  }

  /** False when something is missing. */
  submit(): boolean {
    const { gift, isSplit } = this;
    this.isSubmitted = true;
    this.isUnconfirmed = isSplit && (this.amount ?? 0) > LARGEST_UNCONFIRMED;
    if (this.isUnconfirmed) return false;
    if (!isSplit || this.amount || !this.lines.length) this.addRow();
    const hasFunds = isSplit ? this.lines.length > 0 : this.isRowValid;
    const hasGiver = gift.IsAnonymous || !!this.giverText;
    return !!(hasFunds && hasGiver && gift.Date !== '' && this.batch.id && gift.PaymentMethodId);
  }

  /** What is to be saved. */
  toSave(): ContributionDto {
    const { gift, giverId } = this;
    const MemberId = !gift.IsAnonymous && typeof giverId === 'number' ? giverId : null;
    const keptNumber = MemberId && MemberId === gift.MemberId ? gift.EnvelopeNumber : 0;
    return {
      ...gift,
      BatchId: this.batch.id,
      MemberId,
      EnvelopeNumber: gift.IsAnonymous ? 0 : this.envelopeNumber || keptNumber,
      ContributionFunds: this.isSplit
        ? this.lines.map((line) => ({ ...line }))
        : [{ Amount: this.amount!, FundId: this.fundId! }],
      Note: gift.Note?.trim() ?? null,
      CheckNo: gift.CheckNo?.trim() ?? '',
      Date: new DateUtility().getDateMomentFormat(gift.Date)!,
    };
  }

  /** What others have changed meanwhile stays. */
  toUpdate(edited: EditedContribution | null): ContributionDto {
    const here = this.toSave();
    if (!edited || !this.opened) return here;
    const now = new GiftDraft();
    now.show(edited);
    const gifts = [this.opened, here, now.toSave()] as const;
    const merged = withOwnChanges(...gifts, [], TOGETHER);
    // In a gift for one fund, the fund and the amount are two fields.
    if (gifts.some(({ ContributionFunds }) => ContributionFunds.length !== 1)) return merged;
    const [opened, own, stored] = gifts.map(({ ContributionFunds }) => ContributionFunds[0]);
    return { ...merged, ContributionFunds: [withOwnChanges(opened, own, stored)] };
  }

  /** The next gift begins with this one's batch, method, fund and the two switches, and with its date unless that was today's. */
  next(today: string): GiftDraft {
    const { gift, batch, fundId, isSplit } = this;
    const next = Object.assign(new GiftDraft(), { batch, fundId, isSplit });
    const Date = gift.Date === today ? undefined : gift.Date;
    Object.assign(next.gift, { ...gift, Date, MemberId: null, EnvelopeNumber: 0, Note: '', CheckNo: '' });
    return next;
  }

  copy(): GiftDraft {
    return Object.assign(new GiftDraft(), structuredClone({ ...this }), { batch: this.batch });
  }
}
