import { TEST_DAY } from '../../service/framework/clock';
import { build } from '../../tools/build.mjs';
import { filesUnder } from '../../tools/shell.mjs';
import { bundleService, demoFile } from '../../tools/test-service.mjs';
import { buildsFor, builtMeanwhile } from '../../tools/walks.mjs';

export const USUAL_CHURCH = { people: 300, today: TEST_DAY };

/** Runs once before all walks, and builds what the files named on the command line need, unless it is built already. */
export default async function prepare(): Promise<void> {
  await bundleService();
  await demoFile(USUAL_CHURCH);
  if (process.env['CLIENT']) return;
  const all: string[] = filesUnder(['browser-tests']).filter((file: string) => file.endsWith('.test.ts'));
  const words = process.argv.slice(3).map((word) => word.replace(/(:\d+)+$/, ''));
  const named = all.filter((file) => words.some((word) => file.includes(word)));
  const needed = buildsFor(named.length ? named : all).filter((one) => !builtMeanwhile.includes(one));
  for (const configuration of needed) await build(configuration);
}
