import Constants from 'expo-constants';

const { version, extra } = Constants.expoConfig ?? {};

export const appVersion: string = version ?? '0.1.0';

/** Address of the REST service. Null if the app was built without one. */
export const configuredApiUrl: string | null = extra?.apiUrl ?? null;

/**
 * Address of the service on a developer's machine. `npm run dev` sets the variable, since the service can use another
 * port.
 */
export const LOCAL_API_URL = process.env.EXPO_PUBLIC_API_URL ?? 'http://localhost:8090';
