import type { KeyValue } from '@app/core/data/key-value';
import type { GroupPrivacy } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { GridDataSource } from '@app/shared/table/table-records';

export interface Group {
  Id: number;
  Name: string;
  /** May hold line breaks. */
  Description: string;
  Privacy: GroupPrivacy | null;
  GroupImage: Attachment | null;
  /** The leaders' person ids and names. */
  Leaders: KeyValue<number, string>[];
  /** Older groups have a single leader of this kind. */
  ResponsibleId: number | null;
  ResponsibleName: string;
  MembersCount: number;
  IsVisibleOnMemberAccess: boolean;
}

export interface GroupList {
  DataSource: GridDataSource<Group>;
  /** The church service uses the groups' visibility. */
  ShowPrivacy: boolean;
}

export interface GroupListRequest {
  Page?: number;
  PageSize?: number;
  SearchText?: string;
  Sort?: unknown;
}
