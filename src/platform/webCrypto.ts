import { digest, getRandomValues } from 'expo-crypto';

/**
 * The phone's JavaScript engine has no Web Crypto. Without this polyfill the backend client would
 * build the PKCE verifier of a Google sign-in from `Math.random`, and send it unhashed.
 */
globalThis.crypto ??= { getRandomValues, subtle: { digest } } as unknown as Crypto;
