export { micPermission, requestMic } from './web/audio';
export { createWebPlatform as createPlatform } from './web/createWebPlatform';
