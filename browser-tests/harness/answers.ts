import { Page } from '@playwright/test';

/** Lets the service answer, and gives these fields other values wherever they stand in the answer. */
export async function changeAnswers(page: Page, methods: RegExp, fields: Record<string, unknown>): Promise<void> {
  await page.route(methods, async (route) => {
    const response = await route.fetch();
    const json = JSON.parse(await response.text(), (name, value) => (Object.hasOwn(fields, name) ? fields[name] : value));
    await route.fulfill({ response, json });
  });
}

/** The next such request reaches the service, but its answer never arrives. */
export async function loseAnswer(page: Page, address: RegExp): Promise<void> {
  await page.route(address, (route) => route.fetch().then(() => route.abort()), { times: 1 });
}
