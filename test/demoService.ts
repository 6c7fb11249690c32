import type { SignInReply } from '#/api/signIn';
import { store } from '#/store/store';

import { createService } from '../service/service';

// The stand-in service behind the app's own `fetch`, for tests of what goes on over several requests.

/** With "answer lost", the service still does what it is asked. */
export type Fault = { status: number; body: object } | 'connection lost' | 'answer lost' | 'no answer';
export const failed: Fault = { status: 500, body: { message: 'failed' } };

export const connect = (payload: boolean) => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload });

export function demoService() {
  const service = createService();
  const demo = {
    /** What is answered in the service's place, by a part of the address. */
    faults: {} as Partial<Record<string, Fault>>,
    /** Every request so far. */
    asked: [] as { address: string; token: string | null }[],

    async signIn(username: string): Promise<SignInReply> {
      const body = JSON.stringify({ username, password: 'demo' });
      return (await service.request('/common/api/auth/login', { method: 'POST', body })).json();
    },
  };

  console.debug = () => undefined;
  global.fetch = async (input, options) => {
    const address = String(input);
    demo.asked.push({ address, token: new Headers(options?.headers).get('X-Authorization') });
    const fault = Object.entries(demo.faults).find(([part]) => address.includes(part))?.[1];
    if (!fault) return service.request(address, options as RequestInit);
    if (fault === 'no answer') return new Promise(() => {});
    if (typeof fault === 'object') return Response.json(fault.body, { status: fault.status });
    if (fault === 'answer lost') await service.request(address, options as RequestInit);
    else connect(false);
    throw new TypeError('Failed to fetch');
  };
  return demo;
}
