import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ZipCodeLabelComponent } from '../address/zip-code-label.component';
import { FontSize, MailingLabelOptions } from './export-options';

@Component({
  selector: 'pn-mailing-labels-options',
  imports: [FormsModule, MatCheckbox, SelectComponent, TranslatePipe, ZipCodeLabelComponent],
  template: `
    <pn-select class="mb-2" [label]="'exportDialog.fontSize' | translate" [list]="fontSizesList" [(ngModel)]="options.fontSize" />
    <mat-checkbox [checked]="groupByFamily" (change)="groupByFamilyChange.emit((groupByFamily = $event.checked))">{{
      'exportDialog.groupByFamily' | translate
    }}</mat-checkbox>
    @if (isEnvelopNumberVisible && rights.contributions.envelopes) {
      <mat-checkbox [(ngModel)]="options.includeEnvelopNumber">{{
        'exportDialog.includeEnvelopNumber' | translate
      }}</mat-checkbox>
    }
    @if (isZipCodeShown) {
      <mat-checkbox [(ngModel)]="options.sortByZipCode"
        >{{ 'quickAttendancePage.filterSortBy' | translate }} <pn-zip-code
      /></mat-checkbox>
    }
  `,
  host: { class: 'd-flex flex-column' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MailingLabelsOptionsComponent {
  /** Changed in place. */
  @Input({ required: true }) options!: MailingLabelOptions;
  @Input() groupByFamily = false;
  @Input() isEnvelopNumberVisible = true;
  @Output() readonly groupByFamilyChange = new EventEmitter<boolean>();

  protected readonly rights = inject(PermissionService).holders;
  protected readonly isZipCodeShown = inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.ZipCode);
  protected readonly fontSizesList = Object.values(FontSize)
    .filter((size) => typeof size === 'number')
    .map((size) => ({ Key: size, Value: `${size}px` }));
}
