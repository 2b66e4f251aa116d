/*
 * Plays the browser's part of an OpenID Connect login against a running back end, then sends
 * requests with the tokens it got. logIn goes through the authorization code flow with PKCE one
 * redirect at a time and keeps cookies in a map that the caller may share between logins. redeem
 * trades the code for tokens, and TestPerson puts the access token on its requests. The tokens
 * stay as they were at construction; nothing here renews them.
 */
import { createHash, randomBytes } from 'node:crypto';
import type { Backend } from '../server';

const clientId = 'dadez-online';

/** Somebody who uses a back end the way the application does: with tokens from the login page. */
export class TestPerson {
  constructor(
    private readonly backend: Backend,
    readonly tokens: { access_token: string; refresh_token: string; expires_in: number },
  ) {}

  /**
   * An error status isn't thrown but returned, so that tests can look at refusals too. The path
   * goes without a leading slash, because one is added here.
   */
  async ask(method: string, path: string, body?: unknown): Promise<{ status: number; body: unknown }> {
    const response = await fetch(`${this.backend.address}/${path}`, {
      method,
      headers: {
        authorization: `Bearer ${this.tokens.access_token}`,
        ...(body === undefined ? {} : { 'content-type': 'application/json' }),
      },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const text = await response.text();
    // Answers without a JSON content type, such as an empty 204, stay text, since JSON.parse would
    // throw on an empty string.
    return { status: response.status, body: response.headers.get('content-type')?.includes('json') ? JSON.parse(text) : text };
  }
}

/**
 * Logs in through the login page; the name is looked for among those it offers.
 *
 * @param cookies of a browser in which somebody has logged in before: he still is, and sees no login page
 */
export async function logIn(backend: Backend, name: string, cookies = new Map<string, string>()): Promise<TestPerson> {
  const identity = `${backend.address}/realms/dadez/protocol/openid-connect`;
  const verifier = randomBytes(32).toString('base64url');
  const redirect_uri = `${backend.address}/menu/1`;
  const visit = async (address: string, form?: URLSearchParams) => {
    // Redirects are taken by hand: fetch would follow them without this cookie map, and the code
    // in the last address would be out of reach.
    const response = await fetch(new URL(address, backend.address), {
      method: form ? 'POST' : 'GET',
      body: form,
      redirect: 'manual',
      headers: { cookie: [...cookies].map(([key, value]) => `${key}=${value}`).join('; ') },
    });
    for (const cookie of response.headers.getSetCookie()) {
      // Of "a=b; Path=/" only a and b are kept. Expiry and path are ignored, so a cookie that the
      // server clears stays in the map with whatever value it was sent.
      const [, key, value] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
      if (key) cookies.set(key, value ?? '');
    }
    return { response, next: response.headers.get('location') ?? '' };
  };

  const query = new URLSearchParams({
    response_type: 'code',
    client_id: clientId,
    scope: 'openid profile email',
    redirect_uri,
    state: 'any',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
  });
  let { next } = await visit(`${identity}/auth?${query}`);
  // With cookies of an earlier login the first answer may already lead back to the application,
  // and then there is no card to choose.
  if (!next.startsWith(redirect_uri)) {
    const page = await (await visit(next)).response.text();
    // The first card that contains the name anywhere wins, so a name must not be part of one
    // further up.
    const card = page.split('<li>').find((text) => text.includes(name));
    const person = /value="([^"]+)"/.exec(card ?? '')?.[1];
    if (!person) throw new Error(`The login page doesn't offer ${name}`);
    ({ next } = await visit(next, new URLSearchParams({ person })));
  }
  // Each round follows a redirect or, where a page came without one, sends the form on that page,
  // until the address is the application's own.
  while (!next.startsWith(redirect_uri)) {
    const { response, next: following } = await visit(next);
    next = following || (await visit(...formIn(await response.text()))).next;
  }
  const code = new URL(next).searchParams.get('code') ?? '';
  const tokens = await redeem(backend, { grant_type: 'authorization_code', code, code_verifier: verifier, redirect_uri });
  return new TestPerson(backend, tokens);
}

/** One that sends itself: it logs out whoever was here before. */
function formIn(page: string): [address: string, form: URLSearchParams] {
  // Finds only fields whose value attribute directly follows the name, as the pages write them.
  const fields = [...page.matchAll(/name="(\w+)" value="([^"]*)"/g)].map(([, name = '', value = '']) => [name, value]);
  return [/action="([^"]+)"/.exec(page)?.[1] ?? '', new URLSearchParams(fields)];
}

export async function redeem(backend: Backend, form: Record<string, string>): Promise<TestPerson['tokens']> {
  const response = await fetch(`${backend.address}/realms/dadez/protocol/openid-connect/token`, {
    method: 'POST',
    body: new URLSearchParams({ client_id: clientId, ...form }),
  });
  if (!response.ok) throw new Error(await response.text());
  return (await response.json()) as TestPerson['tokens'];
}
