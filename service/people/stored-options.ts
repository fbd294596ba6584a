import type { MemberFieldListValue } from '@app/core/state/member-fields';
import { TAKEN_OUT } from '@app/shared/custom-fields/offered-options';

/**
 * The sent options, then those that were taken out of the list: they keep their text for whoever chose them. An option that
 * is typed in again is the old one. `newKey` gives a key that no option has had.
 */
export function storedOptions(
  sent: readonly MemberFieldListValue[],
  before: readonly MemberFieldListValue[],
  newKey: () => number,
): MemberFieldListValue[] {
  const left = new Map(before.map((option) => [option.Key, option]));
  const kept = sent.map((option) => ({ ...option, Key: left.delete(option.Key) ? option.Key : 0 }));
  const listed = kept.map((option) => {
    const again = [...left.values()].find(({ Value }) => Value.trim() === option.Value.trim());
    const Key = option.Key || again?.Key || newKey();
    left.delete(Key);
    return { ...option, Key };
  });
  return [...listed, ...[...left.values()].map((option) => ({ ...option, DisplayOrder: TAKEN_OUT }))];
}
