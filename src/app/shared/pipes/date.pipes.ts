import { inject, Pipe, PipeTransform } from '@angular/core';
import { DateFormatService } from '@app/core/formats/date-format.service';
import type { DateInput } from '@app/core/utilities/date.utility';

/** In the church's date format, or in the one given. */
@Pipe({ name: 'pnDate' })
export class PnDatePipe implements PipeTransform {
  private readonly formats = inject(DateFormatService);

  transform(value: DateInput | null | undefined, format?: string): string {
    return this.formats.getDateFormat(value, format);
  }
}

@Pipe({ name: 'pnTime' })
export class PnTimePipe implements PipeTransform {
  private readonly formats = inject(DateFormatService);

  transform(value: DateInput | null | undefined): string {
    return this.formats.getTimeFormat(value);
  }
}

@Pipe({ name: 'pnDateTime' })
export class PnDateTimePipe implements PipeTransform {
  private readonly formats = inject(DateFormatService);

  transform(value: DateInput | null | undefined): string {
    return this.formats.getDateTimeFormat(value);
  }
}
