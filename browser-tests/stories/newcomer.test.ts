import { test } from '../harness/test';
import { beginStory } from './newcomer';
import { becomeMember, bookAndCome, findInRecords, volunteer } from './newcomer-joins';
import { deleteAndRestore, mergeDouble } from './newcomer-merged';

test.use({ withOtherSites: false });

test('a visitor becomes a member who books, comes and serves, and loses nothing by a merge or a deletion', async ({
  page,
  service,
  browser,
}) => {
  test.setTimeout(600_000);
  const story = await beginStory(page, service, browser);
  for (const chapter of [becomeMember, bookAndCome, volunteer, findInRecords, mergeDouble, deleteAndRestore])
    await test.step(chapter.name, () => chapter(story));
  await story.noa.context().close();
});
