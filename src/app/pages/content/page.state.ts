import { createAction, createFeature, createReducer, createSelector, on, props } from '@ngrx/store';
import type { PageContentVm } from '../cards/card-records';
import { cardControlsOf } from '../cards/page-card-mapper';

interface ShownPage extends PageContentVm {
  isMissing?: boolean;
}

export const fetchPageContent = createAction(
  '[Page] Fetch Content (Title, Header Image, Cards)',
  props<{ churchId?: string; pageId: number; showLoading: boolean }>(),
);

export const pushPageContent = createAction(
  '[Page] Push Content (Title, Header Image, Cards)',
  props<{ id: number; content: ShownPage }>(),
);

interface PagesState {
  list: (ShownPage & { id: number })[];
  /** The page on the screen. One that was loaded before shows while it loads again. */
  currentId: number | null;
}

export const pagesFeature = createFeature({
  name: 'pages',
  reducer: createReducer<PagesState>(
    { list: [], currentId: null },
    on(fetchPageContent, (state, { pageId }) => ({ ...state, currentId: pageId })),
    on(pushPageContent, ({ list }, { id, content }) => ({
      list: [...list.filter((page) => page.id !== id), { ...content, id }],
      currentId: id,
    })),
  ),
});

export const selectPageContent = createSelector(pagesFeature.selectList, pagesFeature.selectCurrentId, (list, currentId) => {
  const page = list.find(({ id }) => id === currentId);
  return { ...page, Cards: cardControlsOf(page?.Cards ?? []) };
});
