// For phones. Browser builds use `shell.web.ts` instead, which the bundler chooses.
export { createNativePlatform as createPlatform } from './native/createNativePlatform';
