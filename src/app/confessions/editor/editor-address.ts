import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';

const { newConfessionUrl, updateConfessionUrl } = Actions.Confession.Confessions;

export const PERSON_KEY = 'mid';

/** Without a person, the editor asks for one. */
export function newConfessionAddress(memberId?: number | null): string {
  return memberId ? `${newConfessionUrl}?${PERSON_KEY}=${memberId}` : newConfessionUrl;
}

export function editConfessionAddress(id: number): string {
  return `${updateConfessionUrl}?${QueryStrings.confessionId}=${id}`;
}
