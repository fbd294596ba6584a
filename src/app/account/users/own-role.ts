import { withOwnChanges } from '@app/core/base/own-changes';
import type { UserDto } from './user-records';

type HeldRole = Pick<UserDto, 'SecurityRoleId' | 'Groups'>;

/**
 * The role to send: the one that was chosen here since it was `opened`, else the one that the user has by now. Groups belong
 * to their role; what two people have changed in those of the same role adds up.
 */
export function ownRole(opened: HeldRole, here: HeldRole, stored: HeldRole): HeldRole {
  const plain = ({ SecurityRoleId, Groups }: HeldRole): HeldRole => ({
    SecurityRoleId,
    Groups: (Groups ?? []).map(({ Key }) => ({ Key, Value: '' })),
  });
  const together = here.SecurityRoleId === stored.SecurityRoleId ? [] : [['SecurityRoleId', 'Groups']];
  return withOwnChanges(plain(opened), plain(here), plain(stored), ['Key'], together);
}
