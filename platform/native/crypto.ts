import { getRandomValues } from 'expo-crypto';

// The phone's JavaScript engine has no `crypto.getRandomValues`, which is needed to create ids.
globalThis.crypto ??= { getRandomValues } as Crypto;
