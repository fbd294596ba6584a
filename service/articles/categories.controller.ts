import { type CategoryDto, LONGEST_CATEGORY } from '@app/articles/post-records';
import { Refusal, Success } from '../framework/answer';
import type { Call } from '../framework/call';
import { anyone, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import type { Text } from '../framework/text';
import { postCategories, posts } from './records';
import { readablePosts, rights } from './scope';

const sentName = is.text(LONGEST_CATEGORY);

const texts = {
  saved: { en: 'The category was saved.', ar: 'تم حفظ التصنيف.' },
  deleted: { en: 'The category was deleted.', ar: 'تم حذف التصنيف.' },
  noName: { en: 'The category needs a name.', ar: 'يجب إدخال اسم للتصنيف.' },
  exists: { en: 'A category with this name already exists.', ar: 'يوجد تصنيف بهذا الاسم بالفعل.' },
} satisfies Record<string, Text>;

export const categoriesController: Controller = {
  /** Who writes no articles learns only the categories of those that they may read. */
  List: get(anyone, (call): CategoryDto[] => {
    const used = new Set(readablePosts(call).flatMap((one) => one.CategoriesIds));
    const wantsAll = rights.readDrafts(call) && !call.flag('excludeUnusedCategory');
    return call
      .records(postCategories)
      .filter(({ Id }) => wantsAll || used.has(Id))
      .map(({ Id, Name }) => ({ Id, Name }))
      .sort((a, b) => a.Name.localeCompare(b.Name));
  }),

  Create: post(rights.write, (call) => {
    const { Id } = call.store.add(postCategories, {
      ChurchServiceId: call.churchService.Id,
      Name: freeName(call, call.read(sentName)),
    });
    return new Success(Id, { message: texts.saved });
  }),

  Update: post(rights.edit, (call) => {
    const { Id, Name } = call.read(is.record({ Id: is.id, Name: sentName }));
    call.store.save(postCategories, { ...call.record(postCategories, Id), Name: freeName(call, Name, Id) });
    return new Success(Id, { message: texts.saved });
  }),

  Delete: post(rights.delete, (call) => {
    const { Id } = call.record(postCategories);
    call.store.remove(postCategories, Id);
    for (const one of call.records(posts).filter(({ CategoriesIds }) => CategoriesIds.includes(Id))) {
      call.store.save(posts, { ...one, CategoriesIds: one.CategoriesIds.filter((id) => id !== Id) });
    }
    return new Success(null, { message: texts.deleted });
  }),
};

function freeName(call: Call, name: string, ownId = 0): string {
  if (!name) throw new Refusal(texts.noName);
  const isTaken = call.records(postCategories).some(({ Id, Name }) => Id !== ownId && Name.toLowerCase() === name.toLowerCase());
  if (isTaken) throw new Refusal(texts.exists);
  return name;
}
