/*
 * Edits the member directory part of a role. The switch and the visibility are plain values, so
 * they go back to the parent through outputs; the fields are shared objects, and a change to one
 * is at once a change to the role. The helpers decide for which field a birthdate format is
 * offered and under which name it appears.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { MemberDirectoryVisibilityType, MemberFieldKey } from '@app/core/enums/enums';
import { LookupsService } from '@app/people';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ToggleCheckMarkComponent } from '@app/shared/toggles/toggle-check-mark.component';
import { RightBoxComponent } from './right-box.component';
import type { RoleMemberFieldDto } from './role-records';

/** Whether members see each other, whom, and by which fields. The fields are changed in place. */
@Component({
  selector: 'pn-manage-role-directory',
  imports: [
    IconComponent,
    MatMenuModule,
    MatRadioModule,
    MatSlideToggle,
    RightBoxComponent,
    ToggleCheckMarkComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-role-directory.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageRoleDirectoryComponent {
  @Input() isView = false;
  /**
   * The editor passes a filtered array, but its elements are the role's own field records.
   * Replacing one by a copy would lose the change on saving.
   */
  @Input() directoryFields: RoleMemberFieldDto[] = [];
  @Input() enableMemberDirectory = false;
  @Input() memberDirectoryVisibility = MemberDirectoryVisibilityType.Account;
  /**
   * Named like the input plus "Change", which is what Angular's two-way binding requires; the same
   * holds for the next output.
   */
  @Output() readonly enableMemberDirectoryChange = new EventEmitter<boolean>();
  @Output() readonly memberDirectoryVisibilityChange = new EventEmitter<MemberDirectoryVisibilityType>();

  protected readonly formats = inject(LookupsService).birthdateFormatsList;
  protected readonly visibilities = [
    { value: MemberDirectoryVisibilityType.Account, textKey: 'memberAccess.allowMemberOnSameAccount' },
    { value: MemberDirectoryVisibilityType.Groups, textKey: 'memberAccess.allowMemberOnSameGroup' },
  ];

  /**
   * A format matters just for a checked birthdate field that can be edited. The key is compared
   * with both the enum and the constant, and either match is enough.
   */
  protected hasFormat(field: RoleMemberFieldDto): boolean {
    const isBirthDate = field.FieldKey === MemberFieldKey.BirthDate || field.FieldKey === MemberFields.BirthDate;
    return !this.isView && field.IsMemberDirectoryChecked && isBirthDate;
  }

  /**
   * Gives an empty text when the field has no format or one that the list doesn't contain.
   */
  protected formatName(field: RoleMemberFieldDto): string {
    return this.formats.find(({ Key }) => Key === field.BirthdateFormat)?.Value ?? '';
  }
}
