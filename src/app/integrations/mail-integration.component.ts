import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { NgForm } from '@angular/forms';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Regex } from '@app/core/constants/regex';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { IntegrationService } from './integration.service';
import { type MailChimpIntegrationDto, type MailChimpListsVm, MailChimpSyncType } from './integration-records';

const NO_CHOICE: MailChimpIntegrationDto = { ListId: '', TagId: null, SyncType: null, SelectedGroups: [] };

/** Chooses the mailing list and the people who are copied into it. */
@Component({
  selector: 'app-mail-integration',
  imports: [
    DialogActionsComponent,
    FormsModule,
    MatInputModule,
    SELECT,
    ModalTemplateComponent,
    MultiSelectComponent,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate
    ><ng-container ngProjectAs="[title]">{{ 'integration.mailchimp.title' | translate }}</ng-container>
    <form #form="ngForm" content class="d-grid" (ngSubmit)="save(form)">
      <p class="pn-notice bad">{{ 'integration.mailchimp.warning' | translate }}</p>
      <div class="d-flex align-items-baseline gap-2">
        <mat-form-field class="flex-grow-1"
          ><mat-label>{{ 'integration.apiKey' | translate }}</mat-label
          ><input
            #key="ngModel"
            matInput
            name="key"
            [pattern]="notBlank"
            type="password"
            autocomplete="new-password"
            required
            [readonly]="!!data.apiKey"
            [(ngModel)]="apiKey"
          /><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
        >
        @if (!data.apiKey) {
          <button type="button" class="btn btn-outline-primary" (click)="key.control.markAsTouched(); connect()">
            {{ 'integration.mailchimp.connect' | translate }}
          </button>
        }
      </div>
      <mat-form-field
        ><mat-label>{{ 'integration.mailchimp.audience' | translate }}</mat-label
        ><mat-select name="list" required [disabled]="!lists" [(ngModel)]="choice.ListId" (selectionChange)="choice.TagId = null">
          @for (list of lists?.MailChimpLists; track list) {
            <mat-option [value]="list.Id">{{ list.Name }}</mat-option>
          }</mat-select
        ><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
      >
      @if (tags.length) {
        <mat-form-field class="mb-3" subscriptSizing="dynamic"
          ><mat-label>{{ 'integration.mailchimp.tags' | translate }}</mat-label
          ><mat-select name="tag" [(ngModel)]="choice.TagId"
            ><mat-option [value]="null">{{ 'integration.mailchimp.selectTag' | translate }}</mat-option>
            @for (tag of tags; track tag) {
              <mat-option [value]="tag.Key">{{ tag.Value }}</mat-option>
            }</mat-select
          ><mat-hint>{{ 'integration.mailchimp.tagHint' | translate }}</mat-hint></mat-form-field
        >
      }
      <mat-form-field
        ><mat-label>{{ 'integration.mailchimp.linkAudience' | translate }}</mat-label
        ><mat-select name="type" required [disabled]="!lists?.MailChimpLists?.length" [(ngModel)]="choice.SyncType"
          ><mat-option [value]="types.All">{{ 'forms.filter.All' | translate }}</mat-option
          ><mat-option [value]="types.Groups">{{ 'integration.mailchimp.groups' | translate }}</mat-option></mat-select
        ><mat-error>{{ 'validationsMsg.required' | translate }}</mat-error></mat-form-field
      >
      @if (choice.SyncType === types.Groups) {
        <label class="pn-label" id="mail-groups-label" for="mail-groups">
          {{ 'integration.mailchimp.groups' | translate }} <span class="text-red" aria-hidden="true">*</span>
        </label>
        <pn-multiSelect
          id="mail-groups"
          [dataSource]="lists?.AccountGroups"
          [pnModel]="choice.SelectedGroups"
          [errorKey]="isSubmitted && lacksGroups ? 'validationsMsg.required' : ''"
          (pnModelChange)="choice.SelectedGroups = $event ?? []"
        />
      }
    </form>
    <pn-dialog-actions actions [isBusy]="requests.isSaving" (cancelled)="closeDialog()" (confirmed)="save(form)"
  /></pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MailIntegrationComponent extends OperationDialog<{ apiKey?: string | null }> {
  protected readonly types = MailChimpSyncType;
  protected apiKey = this.data.apiKey ?? '';
  protected lists?: MailChimpListsVm;
  protected choice = { ...NO_CHOICE };
  protected isSubmitted = false;
  protected readonly notBlank = Regex.nonWhiteSpace;
  private readonly service = inject(IntegrationService);

  constructor() {
    super();
    this.connect();
  }

  protected get tags() {
    return this.lists?.MailChimpLists.find(({ Id }) => Id === this.choice.ListId)?.Tags ?? [];
  }

  protected get lacksGroups(): boolean {
    return this.choice.SyncType === MailChimpSyncType.Groups && !this.choice.SelectedGroups.length;
  }

  protected connect(): void {
    if (!this.apiKey.trim()) return;
    this.requests.ask(this.service.connectMailChimp(this.apiKey), (lists) => {
      if (!lists) return;
      this.lists = lists;
      const saved = lists.MailChimpIntegrationDto;
      this.choice = {
        ListId: saved?.ListId ?? '',
        TagId: Number(saved?.TagId) || null,
        SyncType: Number(saved?.SyncType) || null,
        SelectedGroups: saved?.SelectedGroups ?? [],
      };
    });
  }

  /** Without its lists there is nothing to save yet but the key. */
  protected save(form: NgForm): void {
    if (!this.lists) {
      form.controls['key'].markAsTouched();
      return this.connect();
    }
    form.control.markAllAsTouched();
    this.isSubmitted = true;
    if (!form.valid || !this.choice.ListId || !this.choice.SyncType || this.lacksGroups) return;
    this.perform(this.service.SyncMembersToMailChimp({ ...this.choice, ApiKey: this.apiKey }), () =>
      this.closeDialog({ apiKey: this.apiKey }),
    );
  }
}
