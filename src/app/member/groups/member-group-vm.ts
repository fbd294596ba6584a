export interface MemberGroupVm {
  Id: number;
  Name: string;
  Description: string;
  ImageUrl: string;
}
