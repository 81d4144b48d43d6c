// How a list of 10,000 rows scrolls in a browser: the gallery's, built as a released app is.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { chromium } from 'playwright-core';
import { serveApp } from '@/service/http/static';
import { browserFile } from '../rig/browserFile';
import { measureScrolling } from './ride';

const port = 8193;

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
    await measureScrolling('scrolling', page, '[role=button]');
  } finally {
    await browser.close();
    server.close();
    rmSync(folder, { recursive: true });
  }
}

if (browserFile) await scrolling();
else console.log('scrolling: no Chromium here; name one in KELVARA_CHROMIUM');
