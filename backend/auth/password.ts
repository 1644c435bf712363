/*
 * Hashes passwords with scrypt and a random salt, and checks them by deriving the hash again with
 * the stored salt. Base64 contains no "$", so the stored text splits cleanly into its three parts.
 */
import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const derive = promisify<string, Buffer, number, Buffer>(scrypt);

/** The password hash stored in auth.users. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const hash = await derive(password, salt, 32);
  return `scrypt$${salt.toString('base64')}$${hash.toString('base64')}`;
}

/**
 * A user without a password has null here, which matches no password.
 */
export async function isPassword(password: string, stored: string | null): Promise<boolean> {
  const [method, salt, hash] = (stored ?? '').split('$');
  if (method !== 'scrypt' || !salt || !hash) return false;
  const expected = Buffer.from(hash, 'base64');
  return timingSafeEqual(await derive(password, Buffer.from(salt, 'base64'), 32), expected);
}
