/** A local day as "YYYY-MM-DD". */
export function dayText(date: Date): string {
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `${year}-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`;
}

/** A local moment as "YYYY-MM-DDTHH:mm:ss". */
export function momentText(date: Date): string {
  return `${dayText(date)}T${date.toTimeString().slice(0, 8)}`;
}

export function daysFrom(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, date.getHours(), date.getMinutes());
}

/** Whole years from the day to today. */
export function ageOn(today: Date, birthday: string): number {
  const [year, month, day] = birthday.split('-').map(Number);
  const hadBirthday = today.getMonth() + 1 > month || (today.getMonth() + 1 === month && today.getDate() >= day);
  return today.getFullYear() - year - (hadBirthday ? 0 : 1);
}

/** A day for mails: whoever reads "02/12" elsewhere may take it for another day than the church does. */
export function dayInWords(day: string, language: string): string {
  return new Intl.DateTimeFormat(`${language || 'en'}-u-nu-latn`, { dateStyle: 'long' }).format(new Date(`${day}T00:00`));
}

/** A day in a church's format, such as "dd/MM/yyyy". */
export function writtenDay(day: string, format: string): string {
  const [year, month, date] = day.split('-');
  return format.replace('yyyy', year).replace('MM', month).replace('dd', date);
}
