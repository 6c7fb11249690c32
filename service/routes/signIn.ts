import type { Credentials, SignInReply, Tokens } from '../../src/api/signIn';

import { demoPassword, User } from '../demo';
import type { Area } from '../area';

// Sign-in by name and password, tokens, the privacy policy, and the change to another unit.

export const signIn: Area = (app, { users, tokens }) => {
  async function accept(user: User): Promise<SignInReply> {
    const unit = user.units.length === 1 ? user.units[0] : undefined;
    return { ...(await tokens.both({ user, unit })), policyAccepted: user.policyAccepted ? '1' : '0' };
  }

  // A refusal is 400: the app takes a 401 for an expired token and asks for a new one.
  app.post('/common/api/auth/login', async (c) => {
    const { username, password } = await c.req.json<Credentials>();
    const user = users.find((one) => one.username === username.trim().toLowerCase());
    if (!user || password !== demoPassword) return c.json({ message: 'Wrong user name or password.' }, 400);
    return c.json(await accept(user));
  });

  app.post('/common/api/auth/zr/ssoLogin', async (c) => {
    const asker = await tokens.read(c, 'signOn').catch(() => null);
    return asker ? c.json(await accept(asker.user)) : c.json({ message: 'No valid sign-on token.' }, 400);
  });

  app.get('/common/api/auth/token', async (c) =>
    c.json({ token: await tokens.access(await tokens.read(c, 'refresh')) }),
  );

  app.post('/common/v1/api/auth/logout', async (c) => {
    const { refreshToken } = await c.req.json<{ refreshToken: string | null }>();
    if (refreshToken) tokens.end(refreshToken);
    return c.json({});
  });

  app.put('/common/v1/api/auth/privacy-policy', (c) => {
    c.var.asker.user.policyAccepted = c.req.query('policyAccepted') === '1';
    return c.json({});
  });

  app.post('/common/v1/api/impersonateUnit/:unitId', async (c) => {
    const { user } = c.var.asker;
    const unit = user.units.find(({ id }) => String(id) === c.req.param('unitId'));
    if (!unit) return c.json({ error: 'Invalid unitId.' }, 400);
    return c.json<Tokens>(await tokens.both({ user, unit }));
  });
};
