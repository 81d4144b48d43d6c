// Exports only functions that also run without a phone or browser, e.g. in Node. The app itself imports
// `createPlatform` from `shell.ts`.
export { labelPage } from './printers/labelPage';
export { shareLink } from './sharing/share';
