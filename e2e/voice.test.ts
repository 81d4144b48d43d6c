import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { pcm16Bytes, STT_RATE } from '@/core/voice/pcm';
import { closeShops, openShop } from '@/scripts/rig/shop';
import { Recording } from '@/service/assistant/listen/recording';
import { choose, figure, inBrowser, press, sheet, shows } from './steps';

/** Two seconds of a sound that resembles a voice. A browser would filter out a steady tone as noise. */
function speech(): Buffer {
  const samples = Array.from({ length: 2 * STT_RATE }, (_, at) => {
    const time = at / STT_RATE;
    const phase = 2 * Math.PI * (140 * time + 3 * Math.sin(9 * time));
    const voice = [1, 2, 3, 4, 5].reduce((sum, overtone) => sum + Math.sin(overtone * phase) / overtone, 0);
    return 9000 * voice * Math.abs(Math.sin(10 * time));
  });
  const recording = new Recording(null);
  recording.add(pcm16Bytes(samples));
  // Adds one second of silence, because the simulated microphone repeats the end of this recording for ever.
  recording.add(pcm16Bytes(new Int16Array(STT_RATE)));
  return recording.wav();
}

/**
 * Size of ten seconds of sound. A longer recording was ended by the time limit, not by the silence after the speech.
 */
const MOST_BYTES = 10 * STT_RATE * 2;

/**
 * Opens a shop on a phone whose microphone plays one question. The service recognises it as `words`, or has no
 * recogniser if `words` is null.
 */
async function openShopThatHears(words: string | null) {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-voice-'));
  const [recogniser, sound] = [join(folder, 'hear'), join(folder, 'speech.wav')];
  writeFileSync(recogniser, `#!/bin/sh\n[ $(wc -c < "$1") -lt ${MOST_BYTES} ] && echo "${words}"`, { mode: 0o700 });
  writeFileSync(sound, speech());
  vi.stubEnv('KELVARA_RECOGNISER', words === null ? '' : recogniser);
  onTestFinished(async () => {
    await closeShops();
    vi.unstubAllEnvs();
    rmSync(folder, { recursive: true });
  });
  const args = ['--use-fake-device-for-media-stream', `--use-file-for-fake-audio-capture=${sound}%noloop`];
  const shop = await openShop({ stock: 'small', args });
  await shop.page.context().grantPermissions(['microphone']);
  return shop;
}

inBrowser('speaking to the assistant', () => {
  test('a spoken question after "Ask" is answered without another key press', async () => {
    const { page } = await openShopThatHears('Pen ka stock');
    await press(page, 'Ask');
    const card = sheet(page).getByTestId('assistant-answer');
    await card.waitFor();
    await shows(card, 'Pen');
    expect(await page.getByTestId('assistant-input').inputValue()).toBe('Pen ka stock');
  });

  test('without a recogniser the assistant says so, typing works, and the settings count the question', async () => {
    const { page, api, companyId } = await openShopThatHears(null);
    await press(page, 'Ask');
    await shows(sheet(page), 'Assistant is slow right now — try again, or type');
    await page.getByTestId('assistant-input').fill('cash in hand');
    await page.keyboard.press('Enter');
    await sheet(page).getByTestId('assistant-answer').waitFor();

    await page.goto('/settings?section=assistant');
    await shows(figure(page, 'Credits left'), '999.00');
    const storage = page.getByRole('switch', { name: 'Save voice recordings' });
    await storage.click();
    await choose(page, '365 days');
    await page.getByRole('radio', { name: '365 days', checked: true }).waitFor();
    await storage.click();
    await press(sheet(page), 'Cancel');
    expect(await api.getAiSettings(companyId)).toEqual({ storageEnabled: true, retentionDays: 365 });
    await storage.click();
    await press(sheet(page), 'Turn off');
    await shows(page, /^Storage is off/);
  });
});
