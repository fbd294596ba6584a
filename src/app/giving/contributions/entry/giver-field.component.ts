import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { inLatinDigits } from '@app/core/formats/date-pattern';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { type ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ContributionsService } from '../contributions.service';
import { GiftDraft } from './gift-draft';

/** Finds who gave, by name or by envelope number. */
@Component({
  selector: 'pn-giver-field',
  imports: [ComboBoxComponent, FieldLabelComponent, SrcDirective, TranslatePipe],
  template: `
    <lbl for="giver" [required]="!draft.gift.IsAnonymous" [label]="'contributions.personOrEnvelopNumber' | translate" />
    <div class="d-flex align-items-start gap-2">
      <pn-combobox
        id="giver"
        class="flex-fill"
        preventAddNewValue
        formHeedsLookUp
        textField="MemberFullName"
        valueField="MemberId"
        [placeholder]="(draft.gift.IsAnonymous ? 'contributions.anonymous' : 'contributions.nameOrNumber') | translate"
        [template]="entry"
        [additions]="additions"
        [errorKey]="
          draft.isEnvelopeInvalid
            ? 'contributions.invalidEnvelopNumberMsg'
            : draft.isSubmitted && !draft.gift.IsAnonymous && !draft.giverText
              ? 'validationsMsg.required'
              : ''
        "
        [(pnModel)]="draft.giverId"
        [(pnText)]="draft.giverText"
        (pnTextChange)="heed($event)"
        (input)="heed(typed)"
        (read)="lookUp($event)"
      />
      <ng-content />
    </div>
    <ng-template #entry let-item>
      @if (item.MemberPhoto) {
        <img alt="" [pnSrc]="item.MemberPhoto" />
      }
      <bdi>{{ item.MemberDisplayName }}</bdi>
    </ng-template>
  `,
  styles: `
    img {
      width: 1.75rem;
      height: 1.75rem;
      margin-inline-end: var(--space-2);
      border-radius: var(--corner-full);
      object-fit: cover;
      vertical-align: middle;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GiverFieldComponent {
  @Input({ required: true }) draft!: GiftDraft;

  protected readonly additions = this.listAdditions();
  readonly combo = viewChild.required(ComboBoxComponent);
  private readonly service = inject(ContributionsService);
  private readonly modals = inject(PnModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.requests.listen(inject(ModalCommunication).membersChangeAnnounced$, (change) => {
      const { Key, Value } = (change?.result?.ResultData ?? {}) as Partial<KeyValue<number, string>>;
      if (!Key || !Value || this.draft.gift.IsAnonymous || this.draft.isGiverMeant) return;
      this.draft.setGiver({
        MemberId: Key,
        MemberDisplayName: Value,
        MemberFullName: Value,
        MemberPhoto: Paths.DefaultPhoto,
        IsContact: true,
      });
      this.draft.addedGiver = Value;
    });
  }

  get typed(): string {
    return inLatinDigits(String(this.combo().box.value ?? '').trim());
  }

  protected lookUp({ text = '', callBack, answerWith }: ItemsRequest): void {
    const { draft } = this;
    const typed = inLatinDigits(text.trim());
    if (/^\d+$/.test(typed)) this.findEnvelope(typed, callBack);
    else if (!typed && draft.contributor && draft.contributor.MemberId === draft.giverId) callBack([draft.contributor]);
    else answerWith(this.service.listMembersForContributions(typed));
  }

  leave(): void {
    this.combo().close();
    document.getElementById('amount')?.focus();
  }

  /** Whoever is typed in takes the place of "Anonymous". */
  protected heed(text: string): void {
    if (text) this.draft.gift.IsAnonymous = false;
    this.draft.isEnvelopeInvalid = false;
  }

  private listAdditions() {
    const { members, contacts } = inject(PermissionService).holders;
    const open = (url: string) => () => {
      this.draft.gift.IsAnonymous = false;
      this.combo().clear();
      // It has the focus again after the dialog.
      this.leave();
      this.modals.openModal(url, false);
    };
    return [
      ...(members.add ? [{ textKey: 'member.addMember', open: open(Actions.Core.Member.newMember) }] : []),
      ...(contacts.add ? [{ textKey: 'member.addContact', open: open('manageContact/0') }] : []),
    ];
  }

  private findEnvelope(number: string, callBack: ItemsRequest['callBack']): void {
    const answered = ({ ResultData: isKnown }: JsonActionResult<boolean>) => {
      callBack([]);
      // Typing has gone on, or the gift is on its way already.
      if (this.typed !== number) return;
      const combo = this.combo();
      combo.close();
      combo.pick({ MemberId: `envelopNumber${number}`, MemberDisplayName: number, MemberFullName: number, MemberPhoto: null });
      this.draft.isEnvelopeInvalid = !isKnown;
    };
    this.requests.ask(this.service.envelopeNumberAvailable(Number(number)), answered, () => callBack([], true));
  }
}
