import type { UserDetails } from '#/store/dashboard';

/** The claims of an access token; null when the text is no readable token. */
export function decodeToken(token: string | null): UserDetails | null {
  const claims = token?.split('.')[1];
  if (!claims) return null;
  try {
    const bytes = atob(claims.replace(/-/g, '+').replace(/_/g, '/'));
    const escaped = Array.from(bytes, (byte) => `%${byte.charCodeAt(0).toString(16).padStart(2, '0')}`);
    return JSON.parse(decodeURIComponent(escaped.join(''))) as UserDetails;
  } catch {
    return null;
  }
}
