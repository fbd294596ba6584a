import { Directive, Input } from '@angular/core';

/** Says for all member fields of a form whether it adds a person and whether it only shows one. */
@Directive({ selector: '[pnMemberFieldHost]' })
export class MemberFieldHostDirective {
  @Input('pnMemberFieldHost') isAddMode?: boolean | '';
  @Input() isViewMode?: boolean;
}
