import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { FormControl, FormGroup, FormsModule, ReactiveFormsModule } from '@angular/forms';
import type { MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { KeyValue } from '@app/core/data/key-value';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { leadsToUnfinishedField } from '@app/shared/requests/unfinished-fields';
import { MemberIndexService } from './member-index.service';
import type { MemberListFilter } from './member-index-criteria';

type SavedFilters = KeyValue<number, string>[];

/** Keeps searches of the people page under a name: one is chosen from a list, a new one saved, an old one deleted. */
@Component({
  selector: 'pn-saved-searches',
  imports: [
    DisableButtonFormSubmitDirective,
    FieldErrorComponent,
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './saved-searches.component.html',
  styleUrl: './saved-searches.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SavedSearchesComponent {
  /** The newest first. */
  @Input({ required: true }) savedFilters!: SavedFilters;
  /** The one in force; 0 is none. */
  @Input({ required: true }) selectedFilterId!: number;
  /** Gives the search that would be saved. */
  @Input({ required: true }) currentFilter!: () => MemberListFilter;
  @Output() readonly savedFiltersChange = new EventEmitter<SavedFilters>();
  @Output() readonly selectedFilterIdChange = new EventEmitter<number>();
  @Output() readonly loaded = new EventEmitter<MemberListFilter>();
  @Output() readonly cleared = new EventEmitter<void>();

  readonly saveSearchForm = new FormGroup({
    name: new FormControl('', { nonNullable: true, validators: Validators.requiredValidators }),
  });
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly notifications = inject(NotificationsUtility);
  private readonly service = inject(MemberIndexService);
  private readonly dialogs = inject(DialogService);
  private readonly translate = inject(TranslateService);
  private readonly none = new KeyValue(0, this.translate.instant('membersPage.advancedSearch.useSavedFilter'));
  private loading?: Subscription;
  private saveSearchDialogRef?: MatDialogRef<unknown>;
  private manageSearchDialogRef?: MatDialogRef<unknown>;
  @ViewChild('saveReportDialogTemplate') private readonly saveTemplate!: TemplateRef<unknown>;
  @ViewChild('manageSavedReportsDialog') private readonly manageTemplate!: TemplateRef<unknown>;

  get choices(): SavedFilters {
    return [this.none, ...this.savedFilters];
  }

  /** There is one that can be deleted: any but the one in force. */
  get canManage(): boolean {
    return this.savedFilters.some(({ Key }) => Key !== this.selectedFilterId);
  }

  onSelectedSearchChanged(id: number): void {
    this.loading?.unsubscribe();
    this.selectedFilterIdChange.emit(id);
    if (!id) return this.cleared.emit();
    const previous = this.selectedFilterId;
    const goBack = () => this.selectedFilterIdChange.emit(previous);
    this.loading = this.requests.ask(
      this.service.getFilterById(id),
      (filter) => {
        if (filter) return this.loaded.emit(filter);
        // Somebody has deleted it meanwhile.
        goBack();
        this.savedFiltersChange.emit(this.savedFilters.filter(({ Key }) => Key !== id));
        this.notifications.showMessage(this.translate.instant('membersPage.advancedSearch.savedSearchGone'), 'error');
      },
      goBack,
    );
  }

  openSaveReportPopup(): void {
    if (leadsToUnfinishedField()) return;
    this.saveSearchForm.reset();
    this.saveSearchDialogRef = this.dialogs.openTemplate(this.saveTemplate, 'md');
  }

  saveChurchServiceReport(): void {
    const Name = this.saveSearchForm.getRawValue().name.trim();
    if (this.saveSearchForm.invalid) return;
    this.requests.save(this.service.saveChurchServiceReport({ Name, Parameters: this.currentFilter() }), ({ ResultData: id }) => {
      if (!id) return;
      this.savedFiltersChange.emit([new KeyValue(id, Name), ...this.savedFilters]);
      this.closeSaveSearchDialog();
    });
  }

  closeSaveSearchDialog(): void {
    this.saveSearchDialogRef?.close();
  }

  manageSavedReports(): void {
    this.manageSearchDialogRef = this.dialogs.openTemplate(this.manageTemplate, 'md');
  }

  closeManageSearchDialog(): void {
    this.manageSearchDialogRef?.close();
  }

  deleteCustomReport(id: number): void {
    this.requests.confirmAndSave(
      { msgKey: 'membersPage.advancedSearch.deleteavedSearcheConfirmMsg' },
      () => this.service.deleteCustomReport(id),
      ({ ResultData: isDeleted }) => isDeleted && this.savedFiltersChange.emit(this.savedFilters.filter(({ Key }) => Key !== id)),
    );
  }
}
