export type * from './roles/role-records';
export type * from './users/user-records';
export { RoleService } from './roles/role.service';
export { UsersService } from './users/users.service';
