import { getRandomValues } from 'expo-crypto';

// The phone's engine has no random source of its own; ids need one.
globalThis.crypto ??= { getRandomValues } as Crypto;
