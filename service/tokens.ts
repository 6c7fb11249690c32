import { randomUUID } from 'node:crypto';

import { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { sign, verify } from 'hono/jwt';

import type { DemoData, Unit, User } from './demo';

// A token names its user and unit, so a sign-in that the app has stored survives a restart of the service.

/** A `signOn` token is what the enterprise's sign-on page hands over; it is exchanged for the other two. */
type Kind = 'access' | 'refresh' | 'signOn';
const minutes: Record<Kind, number> = { access: 30, refresh: 60 * 24 * 30, signOn: 5 };

/** Who asks, and for which unit: none while a user of several has not chosen. */
export type Asker = { user: User; unit?: Unit };

export type Tokens = ReturnType<typeof tokensOf>;

export function tokensOf({ users, units }: DemoData, key: string) {
  const ended = new Set<string>();

  async function write(kind: Kind, { user, unit }: Asker): Promise<string> {
    const claims = kind === 'access' ? claimsOf(user, unit) : { credentialId: user.id, unitCode: unit?.code };
    const exp = Math.floor(Date.now() / 1000) + 60 * minutes[kind];
    return sign({ ...claims, kind, exp, jti: randomUUID() }, key, 'HS256');
  }

  /** Who sent the request; refuses it when its token has expired, was ended, or is of another kind. */
  async function read(c: Context, kind: Kind): Promise<Asker> {
    const token = c.req.header('X-Authorization')?.replace(/^Bearer /, '') ?? '';
    const claims = await verify(token, key, 'HS256').catch(() => null);
    const user = users.find(({ id }) => id === claims?.credentialId);
    if (!claims || !user || claims.kind !== kind || ended.has(token))
      throw new HTTPException(401, { message: `No valid ${kind} token` });
    return { user, unit: units.find(({ code }) => code === claims.unitCode) };
  }

  return {
    read,
    access: (asker: Asker) => write('access', asker),
    signOn: (user: User) => write('signOn', { user }),
    async both(asker: Asker) {
      return { token: await write('access', asker), refreshToken: await write('refresh', asker) };
    },
    end: (refreshToken: string) => ended.add(refreshToken),
  };
}

/** What the app reads in an access token. `unitId` stays "0" for a user of several units, whichever is chosen. */
const claimsOf = (user: User, unit?: Unit) => ({
  permissions: user.rights,
  unitId: user.units.length === 1 ? String(user.units[0]!.id) : '0',
  unitName: unit?.name ?? '',
  unitCode: unit?.code ?? '',
  credentialId: user.id,
});
