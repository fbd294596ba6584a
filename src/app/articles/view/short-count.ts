/** 999, 1K, 1.1K, 2.6M; nothing for 0. */
export function shortCount(count: number): string {
  if (count < 1000) return count > 0 ? String(count) : '';
  const [unit, letter] = count < 1_000_000 ? [1000, 'K'] : [1_000_000, 'M'];
  return `${Math.round((count * 10) / unit) / 10}${letter}`;
}
