import { getRandomValues } from 'expo-crypto';

// The phone's JavaScript engine has no random number generator, which is needed to create ids.
globalThis.crypto ??= { getRandomValues } as Crypto;
