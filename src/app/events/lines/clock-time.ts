/** "7 PM", "10:30 PM" or "19:30" as "HH:mm"; no time gives midnight. */
export function clockTime(text: string): string {
  const [, hours = '0', minutes = '00', half] = /(\d{1,2})(?::(\d\d))?[:\d]*\s*([AP]M)?/i.exec(text) ?? [];
  const hour = half ? (Number(hours) % 12) + (half.toUpperCase() === 'PM' ? 12 : 0) : Number(hours);
  return `${String(hour).padStart(2, '0')}:${minutes}`;
}
