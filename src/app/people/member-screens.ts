export { FamilyRelationComponent } from './family/family-relation.component';
export { MemberDataComponent } from './profile/member-data.component';
