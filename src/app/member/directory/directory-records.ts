import type { FamilyRole } from '@app/core/enums/enums';

export interface MemberDirectoryEntry {
  Id: number;
  FullName: string;
  /** The name as the server spells it for searching. */
  CleanedFullName: string;
  PhotoPath: string;
  Mobile: string;
  Email: string;
  FamilyId: number | null;
  FamilyRole: FamilyRole;
}

export interface MemberDirectoryFieldSetting {
  FieldId: number;
  Name: string;
  IsShown: boolean;
}

export interface MemberDirectorySettingsVm {
  /** Whose settings these are. */
  MemberId: number;
  HideMeFromMemberDirectory: boolean;
  MemberDirectoryFieldSettings: MemberDirectoryFieldSetting[];
}
