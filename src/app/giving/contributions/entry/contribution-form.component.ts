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
import { type Observable, of, type Subscription, switchMap } from 'rxjs';
import { Storages } from '@app/core/constants/storage-keys';
import type { RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { lastPress } from '@app/core/layers/first-heard';
import { pressCount } from '@app/core/layers/press-count';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { settings } from '@app/core/settings/settings';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { nextRender } from '@app/core/utilities/next-render';
import { plainText } from '@app/core/utilities/spelling.utility';
import { wholeName } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { type EntryForm, type EntryRow, EntryRowsComponent } from '@app/shared/requests/entry-rows.component';
import { refusal } from '@app/shared/requests/refusal';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { forgetUnfinishedTexts, isSaveHeldUp } from '@app/shared/requests/unfinished-fields';
import { ManageEnvelopeComponent } from '../books/manage-envelope.component';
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
    EntryRowsComponent,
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
  providers: [PnCurrencyPipe],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionFormComponent implements OnInit {
  @Input() contributionId = 0;
  @Input() viewMode = false;
  @Output() readonly viewModeChange = new EventEmitter<boolean>();
  @Output() readonly addOrUpdateContribution = new EventEmitter<void>();

  readonly requests = new ScreenRequests(inject(DestroyRef));
  isLoaded = false;

  protected draft = new GiftDraft();
  protected readonly dates = inject(DateFormatService);
  protected readonly pressCount = pressCount;
  protected readonly smallestAmount = SMALLEST_AMOUNT;
  protected readonly hasScanner = settings.churchServicesWithEnvelopeScanner.includes(
    inject(PnNavigation).CurrentChurchServiceId,
  );
  protected isScanning = false;
  protected methods: ContributionMethodDto[] = [];
  protected funds: KeyValue<number, string>[] = [];
  protected batches: KeyValue<number, string>[] = [];
  protected totals: ContributionsSummary | null = null;
  /** The service's defaults. */
  private usual = {} as ContributionDto;
  private readonly openedOn = this.deviceDay;

  protected readonly rights = inject(PermissionService).holders.contributions;
  private readonly currency = inject(PnCurrencyPipe);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly translate = inject(TranslateService);
  private readonly service = inject(ContributionsService);
  private readonly hub = inject(ModalCommunication);
  private readonly storage = inject(LocalStorageWrapper);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly giver = viewChild(GiverFieldComponent);
  private readonly form = viewChild.required(NgForm);
  private loadingTotals?: Subscription;
  /** What comes next, while an earlier gift is corrected. */
  private next?: GiftDraft;
  readonly entries = viewChild.required<EntryRowsComponent<GiftDraft>>(EntryRowsComponent);
  protected readonly series: EntryForm<GiftDraft> = {
    isBegun: () => this.isBegun,
    show: (gift) => {
      // The fields must have been given what was typed last before they can be given something else.
      this.changeDetector.detectChanges();
      const { batch } = this.draft;
      const next = this.next ?? this.draft.next(this.today);
      this.next = gift ? next : undefined;
      this.draft = gift?.copy() ?? next;
      if (batch.id !== this.draft.batch.id) this.loadTotals();
      forgetUnfinishedTexts();
      this.giver()?.combo().close();
      this.changeDetector.detectChanges();
      this.element.querySelector<HTMLElement>('input:enabled')?.focus();
    },
    showsStoredFor: 5000,
  };

  get batch(): GiftDraft['batch'] {
    return (this.next ?? this.draft).batch;
  }

  /** The service's, until the device's day ends: the page may be open overnight. */
  protected get today(): string {
    return this.deviceDay === this.openedOn ? this.usual.Date : this.deviceDay;
  }

  private get deviceDay(): string {
    return this.dates.getDateMomentFormat(new Date())!;
  }

  get canCloseBatch(): boolean {
    const { rows } = this.entries();
    const isClosing = rows.some(({ entry, state }) => !entry && state !== 'saved');
    const hasGifts = !isClosing && !!this.totals && this.totals.TotalEntries !== 0;
    return hasGifts || rows.some(({ entry }) => entry?.batch === this.batch);
  }

  /** An amount or a date is handed on only when its field is left. */
  get isBegun(): boolean {
    return this.draft.isBegun || !!this.element.querySelector<HTMLInputElement>('input:focus')?.value;
  }

  protected get isCheck(): boolean {
    return this.methods.find(({ Id }) => Id === this.draft.gift.PaymentMethodId)?.MethodType === ContributionMethodType.Check;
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
    const entries = this.entries();
    if (isSaveHeldUp(this.element) || entries.isFormEmptied) return;
    if (!draft.submit()) {
      this.form().control.markAllAsTouched();
      return void this.focusFirst('mat-form-field:has(mat-error) :is(input, [role=combobox])');
    }
    draft.gift.Date ??= this.today;
    let isSentAgain = false;
    const accepted = ({ ResultData }: JsonActionResult<ContributionsSummary>) => {
      this.addOrUpdateContribution.emit();
      // The answer may be the first one, whose totals know nothing of the gifts since.
      if (isSentAgain) this.loadTotals();
      else this.showTotals(draft.batch.id, ResultData);
    };
    const send = (options: RequestOptions, mayBeStored = false) => {
      isSentAgain = mayBeStored;
      return this.save(draft, options, mayBeStored);
    };
    if (draft.gift.Id) this.requests.save(this.save(draft), accepted);
    else entries.add({ name: this.nameOf(draft), entry: draft, send, accepted });
  }

  /** Finds out who gave, unless somebody was chosen: a quick typist doesn't wait for the list. */
  private save(
    draft: GiftDraft,
    options?: RequestOptions,
    mayBeStored = false,
  ): Observable<JsonActionResult<ContributionsSummary>> {
    const { service } = this;
    const { gift, giverText, envelopeNumber } = draft;
    const update = () =>
      service.editContribution(gift.Id).pipe(switchMap((stored) => service.saveContribution(draft.toUpdate(stored))));
    const save = () => (gift.Id ? update() : service.saveContribution(draft.toSave(), options));
    if (draft.isGiverKnown || mayBeStored) return save();
    if (envelopeNumber)
      return service.envelopeNumberAvailable(envelopeNumber).pipe(
        switchMap(({ ResultData: isKnown }) => {
          draft.isEnvelopeInvalid = !isKnown;
          return isKnown ? save() : of(refusal<never>('contributions.invalidEnvelopNumberMsg'));
        }),
      );
    return service.listMembersForContributions(giverText).pipe(
      switchMap((people) => {
        const typed = plainText(giverText);
        const [found, ...others] = (people ?? []).filter((one) => plainText(one.MemberFullName).startsWith(typed));
        const isMeant = found && !others.length && wholeName(found.MemberFullName) === wholeName(giverText);
        if (!isMeant) return of(refusal<never>('validationsMsg.notInList'));
        draft.setGiver(found);
        return save();
      }),
    );
  }

  /** Fund, method, date and batch stay for the next gift: where they aren't the usual ones, they are to be seen. */
  private nameOf({ gift, batch, giverText, total, isSplit, lines, fundId }: GiftDraft): string {
    const { usual } = this;
    const giver = gift.IsAnonymous ? this.translate.instant('contributions.anonymous') : giverText;
    const funds = isSplit ? lines.map(({ FundId }) => FundId) : [fundId!];
    const isUsualFund = funds.every((id) => id === usual.ContributionFunds[0]?.FundId);
    return [
      giver,
      this.currency.transform(total, null, true),
      isUsualFund ? '' : funds.map((id) => this.fundName(id)).join(', '),
      gift.PaymentMethodId === usual.PaymentMethodId ? '' : this.methods.find(({ Id }) => Id === gift.PaymentMethodId)?.Name,
      gift.Date === this.today ? '' : this.dates.getDateFormat(gift.Date),
      batch.id === usual.BatchId ? '' : this.batches.find(({ Key }) => Key === batch.id)?.Value,
    ]
      .filter(Boolean)
      .join(' · ');
  }

  /** For a number that nobody has yet. */
  protected addEnvelope(draft: GiftDraft, row?: EntryRow<GiftDraft>): void {
    const data = { envelopeNumber: draft.envelopeNumber };
    const dialog = this.dialogs.openDialog<unknown, number>(ManageEnvelopeComponent, data, 'md');
    this.requests.listen(dialog.afterClosed(), (saved) => {
      if (typeof saved !== 'number') return;
      Object.assign(draft, { giverText: String(saved), isEnvelopeInvalid: false });
      if (!row) return;
      row.name = this.nameOf(draft);
      this.entries().tryAgain(row);
    });
  }

  editForm(): void {
    this.viewMode = false;
    this.viewModeChange.emit(false);
  }

  /** The gifts that are typed from now on go into the new batch, whenever it is opened. */
  createBatch(): void {
    if (!this.canCloseBatch) return;
    const closed = this.batch;
    const opened = ((this.next ?? this.draft).batch = { id: closed.id });
    this.usual.BatchId = closed.id;
    const batch = { Date: this.dates.getDateMomentFormat(new Date())!, Id: 0, Name: '' };
    this.entries().add({
      entry: null,
      name: this.translate.instant('contributions.closeBatchAndNew'),
      send: (options) => this.service.saveBatches(batch, closed.id, options),
      accepted: ({ ResultData: { Id, Name } }: JsonActionResult<BatchDto>) => {
        this.usual.BatchId = opened.id = Id;
        this.totals = { TotalEntries: 0, TotalAmount: '' };
        this.batches = [{ Key: Id, Value: Name }, ...this.batches.filter(({ Key }) => Key !== Id)];
        this.loadTotals();
        this.hub.announcerefreshContributionsPageLists();
      },
    });
    // At once: half of an envelope's number would be another envelope.
    this.element.querySelector<HTMLElement>('input:enabled')?.focus();
  }

  protected chooseBatch(id: number): void {
    this.draft.batch = { id };
    this.loadTotals();
  }

  private loadTotals(): void {
    const { id } = this.draft.batch;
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
    this.draft.gift.IsAnonymous = isAnonymous;
    if (isAnonymous) this.draft.setGiver(null);
  }

  /** Tab leads from the giver to the switch, but the amount is what is typed next: only Space turns the switch. */
  protected goOnToAmount(event: KeyboardEvent): void {
    const isEnter = event.key === 'Enter';
    if (isEnter) event.preventDefault();
    // What is typed arrives there.
    if (isEnter || /^\S$/u.test(event.key)) this.giver()?.leave();
  }

  protected setSplit(isSplit: boolean): void {
    this.draft.isSplit = isSplit;
    this.draft.isRowSubmitted = false;
  }

  /** Enter after the giver leads to the amount, unless that was typed before: then only a name that the list has given is seen first. */
  protected pressEnter(event: Event): void {
    // A scanner ends each number with it, which must not save a half-typed gift.
    if (this.isScanning) return event.preventDefault();
    const { draft } = this;
    const giver = this.giver();
    const isAmountMissing = !draft.amount && !draft.lines.length;
    const isNaming = giver?.typed ? isAmountMissing || event.defaultPrevented : draft.gift.IsAnonymous;
    if ((event.target as Element).id !== 'giver' || !isNaming) return;
    event.preventDefault();
    giver?.leave();
  }

  /** In a split gift, Enter in the amount box adds the line. When all are there and the box is empty, it saves as elsewhere. */
  protected enterAmount(event: Event): void {
    const { draft } = this;
    if (!draft.isSplit) return;
    event.target!.dispatchEvent(new Event('change'));
    // A key that is held down comes again.
    if (!draft.amount && draft.lines.length && !(event as KeyboardEvent).repeat) return;
    event.preventDefault();
    this.addLine();
  }

  protected addLine(): void {
    // Only the amount: what is typed next must not arrive in an unreadable date.
    if (isSaveHeldUp(this.element.querySelector('div:has(> .amount)')!)) return;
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
    this.draft.batch = { id: Model.BatchId };
    this.usual = { ...Model, Date: this.dates.getDateMomentFormat(Model.Date)! };
    // On a slow line, a note or a date may have been typed before the defaults came.
    const { gift } = this.draft;
    this.draft.gift = { ...Model, ...gift, Id: 0, PaymentMethodId, Date: gift.Date };
    this.draft.fundId = Math.max(Model.ContributionFunds[0]?.FundId ?? 0, 0) || null;
  }

  private loadGift(): void {
    this.requests.loadRecord(this.service.editContribution(this.contributionId), (edited) => {
      if (!edited) return;
      this.draft.show(edited);
      this.isLoaded = true;
      this.loadTotals();
    });
  }

  private showTotals(batchId: number, totals: ContributionsSummary): void {
    // Another one may have been chosen meanwhile.
    if (batchId !== this.draft.batch.id) return;
    // What was asked for before this gift was stored knows nothing of it.
    this.loadingTotals?.unsubscribe();
    this.totals = totals;
  }

  private async focusFirst(selector = 'input:enabled'): Promise<void> {
    await nextRender(this.injector);
    const field = this.element.querySelector<HTMLElement>(selector);
    field?.focus();
    // Some messages are about two fields, and stand below both.
    if (!field) this.element.querySelector('small[role=alert]')?.scrollIntoView({ block: 'center' });
  }
}
