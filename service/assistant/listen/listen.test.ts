/*
 * Checks when a recording ends, and then how the listen socket behaves from the first frame to its
 * closing. The socket tests run a real HTTP server, a test company and a small shell script in
 * place of a speech recogniser. `openGateway` builds these and hands back helpers that send frames
 * and read what the script saved. Since a question ends with the socket closing, the tests compare
 * the whole list of received frames.
 */
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { openTestCompany } from '../../testing/testCompany';
import type { ListenOptions } from './listenTo';
import { Recording } from './recording';
import { serveListening } from './serveListening';

/**
 * At 16,000 samples a second, 1600 samples are 100 ms of sound in 3200 bytes. The expected numbers
 * of chunks and bytes below rest on this.
 */
const chunkAt = (sample: number) => new Uint8Array(new Int16Array(1600).fill(sample).buffer);
// Samples just above and just below the level that counts as speech.
const [loud, quiet] = [chunkAt(656), chunkAt(655)];
const times = (count: number, chunk: Uint8Array) => Array.from({ length: count }, () => chunk);
const END = '{"type":"end"}';

// In the first case speech ends with chunk 17, because the 14 quiet chunks before it are 1400 ms,
// short of the 1500 ms pause. Another 15 quiet chunks make 32. Without a word the limit is 8
// seconds, or 80 chunks, and a recording with no pause set runs for 30 seconds, or 300 chunks.
test.each([
  ['silence behind speech', 1500, [quiet, loud, ...times(14, quiet), loud], 32, true],
  ['no word at all', 1500, [], 80, false],
  ['the limit, where the app is to say when', null, [loud], 300, true],
])('a recording ends by %s', (_, silenceMs, begun, chunks, hasSpeech) => {
  const recording = new Recording(silenceMs);
  let added = 0;
  while (!recording.isOver) recording.add(begun[added++] ?? quiet);
  expect([added, recording.hasSpeech]).toEqual([chunks, hasSpeech]);
});

/** Starts a gateway whose recogniser saves its input and then runs `script`. Null stands for no recogniser. */
async function openGateway(script: string | null, options: ListenOptions = {}) {
  const shop = await openTestCompany();
  // A shell would run a part of this name as a command, so the test fails if the recogniser is started through one.
  const folder = mkdtempSync(join(tmpdir(), 'kelvara $(ears) '));
  const recogniser = join(folder, 'hear');
  // The arguments are written after the sound is copied, so a complete line in the ".args" file
  // means that the ".wav" file is complete too. `$$` is the script's own process id.
  writeFileSync(recogniser, `#!/bin/sh\ncp "$1" "$0.wav"\necho "$1|$2|$$" > "$0.args"\n${script}`, { mode: 0o700 });
  const server = createServer().listen(0, 'localhost');
  // `options` comes last so that a test can replace the path of the recogniser.
  const stop = serveListening(server, shop.store, { recogniser: script === null ? undefined : recogniser, ...options });
  onTestFinished(() => {
    stop();
    server.close();
    rmSync(folder, { recursive: true });
  });
  await once(server, 'listening');
  const { token } = (await shop.post('ai/sessions', { lang: 'en' })).body;
  const start = (more: object = {}) =>
    JSON.stringify({ token, turn_id: 't', lang: 'hi-IN', history: [], endpointing: 'manual', ...more });

  async function connect(...frames: (string | Uint8Array)[]) {
    const socket = new WebSocket(`ws://localhost:${(server.address() as AddressInfo).port}/v1/listen`);
    const received: Record<string, unknown>[] = [];
    socket.on('message', (frame) => received.push(JSON.parse(`${frame}`)));
    await once(socket, 'open');
    for (const frame of frames) socket.send(frame);
    // The promise is wrapped in an object, because returning it directly would make `await
    // connect()` wait until the socket closes.
    return { socket, ended: once(socket, 'close').then(() => received) };
  }
  const sendFrames = async (...frames: (string | Uint8Array)[]) => (await connect(...frames)).ended;
  const recogniserInput = () => {
    // While the line is missing or unfinished this throws, which lets `vi.waitFor` try again.
    const [, file = '', lang, pid] = /^(.+)\|(.+)\|(\d+)\n/.exec(
      readFileSync(`${recogniser}.args`, 'utf8'),
    ) as string[];
    return { file, lang, pid: Number(pid), wav: readFileSync(`${recogniser}.wav`) };
  };
  return { shop, server, stop, start, connect, sendFrames, recogniserInput };
}

const refusedWith = (status: number, code: string) => [
  { type: 'error', problem: expect.objectContaining({ status, code }) },
];
const PATIENT = { timeout: 10_000 };

describe.skipIf(process.platform === 'win32')('the listen socket', { timeout: 30_000 }, () => {
  test('passes the recording to the recogniser, and answers the recognised words', async () => {
    const { start, sendFrames, recogniserInput } = await openGateway('echo " आज की\n बिक्री"');
    const intents = [{ capability: 'report.run', args: { report: 'sale', period: 'today' } }];
    // The pause of 500 ms is reached after one loud and five quiet chunks, so the last four are
    // ignored and the saved sound has 6 * 3200 bytes. One of 1000 credits is spent, which leaves
    // 999 * 100,000 units.
    expect(await sendFrames(start({ endpointing: 'vad', vad_silence_ms: 500 }), loud, ...times(9, quiet))).toEqual([
      { type: 'partial', text: 'आज की बिक्री' },
      { type: 'final', text: 'आज की बिक्री' },
      { type: 'result', intents, level: 'rules', credits_left: 99_900_000 },
    ]);
    const { file, lang, wav } = recogniserInput();
    const format = [wav.toString('latin1', 8, 16), wav.readUInt16LE(22), wav.readUInt32LE(24), wav.readUInt16LE(34)];
    expect([lang, existsSync(file), format]).toEqual(['hi-IN', false, ['WAVEfmt ', 1, 16_000, 16]]);
    expect([wav.length - 44, wav.readUInt32LE(40), wav.readInt16LE(44)]).toEqual([6 * 3200, 6 * 3200, 656]);
  });

  // The script that fails also prints a word, which must not be taken for an answer when the exit
  // code is not 0.
  test.each([
    ['prints nothing', 'true', {}, 422, 'ai.no_speech'],
    ['fails', 'echo sales; exit 3', {}, 503, 'ai.unavailable'],
    ['is not there', 'true', { recogniser: '/no/such/program' }, 503, 'ai.unavailable'],
    ['prints without end', 'yes', {}, 503, 'ai.unavailable'],
    ['takes too long', 'sleep 60', { recogniserTimeoutMs: 50 }, 504, 'ai.timeout'],
  ])('no credit is charged if the recogniser %s', async (_, script, options, status, code) => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    onTestFinished(() => log.mockRestore());
    const { shop, start, sendFrames } = await openGateway(script, options);
    expect(await sendFrames(start(), loud, END)).toEqual(refusedWith(status, code));
    expect((await shop.get('ai/usage')).body.month_used).toBe('0');
  });

  test('refuses wrong frames, and goes on working', async () => {
    const { start, sendFrames } = await openGateway('echo sales');
    expect(await sendFrames(loud)).toEqual(refusedWith(400, 'MALFORMED_BODY'));
    expect(await sendFrames(start(), '{')).toEqual(refusedWith(400, 'MALFORMED_BODY'));
    expect(await sendFrames(start({ lang: '--help' }))).toEqual(refusedWith(422, 'VALIDATION_FAILED'));
    expect(await sendFrames(start({ token: 'guessed' }))).toEqual(refusedWith(401, 'ai.unauthorized'));
    // This is above the limit of 64 * 1024 bytes for a frame, so the socket closes without an
    // error document.
    expect(await sendFrames(start(), new Uint8Array(65 * 1024))).toEqual([]);
    expect(await sendFrames(start(), quiet, END)).toEqual(refusedWith(422, 'ai.no_speech'));
    expect((await sendFrames(start(), loud, END)).at(-1)?.type).toBe('result');

    const withoutRecogniser = await openGateway(null);
    expect(await withoutRecogniser.sendFrames(withoutRecogniser.start())).toEqual(refusedWith(503, 'ai.unavailable'));
    expect(await (await openGateway(null, { startTimeoutMs: 10 })).sendFrames()).toEqual(refusedWith(408, 'TOO_SLOW'));
  });

  test.each(['the socket goes away', 'the service stops'])(
    'the recogniser is ended and the recording deleted when %s',
    async (what) => {
      const { server, stop, start, connect, recogniserInput } = await openGateway('sleep 60');
      const { socket } = await connect(start(), loud, END);
      const { file, pid } = await vi.waitFor(recogniserInput, PATIENT);
      if (what === 'the socket goes away') socket.terminate();
      else stop();
      // The server emits "close" once its connections have ended, so a socket left open would make
      // this wait until the test times out.
      await once(server.close(), 'close');
      // Signal 0 only tests whether the process exists. The check is repeated because a killed
      // process may take a moment to disappear.
      await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow(), PATIENT);
      expect(existsSync(file)).toBe(false);
    },
  );
});
