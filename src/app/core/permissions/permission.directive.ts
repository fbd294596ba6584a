import { Directive, inject } from '@angular/core';
import { PermissionService } from './permission.service';
import { PermissionHolders } from './permission-table';

/** Gives the class the table's names as its members. */
const PermissionHoldersBase = class {} as new () => PermissionHolders;

/** Hands the user's rights to a template: `<ng-container permission #permission="permission" />`, then `permission.members.delete`. */
@Directive({ selector: '[permission]', exportAs: 'permission' })
export class PermissionDirective extends PermissionHoldersBase {
  constructor() {
    super();
    Object.assign(this, inject(PermissionService).holders);
  }
}
