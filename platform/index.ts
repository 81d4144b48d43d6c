// Exports only what works without a device. The app itself imports its platform from `shell.ts`.
export { labelPage } from './printers/labelPage';
export { shareLink } from './sharing/share';
