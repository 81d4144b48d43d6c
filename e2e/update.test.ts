import { cpSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { createShop } from '@/scripts/rig/shop';
import { currentBuild, versionOf } from '@/service/http/builds';
import { addLine, allSent, choose, inBrowser, press, rowsOn, saveRecord, shows } from './steps';

const folder = mkdtempSync(join(tmpdir(), 'kelvara-builds-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

/** Copies the build as an older version: its version is one day earlier, and its file names have other hashes. */
function formerBuild(build: string): string {
  const former = join(folder, `${Number(basename(build)) - 86_400_000}`);
  cpSync(build, former, { recursive: true, filter: (file) => !file.endsWith('.gz') });
  const otherParts = (text: string) => text.replace(/-[0-9a-f]{31}(?=[0-9a-f]\.js)/g, (hash) => `-f${hash.slice(2)}`);
  const files = readdirSync(former, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(js|html)$/.test(file));
  for (const file of files) {
    const text = otherParts(readFileSync(join(former, file), 'utf8'))
      .replaceAll(versionOf(build), versionOf(former))
      .replaceAll(basename(build), basename(former));
    writeFileSync(join(former, file), text);
    renameSync(join(former, file), join(former, otherParts(file)));
  }
  return former;
}

const versionOn = (page: Page) => page.evaluate(() => document.documentElement.dataset.version);

inBrowser('an update', () => {
  test('is offered in each tab, loses no unfinished bill, and lets old and new tabs continue side by side', async () => {
    const build = currentBuild();
    const former = formerBuild(build);
    process.env.KELVARA_APP = former;
    const shop = await createShop({ stock: 'small' });
    const old = await shop.visit({ keepsApp: true });
    await old.evaluate(async () => void (await navigator.serviceWorker.ready));
    await press(old, /^New sale bill/);
    await choose(old, 'Cash');
    await addLine(old, /^Pen/, { Qty: '3' });

    process.env.KELVARA_APP = build;
    await shop.service.restart();
    const offer = `Version ${versionOf(build)} of Kelvara is available.`;
    const fresh = await old.context().newPage();
    await fresh.goto(shop.url);
    await shows(fresh, offer);
    expect(await versionOn(fresh)).toBe(versionOf(former));
    await press(fresh, 'Download update');
    // The browser first downloads all files of the new build.
    await expect.poll(() => versionOn(fresh).catch(() => null), { timeout: 120_000 }).toBe(versionOf(build));
    await fresh.getByRole('tablist').waitFor();

    await shows(old, offer);
    // Answer the dialog while pressing, since `press` returns only after the answer.
    const question = old.waitForEvent('dialog').then((dialog) => dialog.dismiss());
    await press(old, 'Download update');
    await question;
    await press(old, 'Later');
    await saveRecord(old);
    await allSent(old);
    expect(await versionOn(old)).toBe(versionOf(former));
    expect(await rowsOn(fresh, 'SELECT grand_total_minor FROM invoices')).toEqual([{ grand_total_minor: 35400 }]);
    // A file of a later update whose download broke off. It must not be mixed with the complete build.
    await old.evaluate(async () => (await caches.open('version-9')).put('/@powersync/worker.js', new Response('half')));
    await old.context().setOffline(true);
    for (const tab of [old, fresh]) {
      await tab.goto('/');
      await tab.getByRole('tablist').waitFor();
      expect(await versionOn(tab)).toBe(versionOf(build));
    }
    await old.context().setOffline(false);
    for (const tab of [old, fresh]) await shows(tab, 'All saved');
  }, 360_000);
});
