import { Injectable } from '@angular/core';
import { InterpolationContext, InterpolationParameters, TranslateParser } from '@ngx-translate/core';
import { fillText } from './fill-text';
import { defaultLanguage } from './languages';

/** Fills the values into the program's texts; `fillText` says how a text names them. */
@Injectable({ providedIn: 'root' })
export class MessageParser extends TranslateParser {
  interpolate(text: string, values: InterpolationParameters = {}, context?: InterpolationContext): string {
    return fillText(text, values, context?.lang ?? defaultLanguage.shortCode);
  }
}
