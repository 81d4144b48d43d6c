import { defineProduct } from './manifest';

const APP_ID = 'app.dorna';

/** A second edition of the app, for one special trade. So far, it consists of this definition only. */
export const dorna = defineProduct({
  id: 'dorna',
  name: 'Dorna',
  ids: { bundle: APP_ID, android: APP_ID, desktopAppId: APP_ID },
  app: {
    displayName: 'Dorna',
    scheme: 'garvel-dorna',
    icon: './assets/icon.png',
    android: {
      adaptiveIcon: './assets/adaptive-icon.png',
      adaptiveIconBackgroundColor: '#FFFFFF',
      permissions: [],
    },
    desktop: { appId: APP_ID, productName: 'Dorna' },
  },
  modules: ['billing'],
  nav: ['dashboard', 'sales', 'purchases', 'parties', 'items', 'reports', 'cashbank'],
  phoneBar: ['dashboard', 'sales', 'parties', 'items'],
});
