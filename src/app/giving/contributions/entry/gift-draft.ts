import { DateUtility } from '@app/core/utilities/date.utility';
import { sumMoney } from '@app/core/utilities/money';
import {
  type ContributionDto,
  type ContributionFundDto,
  type ContributorItem,
  type EditedContribution,
  SMALLEST_AMOUNT,
} from '../records/contribution';

/** Up to this much may be left in the fund row of a split gift; it is then added with the save. */
const LARGEST_UNCONFIRMED = 1;

/** The gift that is being typed or edited. */
export class GiftDraft {
  /** A new one begins with the service's defaults. */
  gift = {} as ContributionDto;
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

  /** The number in the person field, whose owner the service finds. */
  get envelopeNumber(): number {
    return typeof this.giverId !== 'number' && /^\d+$/.test(this.giverText) ? Number(this.giverText) : 0;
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
    return !!(hasFunds && hasGiver && gift.Date && this.batch.id && gift.PaymentMethodId);
  }

  /** What is to be saved. */
  toSave(giverId = this.giverId): ContributionDto {
    const { gift } = this;
    const MemberId = !gift.IsAnonymous && typeof giverId === 'number' ? giverId : null;
    const keptNumber = MemberId && MemberId === gift.MemberId ? gift.EnvelopeNumber : 0;
    return {
      ...gift,
      BatchId: this.batch.id,
      MemberId,
      EnvelopeNumber: gift.IsAnonymous ? 0 : this.envelopeNumber || keptNumber,
      ContributionFunds: this.isSplit ? this.lines : [{ Amount: this.amount!, FundId: this.fundId! }],
      Note: gift.Note?.trim() ?? null,
      CheckNo: gift.CheckNo?.trim() ?? '',
      Date: new DateUtility().getDateMomentFormat(gift.Date)!,
    };
  }

  /** The next gift begins with this one's batch, date, method, fund and the two switches. */
  next(): GiftDraft {
    const { gift, batch, fundId, isSplit } = this;
    const next = Object.assign(new GiftDraft(), { batch, fundId, isSplit });
    Object.assign(next.gift, { ...gift, MemberId: null, EnvelopeNumber: 0, Note: '', CheckNo: '' });
    return next;
  }

  copy(): GiftDraft {
    return Object.assign(new GiftDraft(), structuredClone({ ...this }), { batch: this.batch });
  }
}
