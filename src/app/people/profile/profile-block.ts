import { Directive, inject } from '@angular/core';
import { MemberFields } from '@app/core/constants/fields';
import { TranslateService } from '@app/core/translate/translate.service';
import type { MemberModel } from '../records/member-model';
import { ProfileForm } from './profile-form';

/** The base of the person form's sections that have logic of their own. */
@Directive({ host: { class: 'd-block' } })
export abstract class ProfileBlock {
  protected readonly form = inject(ProfileForm);
  protected readonly translate = inject(TranslateService);
  protected readonly fields = MemberFields;

  protected get member(): MemberModel {
    return this.form.data.Model;
  }
}
