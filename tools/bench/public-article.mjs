import { firstScreen } from './measure.mjs';

/** What a visitor loads to read an article from a shared link. */
export default async function ({ browser, startService }) {
  const { url, stop } = await startService('dist');
  const { ResultData } = await (await fetch(`${url}/api/Public/Post/ListPosts?pnId=grace`)).json();
  const { codeBytes, time } = await firstScreen(
    browser,
    `${url}/public/articles/${ResultData.Data[0].ScrambledId}`,
    'article h2',
  );
  stop();
  return [
    { what: 'public article: scripts and styles, compressed', value: codeBytes / 1000, unit: 'kB', bar: 400 },
    { what: 'public article: time until it can be read', value: time, unit: 'ms' },
  ];
}
