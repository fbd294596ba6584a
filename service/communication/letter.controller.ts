import { LetterTemplateDto, LetterTemplateType } from '@app/communication/records/letter-template-records';
import { Constants } from '@app/core/constants/constants';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, either, get, may, postWithPictures, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { guestSource } from './addressees';
import { placeholderFields } from './placeholders';
import { LetterTemplate, letterTemplates } from './records';

const { Constructs, Permissions } = Constants.Security;

const RIGHT_TO: Record<LetterTemplateType, Right> = {
  [LetterTemplateType.Mail]: may(Constructs.Members, Permissions.Email),
  [LetterTemplateType.Letter]: may(Constructs.Members, Permissions.Letter),
  [LetterTemplateType.Form]: either(may(Constructs.Members, Permissions.Letter), may(Constructs.Forms, Permissions.Read)),
};
const mayWrite = either(...Object.values(RIGHT_TO));

const texts = {
  saved: { en: 'The template was saved.', ar: 'تم حفظ القالب.' },
  deleted: { en: 'The template was deleted.', ar: 'تم حذف القالب.' },
  notFound: { en: 'This template was not found.', ar: 'لم يتم العثور على هذا القالب.' },
  incomplete: { en: 'A template needs a name and a text.', ar: 'يحتاج القالب إلى اسم ونص.' },
  exists: { en: 'A template with this name already exists.', ar: 'يوجد قالب بهذا الاسم بالفعل.' },
} satisfies Record<string, Text>;

const sentTemplate = is.record({
  Id: is.id,
  TemplateType: is.oneOf(LetterTemplateType),
  FormId: is.orNull(is.id),
  Name: is.text(120),
  Subject: is.text(),
  Template: is.text(10_000_000),
} satisfies is.FieldsOf<LetterTemplateDto>);

export const letterController: Controller = {
  ListTemplates: get(mayWrite, (call) => {
    const { type, formId } = call.read(is.record({ type: is.oneOf(LetterTemplateType), formId: is.orNull(is.id) }));
    return templatesOf(call, type, formId)
      .map(({ Id, Name }) => ({ Key: Id, Value: Name }))
      .sort((a, b) => a.Value.localeCompare(b.Value));
  }),

  GetTemplate: get(mayWrite, (call): LetterTemplateDto => {
    const { ChurchServiceId: _, ...template } = ownTemplate(call);
    return template;
  }),

  SaveTemplate: postWithPictures(mayWrite, (call) => {
    const { Id, ...sent } = call.read(sentTemplate);
    if (!sent.Name || !sent.Template) throw new Refusal(texts.incomplete);
    const FormId = sent.TemplateType === LetterTemplateType.Form ? sent.FormId : null;
    const others = templatesOf(call, sent.TemplateType, FormId).filter((one) => one.Id !== Id);
    if (others.some(({ Name }) => Name.toLowerCase() === sent.Name.toLowerCase())) throw new Refusal(texts.exists);
    const template = { ...sent, FormId, ChurchServiceId: call.churchService.Id };
    if (Id) call.store.save(letterTemplates, { ...ownTemplate(call, Id), ...template });
    return new Success(Id || call.store.add(letterTemplates, template).Id, { message: texts.saved });
  }),

  DeleteTemplate: get(mayWrite, (call) => {
    call.store.remove(letterTemplates, ownTemplate(call).Id);
    return new Success(true, { message: texts.deleted });
  }),

  ListMemberFields: get(mayWrite, (call) => {
    const { formId } = call.read(is.record({ formId: is.id }));
    return [...placeholderFields(call), ...(formId ? guestSource.placeholders(call, formId) : [])];
  }),
};

function templatesOf(call: Call, type: LetterTemplateType, formId: number | null): Readonly<LetterTemplate>[] {
  if (!RIGHT_TO[type](call)) throw new NotAllowed();
  return call
    .records(letterTemplates)
    .filter((one) => one.TemplateType === type && (type !== LetterTemplateType.Form || one.FormId === formId));
}

function ownTemplate(call: Call, id = call.id): Readonly<LetterTemplate> {
  const template = call.record(letterTemplates, id, texts.notFound);
  if (!RIGHT_TO[template.TemplateType](call)) throw new NotAllowed();
  return template;
}
