import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The family block's content. The form mounts it while the family is displayed; it finds the form by `inject(ProfileForm)`. */
@Component({ selector: 'pn-member-family', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class MemberFamilyComponent {}
