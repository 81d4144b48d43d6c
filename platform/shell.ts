// Which shell the app runs in is the bundler's choice: a browser gets the twin of this file.
export { createNativePlatform as createPlatform } from './native/createNativePlatform';
