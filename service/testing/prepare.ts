import type { TestProject } from 'vitest/node';
import { bundleService, demoFile } from '../../tools/test-service.mjs';
import { TEST_DAY } from '../framework/clock';

export const TEST_CHURCH = { people: 60, today: TEST_DAY };

declare module 'vitest' {
  interface ProvidedContext {
    demoFile: string;
  }
}

/** Runs once before all tests of the service, and builds the demo church that they copy. */
export default async function prepare(project: TestProject): Promise<void> {
  await bundleService();
  project.provide('demoFile', await demoFile(TEST_CHURCH));
}
