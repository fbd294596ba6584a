import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import type { FamilyRole } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';

/** What a person is in the family, in words; nothing for someone who is in none. */
@Component({
  selector: 'pn-family-relation',
  template: `{{ text }}`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FamilyRelationComponent {
  @Input({ required: true }) familyRole!: FamilyRole;
  private readonly roles = inject(TranslateService).getFamilyRoleList();

  get text(): string {
    return this.roles.find(({ Value }) => Value === this.familyRole)?.Key ?? '';
  }
}
