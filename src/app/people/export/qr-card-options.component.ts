import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { FileSize } from '@app/core/constants/limits';
import { Globals } from '@app/core/state/globals';
import { isEmptyImage } from '@app/core/utilities/is-empty-image';
import { ColorPickerComponent } from '@app/shared/color-picker/color-picker.component';
import type { UploaderOptions } from '@app/shared/upload/upload-records';
import { UploaderComponent } from '@app/shared/upload/uploader.component';
import type { QrCardOptions } from './export-options';
import { QrCardPreviewComponent } from './layouts/qr-card-preview.component';
import type { MemberPrintDto } from './member-print-dto';

/** How the membership cards are to look, tried out on the user's own card. */
@Component({
  selector: 'pn-qr-card-options',
  imports: [ColorPickerComponent, FormsModule, MatCheckbox, QrCardPreviewComponent, TranslatePipe, UploaderComponent],
  templateUrl: './qr-card-options.component.html',
  styleUrl: './format-options.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QrCardOptionsComponent {
  /** Changed in place. */
  @Input({ required: true }) options!: QrCardOptions;
  @Input() groupByFamily = false;
  @Output() readonly groupByFamilyChange = new EventEmitter<boolean>();
  @Output() readonly includePictureChange = new EventEmitter<boolean>();

  private readonly settings = inject(Globals).currentUserSettingsVm!;
  protected readonly showIncludeServiceLogoOption = !isEmptyImage(this.settings.Menu.CurrentServicePhotoPath);
  protected readonly ownCard: MemberPrintDto[] = [
    {
      Id: this.settings.CurrentMembeId ?? 0,
      Name: this.settings.CurrentMemberFullName,
      PhotoPath: this.settings.Menu.LoggedInUserPhotoPath,
      ServiceName: this.settings.CurrentChurchServiceName,
      ServiceLogoPath: this.settings.Menu.CurrentServicePhotoPath,
    },
  ];
  protected readonly manageImg = {
    url: Actions.Core.Member.uploadTempQrBackgroundImage,
    extensions: ['jpg', 'jpeg', 'png', 'gif'],
    maxSize: FileSize.twoMB,
  };
  protected readonly uploadSteps: UploaderOptions = {
    select: () => void (this.options.image = null),
    remove: () => (this.options.image = null),
    success: ({ response }) => (this.options.image = response.Type === 'success' ? String(response.ResultData) : null),
  };
}
