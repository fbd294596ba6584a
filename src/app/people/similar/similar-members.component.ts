import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { SimilarMemberItem } from '../records/similar-member-item';

/** The people found for one field, under that field; nothing while there are none. */
@Component({ selector: 'pn-similar-members', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class SimilarMembersComponent {
  @Input() members: SimilarMemberItem[] = [];
}
