import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnInit,
  Output,
  viewChild,
} from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, finalize, type Observable, of, type Subscription, switchMap } from 'rxjs';
import { Storages } from '@app/core/constants/storage-keys';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { lastPress } from '@app/core/layers/first-heard';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings } from '@app/core/settings/settings';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { DateUtility } from '@app/core/utilities/date.utility';
import { nextRender } from '@app/core/utilities/next-render';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { EntrySeries } from '@app/shared/requests/entry-series';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { forgetUnfinishedTexts } from '@app/shared/requests/unfinished-fields';
import { ContributionsService } from '../contributions.service';
import type { BatchDto, ContributionMethodDto } from '../records/bookkeeping';
import { type ContributionDto, type ContributionsSummary, type ContributionVm, SMALLEST_AMOUNT } from '../records/contribution';
import { ContributionMethodType } from '../records/enums';
import { GiftDraft } from './gift-draft';
import { GiverFieldComponent } from './giver-field.component';

/** The one form in which a gift is entered, viewed and edited. */
@Component({
  selector: 'contribution-form',
  imports: [
    DatePickerComponent,
    NumericComponent,
    SelectComponent,
    FieldLabelComponent,
    FormsModule,
    GiverFieldComponent,
    IconComponent,
    MatSlideToggle,
    PnCurrencyPipe,
    TranslatePipe,
  ],
  templateUrl: './contribution-form.component.html',
  styleUrl: './contribution-form.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionFormComponent implements OnInit {
  @Input() contributionId = 0;
  @Input() viewMode = false;
  @Output() readonly viewModeChange = new EventEmitter<boolean>();
  @Output() readonly addOrUpdateContribution = new EventEmitter<void>();
  @Output() readonly batchUpdated = new EventEmitter<ContributionsSummary & { id: number }>();
  @Output() readonly afterInit = new EventEmitter<ContributionVm>();

  readonly requests = new ScreenRequests(inject(DestroyRef));
  isLoaded = false;

  protected draft = new GiftDraft();
  protected readonly dates = inject(DateUtility);
  protected readonly smallestAmount = SMALLEST_AMOUNT;
  protected readonly hasScanner = settings.churchServicesWithEnvelopeScanner.includes(
    inject(PnNavigation).CurrentChurchServiceId,
  );
  protected isScanning = false;
  protected methods: ContributionMethodDto[] = [];
  protected funds: KeyValue<number, string>[] = [];
  protected batches: KeyValue<number, string>[] = [];
  protected totals: ContributionsSummary | null = null;

  private readonly service = inject(ContributionsService);
  private readonly hub = inject(ModalCommunication);
  private readonly storage = inject(LocalStorageWrapper);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly giver = viewChild(GiverFieldComponent);
  private readonly form = viewChild.required(NgForm);
  private loadingTotals?: Subscription;
  /** While a batch is being closed; what is entered meanwhile goes into the next one. */
  private closing?: { next?: number };
  readonly series = new EntrySeries<GiftDraft>(this.requests, {
    element: () => this.element.querySelector('form')!,
    isBegun: () => this.draft.isBegun || !!this.giver()?.typed || this.isTyping,
    show: (draft) => {
      // The fields must have been given what was typed last before they can be given something else.
      this.changeDetector.detectChanges();
      this.draft = draft ?? this.draft.next();
      forgetUnfinishedTexts();
      this.changeDetector.detectChanges();
      this.element.querySelector<HTMLElement>('input:enabled')?.focus();
    },
  });

  get value(): ContributionDto {
    return this.draft.gift;
  }

  get isBegun(): boolean {
    return this.draft.isBegun || this.series.isUnsaved;
  }

  /** An amount or a date is handed on only when its field is left. */
  private get isTyping(): boolean {
    return !!this.element.querySelector<HTMLInputElement>('input:focus:not(#giver)')?.value;
  }

  protected get isCheck(): boolean {
    return this.methods.find(({ Id }) => Id === this.value.PaymentMethodId)?.MethodType === ContributionMethodType.Check;
  }

  ngOnInit(): void {
    const opened = performance.now();
    const started = (start?: ContributionVm | null) => {
      if (start) this.showDefaults(start);
      if (this.contributionId > 0) this.loadGift();
      else this.isLoaded = true;
      // Half of a number that is being typed already would be another envelope.
      if (!this.contributionId && lastPress() < opened) void this.focusFirst();
    };
    this.requests.loadRecord(this.service.initContribution(), started);
  }

  submitForm(): void {
    // Without its record an edited gift would become a new one.
    if (this.viewMode || !this.isLoaded) return;
    const { draft } = this;
    const giver = this.giver();
    // Who enters gift after gift presses Enter after the name, and types the amount at once, also when nobody has that name. A
    // completed name is seen before it is saved.
    const isAmountMissing = !draft.amount && !draft.lines.length;
    const isNaming = document.activeElement?.id === 'giver' && !!giver?.typed && (isAmountMissing || giver.isCompleted);
    if (isNaming) giver.leave();
    else this.save();
  }

  private save(): void {
    const { draft, series, service } = this;
    if (series.hasJustSent) return;
    draft.nameToFind = this.giver()?.nameToFind ?? '';
    const gift = draft.submit();
    if (!gift) {
      this.form().control.markAllAsTouched();
      // Nobody has that name or envelope. What is typed next is another gift.
      if (!draft.gift.Id && !draft.hasGiver && this.giver()?.typed) return series.holdBack(draft);
      return void this.focusFirst('mat-form-field:has(mat-error) :is(input, [role=combobox])');
    }
    const isNumberUnsure = !gift.MemberId && !!gift.EnvelopeNumber && gift.EnvelopeNumber !== draft.knownEnvelope;
    const request = draft.nameToFind
      ? this.saveForNamed(gift, draft)
      : isNumberUnsure
        ? this.saveForEnvelope(gift, draft)
        : service.saveContribution(gift);
    const saved = ({ ResultData }: JsonActionResult<ContributionsSummary>) => {
      this.addOrUpdateContribution.emit();
      this.showTotals(gift.BatchId, ResultData);
    };
    const { closing } = this;
    const inItsBatch = defer(() => {
      if (closing?.next) gift.BatchId = draft.gift.BatchId = closing.next;
      return request;
    });
    if (gift.Id) this.requests.save(request, saved);
    else series.send(draft, inItsBatch, saved);
  }

  /** A name that nobody has, or several people, is for the typist to look at. */
  private saveForNamed(gift: ContributionDto, draft: GiftDraft): Observable<JsonActionResult<ContributionsSummary>> {
    const name = draft.nameToFind.toLowerCase();
    return this.service.listMembersForContributions(draft.nameToFind).pipe(
      switchMap((people) => {
        const found = (people ?? []).filter(({ MemberFullName }) => MemberFullName.toLowerCase() === name);
        draft.nameToFind = '';
        if (found.length !== 1) return of({ Type: 'error' } as JsonActionResult<ContributionsSummary>);
        draft.setGiver(found[0]);
        return this.service.saveContribution({ ...gift, MemberId: Number(found[0].MemberId) });
      }),
    );
  }

  /** A number that was sent before it was found to be somebody's, or that couldn't be looked up. */
  private saveForEnvelope(gift: ContributionDto, draft: GiftDraft): Observable<JsonActionResult<ContributionsSummary>> {
    return this.service.envelopeNumberAvailable(gift.EnvelopeNumber).pipe(
      switchMap(({ ResultData: isKnown }) => {
        draft.isEnvelopeInvalid = !isKnown;
        return isKnown ? this.service.saveContribution(gift) : of({ Type: 'error' } as JsonActionResult<ContributionsSummary>);
      }),
    );
  }

  editForm(): void {
    this.viewMode = false;
    this.viewModeChange.emit(false);
  }

  createBatch(): void {
    if (!this.totals?.TotalEntries || this.closing) return;
    const batch = { Date: this.dates.getDateMomentFormat(new Date())!, Id: 0, Name: '' };
    const request = this.service.saveBatches(batch, this.value.BatchId);
    const closing: { next?: number } = (this.closing = {});
    const closed = ({ ResultData: { Id, Name } }: JsonActionResult<BatchDto>) => {
      closing.next = Id;
      // Until its totals come: a second press would close it, too.
      this.totals = { TotalEntries: 0, TotalAmount: '' };
      this.batches = [{ Key: Id, Value: Name }, ...this.batches.filter(({ Key }) => Key !== Id)];
      this.chooseBatch(Id);
      // Whoever types the next gift already stays in its field.
      if (!this.element.querySelector('input:focus')) void this.focusFirst();
      this.hub.announcerefreshContributionsPageLists();
    };
    this.series.whenSent(
      () =>
        new Promise<void>((ended) => {
          const end = () => {
            this.closing = undefined;
            ended();
          };
          this.requests.save(request.pipe(finalize(end)), closed, { alongside: true });
        }),
    );
  }

  protected chooseBatch(id: number): void {
    this.value.BatchId = id;
    this.loadingTotals?.unsubscribe();
    this.loadingTotals = this.requests.load(
      this.service.getBatchContributionsSummary(id),
      (totals) => totals && this.showTotals(id, totals),
    );
  }

  protected rememberMethod(id: number): void {
    this.storage.set(Storages.contributionPaymentMethod, id, true);
  }

  protected setAnonymous(isAnonymous: boolean): void {
    this.value.IsAnonymous = isAnonymous;
    if (isAnonymous) this.draft.setGiver(null);
  }

  protected setSplit(isSplit: boolean): void {
    this.draft.isSplit = isSplit;
    this.draft.isRowSubmitted = false;
  }

  /** A scanner ends each number with Enter, which must not save a half-typed gift. */
  protected pressEnter(event: Event): void {
    const { id } = event.target as Element;
    // The list has taken the key for the giver that is marked there; what is typed next is the amount.
    if (event.defaultPrevented && id === 'giver') this.giver()?.leave();
    if (this.isScanning) event.preventDefault();
  }

  /** In a split gift, Enter in the amount box adds the line. */
  protected enterAmount(event: Event): void {
    if (!this.draft.isSplit) return;
    event.preventDefault();
    event.target!.dispatchEvent(new Event('change'));
    this.addLine();
  }

  protected addLine(): void {
    // The box must have been given its amount before it can be emptied.
    this.changeDetector.detectChanges();
    this.draft.addRow();
    // Emptied at the next redraw, it would lose the first digits of the next amount.
    this.changeDetector.detectChanges();
  }

  protected fundName(id: number): string {
    return this.funds.find(({ Key }) => Key === id)?.Value ?? '';
  }

  private showDefaults(start: ContributionVm): void {
    const { Model, Lists } = start;
    this.methods = Lists.MethodsList.map((row) => row.Model);
    this.funds = Lists.FundsList;
    this.batches = Lists.BatchesList;
    this.totals = start.ContributionsSummary;
    const remembered = this.storage.get<number>(Storages.contributionPaymentMethod, true);
    const PaymentMethodId = this.methods.find(({ Id }) => Id === remembered)?.Id ?? Model.PaymentMethodId;
    Object.assign(this.value, { BatchId: Model.BatchId, Date: Model.Date, PaymentMethodId });
    this.draft.fundId = Math.max(Model.ContributionFunds[0]?.FundId ?? 0, 0) || null;
    this.afterInit.emit(start);
  }

  private loadGift(): void {
    this.requests.loadRecord(this.service.editContribution(this.contributionId), (edited) => {
      if (!edited) return;
      this.draft.show(edited);
      this.isLoaded = true;
      this.chooseBatch(edited.Model.BatchId);
    });
  }

  private showTotals(id: number, totals: ContributionsSummary): void {
    // Another batch may have been chosen meanwhile.
    if (id !== this.value.BatchId) return;
    // What was asked for before this gift was stored knows nothing of it.
    this.loadingTotals?.unsubscribe();
    this.totals = totals;
    this.batchUpdated.emit({ id, ...totals });
  }

  private async focusFirst(selector = 'input:enabled'): Promise<void> {
    await nextRender(this.injector);
    this.element.querySelector<HTMLElement>(selector)?.focus();
  }
}
