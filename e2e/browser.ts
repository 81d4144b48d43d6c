import { type Browser, type BrowserContextOptions, chromium, type JSHandle, type Page } from 'playwright-core';
import type { CompanyData } from '@/core/company/companyContext';
import { browserFile } from '@/scripts/browserFile';

let browser: Promise<Browser> | undefined;

/** A phone that has never seen the app. All of a test file are windows of one browser. */
export async function openPhone(options: BrowserContextOptions = {}): Promise<Page> {
  browser ??= chromium.launch({ executablePath: browserFile });
  const context = await (await browser).newContext({
    viewport: { width: 412, height: 915 },
    locale: 'en-IN',
    ...options,
  });
  return context.newPage();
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

export const closeBrowser = async () => (await browser)?.close();
