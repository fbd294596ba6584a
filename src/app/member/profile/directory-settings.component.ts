import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';
import type { MemberDirectorySettingsVm } from '../directory/directory-records';
import { MemberDirectoryService } from '../directory/member-directory.service';

/** Whether other members see the person, and what of them. Its data is the person's id. */
@Component({
  imports: [
    FormsModule,
    MatCheckbox,
    MatSlideToggle,
    MobileActionDirective,
    ModalTemplateComponent,
    ToggleCheckMarkComponent,
    TranslatePipe,
  ],
  templateUrl: './directory-settings.component.html',
  styles: `
    h3 {
      margin-block: 0 var(--space-2);
      font-size: var(--text-m);
    }

    .dimmed pn-toggle-check-mark {
      opacity: 0.6;
    }

    .dimmed {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DirectorySettingsComponent extends OperationDialog<number> {
  private readonly service = inject(MemberDirectoryService);

  readonly model = {
    settings: {
      MemberId: this.data,
      HideMeFromMemberDirectory: true,
      MemberDirectoryFieldSettings: [],
    } as MemberDirectorySettingsVm,
    canEdit: inject(MemberSecurityService).canAddOrEditField(MemberFields.HideFromMemberDirectory, false),
    isLoaded: false,
    isEditing: false,
  };

  constructor() {
    super();
    this.requests.load(this.service.getMemberDirectorySettings(this.data), (settings) => {
      if (settings) Object.assign(this.model, { settings, isLoaded: true });
    });
  }

  protected saveSettings(): void {
    this.perform(this.service.updateMemberDirectorySettings(this.model.settings));
  }
}
