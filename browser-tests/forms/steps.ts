import type { Page } from '@playwright/test';
import { serviceClient } from '../harness/client';
import type { RunningService } from '../harness/service';
import { expect, signIn } from '../harness/test';

export const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });

export async function openForms(page: Page): Promise<void> {
  await signIn(page);
  await page.getByRole('link', { name: 'Forms', exact: true }).click();
  await expect(row(page, 'Visitor Card')).toBeVisible();
}

export async function fillName(page: Page): Promise<void> {
  await page.getByRole('textbox', { name: 'First Name' }).fill('Noa');
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Newcomer');
}

/** Gives a demo form these settings, and tells its public path. */
export async function formPath(service: RunningService, name: string, settings = {}): Promise<string> {
  const ask = await serviceClient(service);
  const { Data } = await ask('Core/Form/ListForms', { SearchText: name });
  const { Model } = await ask(`Core/Form/EditFormData?id=${Data[0].Id}`);
  await ask('Core/Form/SaveForm', { ...Model, ...settings });
  return `/forms/${Data[0].FromIdEncrypted}`;
}
