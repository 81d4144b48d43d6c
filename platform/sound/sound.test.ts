import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pcm16Bytes } from '@/core/voice/pcm';
import { createAudio, createLevel, type Microphone } from './recording';
import { createSpeech, type SpeechEngine } from './speech';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the level changes in visible steps, and always returns to 0', () => {
  const level = createLevel();
  const seen: number[] = [];
  const stop = level.subscribe(() => seen.push(level.get()));
  for (const value of [0.5, 0.505, 0.512, 0, 0]) level.set(value);
  stop();
  level.set(1);
  expect(seen).toEqual([0.5, 0.512, 0, 0]);
});

function fakeMicrophone(changes: Partial<Microphone> = {}) {
  const stop = vi.fn();
  let hear: Parameters<Microphone['open']>[0] = () => {};
  const audio = createAudio({
    allow: async () => true,
    async open(onSound) {
      hear = onSound;
      return { stop };
    },
    ...changes,
  });
  const chunks: number[] = [];
  const stream = () => audio.stream({ maxMs: 30_000, onChunk: (bytes) => chunks.push(bytes.length) });
  const say = (samples: number, rate?: number) => hear(pcm16Bytes(Array(samples).fill(16384)), rate);
  return { audio, stop, chunks, stream, say };
}

test('a recording passes on its chunks, and the rest when it is stopped', async () => {
  const { audio, stop, chunks, stream, say } = fakeMicrophone();
  const capture = await stream();
  say(1700);
  say(3, 8000);
  expect(audio.level.get()).toBe(0.5);
  capture.stop();
  say(1700);
  capture.stop();
  capture.cancel();
  expect(chunks).toEqual([3200, 200]);
  expect(audio.level.get()).toBe(0);
  expect(stop).toHaveBeenCalledOnce();
});

test('a cancelled recording drops the rest', async () => {
  const { stop, chunks, stream, say } = fakeMicrophone();
  const capture = await stream();
  say(1700);
  capture.cancel();
  capture.stop();
  expect(chunks).toEqual([3200]);
  expect(stop).toHaveBeenCalledOnce();
});

test('a recording ends by itself after its time limit', async () => {
  const { stop, chunks, stream, say } = fakeMicrophone();
  await stream();
  say(10);
  vi.advanceTimersByTime(29_999);
  expect(stop).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(chunks).toEqual([20]);
  expect(stop).toHaveBeenCalledOnce();
});

test('a microphone that only starts after the time limit is released', async () => {
  const stop = vi.fn();
  const slow = fakeMicrophone({
    open: () => new Promise((resolve) => setTimeout(resolve, 40_000, { stop })),
  });
  const capture = slow.stream();
  await vi.advanceTimersByTimeAsync(40_000);
  (await capture).stop();
  expect(stop).toHaveBeenCalledOnce();
});

test('a microphone that is refused or does not start reports an error', async () => {
  const refused = fakeMicrophone({ allow: async () => false });
  await expect(refused.stream()).rejects.toThrow('microphone permission denied');
  const broken = fakeMicrophone({ open: () => Promise.reject(new Error('in use')) });
  await expect(broken.stream()).rejects.toThrow('in use');
  expect(vi.getTimerCount()).toBe(0);
});

const engine = (changes: Partial<SpeechEngine>): SpeechEngine => ({
  languages: async () => [],
  speak: (_text, _language, ended) => ended(),
  stop: async () => {},
  ...changes,
});

test('a language can be spoken by a voice of any of its regions', async () => {
  const languages = vi.fn<SpeechEngine['languages']>();
  languages.mockRejectedValueOnce(new Error('asleep')).mockResolvedValue(['ta_IN', 'en-US']);
  const speech = createSpeech(engine({ languages }));
  await vi.waitFor(() => expect(languages).toHaveBeenCalled());
  expect(speech.canSpeak('ta-IN')).toBe(false);
  await vi.waitFor(() => expect(speech.canSpeak('ta-IN')).toBe(true));
  expect(['ta', 'EN-in', 'hi'].map(speech.canSpeak)).toEqual([true, true, false]);
});

test('new speech stops the former one, and an error counts as its end', async () => {
  const spoken: string[] = [];
  const speech = createSpeech(
    engine({
      async stop() {
        spoken.push('stop');
        throw new Error('nothing to stop');
      },
      speak(text, language) {
        spoken.push(`${language}: ${text}`);
        throw new Error('too long');
      },
    }),
  );
  await speech.speak('नमस्ते', 'hi-IN');
  speech.stop();
  expect(spoken).toEqual(['stop', 'hi-IN: नमस्ते', 'stop']);
});
