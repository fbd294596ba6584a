import { Constants } from '@app/core/constants/constants';
import { servicesOf } from '../account/access';
import { Call } from '../framework/call';
import { administrator, Controller, get, may } from '../framework/method';
import { escapeHtml, Text } from '../framework/text';

// Three pages are drawn by the hosted service. The local one only says so, and shows how such a page reaches the program.

const { Constructs, Permissions } = Constants.Security;

const texts = {
  administration: {
    en: "The hosted service draws its administration here. The local service doesn't have it.",
    ar: 'صفحات الإدارة متاحة هنا في النسخة السحابية فقط، وليست في النسخة المحلية.',
  },
  importing: {
    en: "Importing people from a spreadsheet is done by the hosted service. The local service doesn't have it.",
    ar: 'استيراد الأشخاص من جدول بيانات متاح في النسخة السحابية فقط، وليس في النسخة المحلية.',
  },
  churchServices: { en: 'Church Services', ar: 'الكنائس والخدمات' },
  tools: { en: 'Back to Tools', ar: 'العودة إلى الأدوات' },
} satisfies Record<string, Text>;

export const adminPages: Controller = {
  Index: get(administrator, (call) =>
    page(call, texts.administration, [link(call, '/Admin/ChurchServices', texts.churchServices)]),
  ),

  ChurchServices: get(administrator, (call) =>
    page(
      call,
      texts.administration,
      servicesOf(call.store, call.user).map(
        ({ Id, Name }) =>
          `<button type="button" class="btn-link" onclick="reloadAppForAdmin('${Id}')">${escapeHtml(Name)}</button>`,
      ),
    ),
  ),
};

export const importPage: Controller = {
  '': get(may(Constructs.Members, Permissions.Import), (call) =>
    page(call, texts.importing, [link(call, '/Core/Tools', texts.tools)]),
  ),
};

function page(call: Call, notice: Text, entries: string[]): string {
  const items = entries.map((entry) => `<li class="mt-2">${entry}</li>`).join('');
  return `<div class="pn-card"><p>${escapeHtml(call.say(notice))}</p><ul class="list-unstyled m-0">${items}</ul></div>`;
}

function link(call: Call, path: string, text: Text): string {
  return `<a href="/${call.churchService.Id}${path}" onclick="navigateByEvent(event)">${escapeHtml(call.say(text))}</a>`;
}
