// How a list of 10,000 rows scrolls in a browser: the gallery's, built as a released app is.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { chromium, type Page } from 'playwright-core';
import { serveApp } from '@/service/http/static';
import { browserFile } from '../rig/browserFile';

const port = 8193;

interface Ride {
  /** 95 of 100 frames took no longer. */
  readonly p95Ms: number;
  /** Rows that stood at the place of another. */
  readonly misplaced: number;
}

/** Scrolls by so many pixels in each frame, and looks at the rows in view now and then. */
const ride = (page: Page, step: number): Promise<Ride> =>
  page.evaluate(async (pixels) => {
    const tall = (element: Element) => element.scrollHeight > 100_000 && element.clientHeight < 2000;
    const list = [...document.querySelectorAll('div')].find(tall) as HTMLElement;
    const frames: number[] = [];
    let misplaced = 0;
    for (let frame = 0; frame < 300; frame++) {
      const start = performance.now();
      list.scrollTop += pixels;
      await new Promise(requestAnimationFrame);
      frames.push(performance.now() - start);
      if (frame % 10 > 0) continue;
      const rows = [...list.querySelectorAll('[role=button]')].map((row) => ({
        number: Number(row.querySelector('[dir=auto]')?.textContent.match(/\d+$/)?.[0]),
        top: row.getBoundingClientRect().top,
      }));
      rows.sort((a, b) => a.top - b.top);
      misplaced += rows.filter((row, index) => !(row.number > (rows[index - 1]?.number ?? -1))).length;
    }
    return { p95Ms: frames.sort((a, b) => a - b)[284] ?? 0, misplaced };
  }, step);

async function scrolling() {
  const folder = mkdtempSync(join(tmpdir(), 'scrolling-'));
  const env = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', CI: '1', EXPO_PUBLIC_GALLERY: '1' };
  const { status } = spawnSync('expo', ['export', '-p', 'web', '--output-dir', folder], { env, stdio: 'ignore' });
  if (status !== 0) throw new Error('The app could not be built.');
  const server = serve({
    fetch: new Hono().get(
      '*',
      serveApp(() => folder),
    ).fetch,
    port,
  });
  const browser = await chromium.launch({ executablePath: browserFile });
  try {
    const page = await browser.newPage({ viewport: { width: 412, height: 915 } });
    await page.goto(`http://localhost:${port}/gallery?part=list`);
    await page.getByText('Sharma General Store 3').waitFor();
    for (const step of [60, 300, 800, -800]) {
      const [moving, floor] = [await ride(page, step), await ride(page, 0)];
      const times = `${moving.p95Ms.toFixed(0)} ms, floor ${floor.p95Ms.toFixed(0)} ms`;
      console.log(`scrolling by ${step} px a frame, 95th percentile: ${times}, ${moving.misplaced} rows misplaced`);
    }
  } finally {
    await browser.close();
    server.close();
    rmSync(folder, { recursive: true });
  }
}

if (browserFile) await scrolling();
else console.log('scrolling: no Chromium here; name one in KELVARA_CHROMIUM');
