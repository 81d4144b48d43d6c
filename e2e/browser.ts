import { existsSync } from 'node:fs';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';

const places = [
  process.env.CHROMIUM,
  '/usr/bin/chromium',
  '/usr/bin/chromium-browser',
  '/usr/bin/google-chrome',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
];

/** Absent on a machine without a browser, where its tests are skipped. */
export const browserFile = places.find((file) => file && existsSync(file));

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
