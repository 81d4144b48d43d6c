import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, chromium, type JSHandle, type Page } from 'playwright-core';
import type { CompanyData } from '@/core/company/companyContext';
import { browserFile, lightBrowserFile } from './browserFile';

/**
 * The time limit for a click or any other step. On a machine that is busy with other tests, a step can take many times
 * as long as for a user.
 */
const STEP_MS = 60_000;

const phones: { readonly context: BrowserContext; readonly profile: string }[] = [];

export interface Look {
  /** The width of the window. Absent means the width of a phone. */
  readonly width?: number;
  readonly locale?: 'en' | 'hi';
  readonly theme?: 'light' | 'dark';
  /** Lets the browser store the app's files, as it does for a user. Tests that work offline need this. */
  readonly keepsApp?: boolean;
  /**
   * Arguments for Chromium, e.g. to simulate a camera or microphone. With arguments, the full browser is used instead
   * of the headless shell.
   */
  readonly args?: readonly string[];
}

/** Opens a browser with a new profile, like that of a new user. By default, its window has the size of a phone. */
export async function openPhone(look: Look & { readonly baseUrl?: string } = {}): Promise<Page> {
  const { width = 412, locale = 'en', theme = 'light', args = [], baseUrl } = look;
  const profile = mkdtempSync(join(tmpdir(), 'kelvara-phone-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: args.length > 0 ? browserFile : lightBrowserFile,
    viewport: { width, height: width < 600 ? 915 : 800 },
    locale: `${locale}-IN`,
    colorScheme: theme,
    baseURL: baseUrl,
    serviceWorkers: look.keepsApp ? 'allow' : 'block',
    args: [...args],
  });
  context.setDefaultTimeout(STEP_MS);
  phones.push({ context, profile });
  return context.pages()[0] ?? context.newPage();
}

/**
 * Describes in words what all pages show. A failed test prints this, because nobody sees the screen of the machine that
 * it ran on.
 */
export async function describePages(): Promise<string> {
  const pages = phones.flatMap(({ context }) => context.pages());
  const descriptions = pages.map(
    async (page) => `${page.url()}\n${await page.locator('body').ariaSnapshot({ timeout: 5000 })}`,
  );
  return (await Promise.allSettled(descriptions))
    .map((result) => (result.status === 'fulfilled' ? result.value : result.reason))
    .join('\n');
}

export async function closeBrowser(): Promise<void> {
  for (const { context, profile } of phones.splice(0)) {
    await context.close();
    rmSync(profile, { recursive: true, force: true, maxRetries: 3 });
  }
}

/**
 * The data objects of the company that a page has open. Tests use them to read saved data directly, without a screen.
 */
export function booksOn(page: Page): Promise<JSHandle<CompanyData>> {
  return page.evaluateHandle(() => {
    const tab = document.querySelector('[role=tab], [role=main]') as unknown as Record<string, unknown>;
    const key = Object.keys(tab).find((name) => name.startsWith('__reactFiber$')) ?? '';
    // biome-ignore lint/suspicious/noExplicitAny: React's own record of the page has no type
    let fiber = tab[key] as any;
    while (!fiber.memoizedProps?.value?.data?.repos) fiber = fiber.return;
    return fiber.memoizedProps.value.data as CompanyData;
  });
}
