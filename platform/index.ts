// Only what loads without a device: the app takes its shell from `shell.ts`.
export { labelPage } from './labelPage';
export { shareLink } from './share';
