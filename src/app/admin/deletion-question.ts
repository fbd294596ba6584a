import type { TranslateService } from '@app/core/translate/translate.service';

/** What is asked before a church or a ministry is deleted: which one it is, and what is lost with it. */
export function deletionQuestion(texts: TranslateService, msgKey: string, name: string, count: number): { msg: string } {
  return {
    msg: `${texts.instant(msgKey)}<p class="mt-2 mb-0">${texts.instantHtml('services.deletionLoses', { name, count })}</p>`,
  };
}
