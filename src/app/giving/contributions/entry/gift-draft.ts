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
  gift: ContributionDto = {
    Id: 0,
    BatchId: 0,
    Date: '',
    ContributionFunds: [],
    IsAnonymous: false,
    MemberId: null,
    Note: null,
    PaymentMethodId: 0,
    IsOnlineGiving: false,
    EnvelopeNumber: 0,
    CheckNo: '',
    GivingPaymentMethod: null,
  };
  contributor: ContributorItem | null = null;
  giverId: ContributorItem['MemberId'] | null = null;
  giverText = '';
  /** A person who was added meanwhile, and whom nobody has typed in here. */
  addedGiver = '';
  isEnvelopeInvalid = false;
  /** Typed before the list of people came: who it is shows when the gift is sent. */
  nameToFind = '';
  /** The number that was last found to be somebody's. */
  knownEnvelope = 0;
  amount: number | null = null;
  fundId: number | null = null;
  isSplit = false;
  lines: ContributionFundDto[] = [];
  isSubmitted = false;
  isRowSubmitted = false;
  isUnconfirmed = false;

  /** The number in the person field; the service finds its owner, so a quick typist need not wait for the look-up. */
  get envelopeNumber(): number {
    return typeof this.giverId !== 'number' && /^\d+$/.test(this.giverText) ? Number(this.giverText) : 0;
  }

  get hasGiver(): boolean {
    const isGuest = this.contributor?.MemberId === 0 && this.giverText === this.contributor.MemberFullName;
    return (
      this.gift.IsAnonymous ||
      isGuest ||
      !!this.nameToFind ||
      typeof this.giverId === 'number' ||
      (!!this.envelopeNumber && !this.isEnvelopeInvalid)
    );
  }

  /** Something stands there that the next gift wouldn't begin with. */
  get isBegun(): boolean {
    const { Note, CheckNo } = this.gift;
    const isGiverChosen = !!this.giverText && this.giverText !== this.addedGiver;
    return !!(isGiverChosen || this.amount || this.lines.length || Note || CheckNo);
  }

  get isRowValid(): boolean {
    return (this.amount ?? 0) >= SMALLEST_AMOUNT && !!this.fundId;
  }

  show({ Model, Contributor }: EditedContribution): void {
    this.gift = Model;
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

  /** Gives what is to be saved, or null when something is missing. */
  submit(): ContributionDto | null {
    const { gift } = this;
    this.isSubmitted = true;
    this.isUnconfirmed = this.isSplit && (this.amount ?? 0) > LARGEST_UNCONFIRMED;
    if (this.isUnconfirmed) return null;
    if (!this.isSplit || this.amount || !this.lines.length) this.addRow();
    const hasFunds = this.isSplit ? this.lines.length > 0 : this.isRowValid;
    if (!hasFunds || !this.hasGiver || !gift.Date || !gift.BatchId || !gift.PaymentMethodId) return null;
    const MemberId = !gift.IsAnonymous && typeof this.giverId === 'number' ? this.giverId : null;
    const keptNumber = MemberId && MemberId === gift.MemberId ? gift.EnvelopeNumber : 0;
    return {
      ...gift,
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
    const { gift, fundId, isSplit } = this;
    const next = Object.assign(new GiftDraft(), { fundId, isSplit });
    Object.assign(next.gift, { ...gift, MemberId: null, EnvelopeNumber: 0, Note: '', CheckNo: '' });
    return next;
  }
}
