// Only what loads without a device: the app takes its shell from `shell.ts`.
export { labelPage } from './printers/labelPage';
export { shareLink } from './sharing/share';
