export enum UsersSearchType {
  All = 0,
  User = 1,
  NotUser = 2,
}
