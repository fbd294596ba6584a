import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { type ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ManageEnvelopeComponent } from '../books/manage-envelope.component';
import { ContributionsService } from '../contributions.service';
import { GiftDraft } from './gift-draft';

/** Finds who gave, by name or by envelope number. */
@Component({
  selector: 'pn-giver-field',
  imports: [ComboBoxComponent, FieldLabelComponent, IconComponent, SrcDirective, TranslatePipe],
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
        [placeholder]="'contributions.nameOrNumber' | translate"
        [disabled]="draft.gift.IsAnonymous"
        [template]="entry"
        [footerTmp]="rights.members.add || rights.contacts.add ? footer : null"
        [errorKey]="
          draft.isEnvelopeInvalid
            ? 'contributions.invalidEnvelopNumberMsg'
            : draft.isSubmitted && !draft.hasGiver
              ? 'validationsMsg.required'
              : ''
        "
        [(pnModel)]="draft.giverId"
        [(pnText)]="draft.giverText"
        (pnTextChange)="draft.isEnvelopeInvalid = draft.isEnvelopeInvalid && !!draft.envelopeNumber"
        (input)="draft.isEnvelopeInvalid = false"
        (read)="lookUp($event)"
      />
      <ng-content />
    </div>
    @if (draft.isEnvelopeInvalid && rights.contributions.envelopes) {
      <button type="button" class="btn-link" (click)="addEnvelope()">
        <pn-icon icon="plus" /> {{ 'contributions.addEnvelope' | translate }}
      </button>
    }
    <ng-template #entry let-item>
      @if (item.MemberPhoto) {
        <img alt="" [pnSrc]="item.MemberPhoto" />
      }
      <bdi>{{ item.MemberDisplayName }}</bdi>
    </ng-template>
    <ng-template #footer>
      <div class="d-flex gap-3 px-3 py-2">
        @if (rights.members.add) {
          <button type="button" class="btn-link" (click)="openEditor(newPersonUrl)">
            <pn-icon icon="plus" /> {{ 'member.addMember' | translate }}
          </button>
        }
        @if (rights.contacts.add) {
          <button type="button" class="btn-link" (click)="openEditor('manageContact/0')">
            <pn-icon icon="plus" /> {{ 'member.addContact' | translate }}
          </button>
        }
      </div>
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

  protected readonly rights = inject(PermissionService).holders;
  protected readonly newPersonUrl = Actions.Core.Member.newMember;
  private readonly combo = viewChild.required(ComboBoxComponent);
  private readonly service = inject(ContributionsService);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.requests.listen(inject(ModalCommunication).membersChangeAnnounced$, (change) => {
      const { Key, Value } = (change?.result?.ResultData ?? {}) as Partial<KeyValue<number, string>>;
      if (!Key || !Value) return;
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
    return String(this.combo().box.value ?? '').trim();
  }

  protected lookUp({ text = '', callBack, answerWith }: ItemsRequest): void {
    const { draft } = this;
    const typed = text.trim();
    draft.isEnvelopeInvalid = false;
    if (/^\d+$/.test(typed)) this.findEnvelope(typed, callBack);
    else if (!typed && draft.contributor && draft.contributor.MemberId === draft.giverId) callBack([draft.contributor]);
    else answerWith(this.service.listMembersForContributions(typed));
  }

  get isCompleted(): boolean {
    return this.combo().isCompleted;
  }

  /** What was typed as a name and has no answer yet. */
  get nameToFind(): string {
    return this.combo().isLookingUp && !this.draft.hasGiver ? this.typed : '';
  }

  leave(): void {
    this.combo().close();
    document.getElementById('amount')?.focus();
  }

  protected openEditor(url: string): void {
    // It has the focus again after the dialog.
    this.leave();
    this.modals.openModal(url, false);
  }

  protected addEnvelope(): void {
    const dialog = this.dialogs.openDialog<unknown, number>(
      ManageEnvelopeComponent,
      { envelopeNumber: Number(this.typed) },
      'md',
    );
    this.requests.listen(dialog.afterClosed(), (saved) => typeof saved === 'number' && this.chooseEnvelope(String(saved)));
  }

  private findEnvelope(number: string, callBack: ItemsRequest['callBack']): void {
    const answered = ({ ResultData: isKnown }: JsonActionResult<boolean>) => {
      callBack([]);
      // Typing has gone on, or the gift is saved already.
      if (this.typed !== number) return;
      this.combo().close();
      if (isKnown) this.chooseEnvelope(number);
      else {
        this.combo().commit();
        this.draft.isEnvelopeInvalid = true;
        this.combo().box.markAsTouched();
      }
    };
    this.requests.ask(this.service.envelopeNumberAvailable(Number(number)), answered, () => callBack([], true));
  }

  private chooseEnvelope(number: string): void {
    this.combo().pick({
      MemberId: `envelopNumber${number}`,
      MemberDisplayName: number,
      MemberFullName: number,
      MemberPhoto: null,
    });
    Object.assign(this.draft, { isEnvelopeInvalid: false, knownEnvelope: Number(number) });
  }
}
