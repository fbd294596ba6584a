import { SystemCalendar } from '@app/core/enums/enums';
import { sanitizeHtml } from '@app/shared/html/sanitize-html';
import { pictureOf } from '@app/shared/icon/icon.component';
import { drawingAt, placeOf } from '@app/shared/icon/icon-drawing';
import type { CalendarEntry } from './calendar-entries';

/** What stands inside an entry: its time, its title and, when details are wanted, its description. */
export function entryContent({ Title, Description, OwnerID }: CalendarEntry, time: string, showDetails: boolean): Node[] {
  const title = part('entry-title');
  title.textContent = Title;
  if (Description && OwnerID === SystemCalendar.Birthday) title.prepend(cake());
  const parts = [Object.assign(part('entry-time'), { textContent: time }), title];
  if (Description && showDetails)
    parts.push(Object.assign(part('entry-details stored-text'), { innerHTML: sanitizeHtml(Description) }));
  return parts;
}

function part(className: string): HTMLElement {
  return Object.assign(document.createElement('div'), { className });
}

function cake(): HTMLElement {
  const holder = Object.assign(document.createElement('span'), { className: 'entry-cake', ariaHidden: 'true' });
  void drawingAt(placeOf('birthday-cake')!).then((drawing) => drawing && holder.append(pictureOf(drawing)));
  return holder;
}
