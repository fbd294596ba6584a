import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ControlContainer, FormGroupDirective } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ProfileBlock } from './profile-block';
import { ReadOnlyValueComponent } from './read-only-value.component';

/** The groups that the person belongs to. */
@Component({
  selector: 'pn-profile-groups',
  imports: [FieldLabelComponent, MultiSelectComponent, ReadOnlyValueComponent, TranslatePipe],
  templateUrl: './profile-groups.component.html',
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ProfileGroupsComponent extends ProfileBlock {
  protected get groupsText(): string {
    const ids = this.member.SelectedGroupsIds ?? [];
    const names = (this.form.data.MemberGroups ?? []).filter(({ Key }) => ids.includes(Key)).map(({ Value }) => Value);
    return names.join(', ') || this.translate.instant('common.noGroup');
  }
}
