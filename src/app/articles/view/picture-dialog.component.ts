import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { appInjector } from '@app/core/base/app-injector';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';

@Component({
  imports: [ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <div title>{{ 'blogPage.preview' | translate }}</div>
    <div content class="text-center"><img class="mw-100" alt="" [src]="picture" /></div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PictureDialogComponent {
  protected readonly picture = inject<string>(MAT_DIALOG_DATA);
}

export function showPicture(address: string): void {
  appInjector.get(DialogUtilityService).openDialog(PictureDialogComponent, address, 'lg');
}
