import type { KeyValue } from '@app/core/data/key-value';
import type { RoleType } from '@app/core/enums/enums';
import type { MemberModel } from '../records/member-model';

/** A church service into which people can be copied or moved. */
export interface TargetChurchService {
  ChurchServiceId: number;
  ChurchServiceName: string;
  ParentChurchServiceName: string;
  /** The user's own role there; a group leader must choose a group. */
  RoleType: RoleType;
}

/** What a people list needs to know before it shows anybody. */
export interface MembersGridVm {
  HasGroups: boolean;
  ChurchServicesTreeForCopy: TargetChurchService[];
  ChurchServicesTreeForMove: TargetChurchService[];
  /** Only when the list asked for them. */
  Groups?: KeyValue<number, string>[] | null;
}

/** A person or contact of a list. Each list names its rows' own fields, such as the name's. */
export interface MemberRow {
  Id: number;
  FullName?: string;
  /** The name as the search compares it. */
  CleanedFullName?: string;
  SSN?: string | null;
  ShowSsnMemberAccess?: boolean;
  PhotoPath?: string | null;
  IsContact?: boolean;
  Mobile?: string | null;
  Email?: string | null;
  /** The grid says so: the row has something in its menu. */
  hasContextMenu?: boolean;
  [field: string]: unknown;
}

export interface MembersGridColumn {
  /** The heading's translation key. */
  titleKey: string;
  field: string;
  isDate?: boolean;
  cssClass?: string;
  /** On a phone's card the heading stands before the value. */
  addHeaderAsMobileDesc?: boolean;
  /** Gives the HTML that stands in the cell instead of the field. */
  templateFunc?: (row: MemberRow) => string;
}

/** An entry that a host adds to the menu of its rows. */
export interface MembersGridMenuAction {
  actionName: string;
  /** Stands before the translated text. */
  text?: string;
  textKey?: string;
  cssClass?: string;
  isVisible: (row: MemberRow) => boolean;
}

export interface MembersGridCustomAction {
  actionName: string;
  member: MemberRow;
}

/** The person as a dialog saved them, or the row with a new e-mail address. */
export type UpdatedPerson = Pick<MemberRow, 'Id' | 'FullName' | 'PhotoPath' | 'Mobile' | 'Email'> &
  Partial<Omit<MemberModel, 'FullName' | 'PhotoPath' | 'Mobile' | 'Email'>>;

/** A dialog changed a person: the host copies what it shows into the row and hands the rows back. */
export interface MemberRowUpdate {
  tableData: MemberRow[];
  updatedMember: UpdatedPerson;
  updatedDataCallBack: (tableData: MemberRow[]) => void;
}
