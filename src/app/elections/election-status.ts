import { ElectionStatus } from '@app/core/enums/enums';

const { Published, Paused, Finished } = ElectionStatus;

export const STATUS_KEYS: Record<ElectionStatus, string> = {
  [Published]: 'elections.active',
  [Paused]: 'elections.paused',
  [Finished]: 'elections.finished',
};

const SWITCHES: Partial<Record<ElectionStatus, { to: ElectionStatus; key: string }>> = {
  [Published]: { to: Paused, key: 'elections.pause' },
  [Paused]: { to: Published, key: 'elections.activateElection' },
};

/** The button that pauses or activates an election of this status; a finished one has none. */
export function statusSwitchOf(status: ElectionStatus | null): { to: ElectionStatus; key: string } | undefined {
  return status ? SWITCHES[status] : undefined;
}
