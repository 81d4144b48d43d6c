import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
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

export const closeBrowser = async () => (await browser)?.close();
