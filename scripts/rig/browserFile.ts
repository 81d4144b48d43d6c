import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome.exe'];
const places = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
];

const onPath = (wanted: readonly string[]) =>
  (process.env.PATH ?? '').split(delimiter).flatMap((folder) => wanted.map((name) => join(folder, name)));

const firstOf = (files: readonly string[]) => files.find((file) => existsSync(file));

/** The browser that tests and benchmarks use: the one in `KELVARA_CHROMIUM`, or else the first one found. */
export const browserFile = process.env.KELVARA_CHROMIUM ?? firstOf([...onPath(names), ...places]);

/** Preferably Chromium's headless shell. It needs less processor time than the full browser, but has no microphone. */
export const lightBrowserFile =
  process.env.KELVARA_CHROMIUM ?? firstOf(onPath(['chromium-headless-shell'])) ?? browserFile;
