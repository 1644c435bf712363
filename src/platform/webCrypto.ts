import { digest, getRandomValues } from 'expo-crypto';

/**
 * The phone's JavaScript engine has no Web Crypto. Without this much of it the backend's client would
 * make the secret of a Google sign-in from plain random numbers, and send it along unhashed.
 */
globalThis.crypto ??= { getRandomValues, subtle: { digest } } as unknown as Crypto;
