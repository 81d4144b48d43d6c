import Constants from 'expo-constants';

const { version, extra } = Constants.expoConfig ?? {};

export const appVersion: string = version ?? '0.1.0';

/** Of the REST service; null when the app was built without one. */
export const configuredApiUrl: string | null = extra?.apiUrl ?? null;

/** Where the service runs on a developer's machine. `npm run dev` says so when it is on another port. */
export const LOCAL_API_URL = process.env.EXPO_PUBLIC_API_URL ?? 'http://localhost:8090';
