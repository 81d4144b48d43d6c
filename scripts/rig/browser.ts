import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, chromium, type JSHandle, type Page } from 'playwright-core';
import type { CompanyData } from '@/core/company/companyContext';
import { browserFile } from './browserFile';

const phones: { readonly context: BrowserContext; readonly profile: string }[] = [];

/** A phone that has never seen the app. In a private window its database would be ten times slower than a user's. */
export async function openPhone(): Promise<Page> {
  const profile = mkdtempSync(join(tmpdir(), 'kelvara-phone-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: browserFile,
    viewport: { width: 412, height: 915 },
    locale: 'en-IN',
  });
  phones.push({ context, profile });
  return context.pages()[0] ?? context.newPage();
}

export async function closeBrowser(): Promise<void> {
  for (const { context, profile } of phones.splice(0)) {
    await context.close();
    rmSync(profile, { recursive: true, force: true, maxRetries: 3 });
  }
}

/** The books that a page holds open: what they save and show can be tested before there is a screen for it. */
export function booksOn(page: Page): Promise<JSHandle<CompanyData>> {
  return page.evaluateHandle(() => {
    const tab = document.querySelector('[role=tab]') as unknown as Record<string, unknown>;
    const key = Object.keys(tab).find((name) => name.startsWith('__reactFiber$')) ?? '';
    // biome-ignore lint/suspicious/noExplicitAny: React's own record of the page has no type
    let part = tab[key] as any;
    while (!part.memoizedProps?.value?.data?.repos) part = part.return;
    return part.memoizedProps.value.data as CompanyData;
  });
}
