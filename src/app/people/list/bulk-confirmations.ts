import { BulkOperationType } from '@app/core/enums/enums';

/** What is asked before an operation that needs nothing but a yes. */
export interface BulkConfirmation {
  msgKey: string;
  isBold?: true;
  actionKey: string;
  actionClass?: string;
}

const { Archive, Restore, Remove, Delete, ConvertToMember, ConvertToContact } = BulkOperationType;
const actionClass = 'btn-primary';

export const bulkConfirmations = {
  [Archive]: { msgKey: 'archived.confirmBulkArchiveMembers', actionKey: 'archived.archive' },
  [Restore]: { msgKey: 'archived.confirmBulkRestoreMembers', actionKey: 'archived.restore', actionClass },
  [Remove]: { msgKey: 'member.confirmBulkRemoveMembers', actionKey: 'membersPage.removeMember' },
  [Delete]: { msgKey: 'member.confirmBulkDeleteMembers', isBold: true, actionKey: 'common.Delete' },
  [ConvertToMember]: {
    msgKey: 'membersPage.confirmConvertContactsToPeople',
    isBold: true,
    actionKey: 'membersPage.convertToPeople',
    actionClass,
  },
  [ConvertToContact]: {
    msgKey: 'membersPage.confirmConvertPeopleToContacts',
    isBold: true,
    actionKey: 'membersPage.convertToContacts',
    actionClass,
  },
} as const satisfies Partial<Record<BulkOperationType, BulkConfirmation>>;

export type ConfirmedOperation = keyof typeof bulkConfirmations;
