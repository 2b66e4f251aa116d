import { generateKeyPairSync, randomBytes } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createLocalJWKSet, jwtVerify, type JWK } from 'jose';
import Provider, { interactionPolicy, type Adapter, type AdapterPayload, type KoaContextWithOIDC } from 'oidc-provider';
import type { Asker } from './access';
import { fullName, type Person, tokenGroups, tokenRoles } from './people';
import { found } from '../store/refusal';
import type { Store } from '../store/store';

const clientId = 'dadez-online';
const endpoints = '/protocol/openid-connect';
const day = 24 * 60 * 60;

/** What else people come for than to log in: the values of the request's `kc_action`. */
export type IdentityAction = 'UPDATE_PROFILE' | 'UPDATE_PASSWORD';

/** Shows the login page also in place of somebody who may no longer log in, and for an action, once for each request. */
function interactions() {
  const { base, Check, Prompt } = interactionPolicy;
  const policy = base();
  const isWaiting = new Check('action_requested', 'an action was requested', 'interaction_required', ({ oidc }) => {
    const isKnown = ['UPDATE_PROFILE', 'UPDATE_PASSWORD'].includes(String(oidc.params?.['kc_action']));
    return isKnown && !oidc.result?.['action'] ? Check.REQUEST_PROMPT : Check.NO_NEED_TO_PROMPT;
  });
  const isGone = new Check('account_gone', 'whoever was logged in is locked or deleted', ({ oidc }) =>
    oidc.session?.accountId && !oidc.account ? Check.REQUEST_PROMPT : Check.NO_NEED_TO_PROMPT,
  );
  policy.get('login')!.checks.add(isGone);
  policy.add(new Prompt({ name: 'action', requestable: false }, isWaiting));
  return policy;
}

interface StoredToken {
  id: string;
  payload: AdapterPayload;
  /** Milliseconds since 1970. */
  expires: number;
}

/** The identity server: whoever is chosen on the login page is logged in, without a password. */
export class Identity {
  readonly path = '/realms/dadez';
  private readonly provider: Provider;
  private readonly issuer: string;
  private readonly keys: ReturnType<typeof createLocalJWKSet>;

  /**
   * @param address the back end's own, without a final slash
   * @param origins the pages that people may log in to
   * @param lifetime of an access token, in seconds
   */
  constructor(
    private readonly store: Store,
    address: string,
    origins: string[],
    lifetime: number,
  ) {
    this.issuer = address + this.path;
    const secrets = ownSecrets(store);
    removeExpired(store);
    this.keys = createLocalJWKSet({ keys: [publicPart(secrets.key)] });

    // Its own start-up notices are about production servers.
    const warn = console.warn;
    const info = console.info;
    console.warn = console.info = () => undefined;
    try {
      this.provider = this.createProvider(secrets, origins, lifetime);
    } finally {
      console.warn = warn;
      console.info = info;
    }
  }

  private createProvider(secrets: Secrets, origins: string[], lifetime: number): Provider {
    const api = `${this.issuer}/api`;
    const provider: Provider = new Provider(this.issuer, {
      adapter: (model: string) => storedTokens(this.store, model),
      jwks: { keys: [secrets.key] },
      cookies: { keys: [secrets.cookieKey] },
      clients: [
        {
          client_id: clientId,
          token_endpoint_auth_method: 'none',
          redirect_uris: origins,
          grant_types: ['authorization_code', 'refresh_token'],
          require_auth_time: true,
        },
      ],
      routes: {
        authorization: `${endpoints}/auth`,
        token: `${endpoints}/token`,
        jwks: `${endpoints}/certs`,
        end_session: `${endpoints}/logout`,
      },
      claims: { openid: ['sub'], profile: ['name'], email: ['email'] },
      clientBasedCORS: (_context: KoaContextWithOIDC, origin: string) => origins.includes(origin),
      extraParams: ['kc_action'],
      interactions: { policy: interactions(), url: (_context, interaction) => `${this.path}/login/${interaction.uid}` },
      findAccount: (_context, id) => {
        const person = this.person(id);
        return person && { accountId: id, claims: () => ({ sub: id, name: fullName(person), email: person.eMail ?? '' }) };
      },
      loadExistingGrant: async ({ oidc }) => {
        const known = oidc.session?.grantIdFor(clientId);
        const accountId = oidc.session?.accountId;
        // A visit prolongs the session, not what it was granted.
        const granted = known && (await provider.Grant.find(known));
        return granted || (accountId ? this.grant(accountId, 'openid profile email') : undefined);
      },
      renderError: (context, { error_description: reason }) => {
        if (context.path.endsWith('/logout')) context.body = `Die Abmeldung ist fehlgeschlagen: ${reason}`;
        else context.redirect('/'); // a stale login page, as a rule: start again
      },
      issueRefreshToken: () => true,
      rotateRefreshToken: false, // two tabs may refresh at once
      extraTokenClaims: (_context, token) => {
        const person = 'accountId' in token && token.accountId ? this.person(token.accountId) : undefined;
        return person && { name: fullName(person), roles: tokenRoles(person), groups: tokenGroups(person) };
      },
      ttl: {
        AccessToken: lifetime,
        IdToken: lifetime,
        AuthorizationCode: 60,
        Interaction: day,
        Session: 30 * day,
        Grant: 30 * day,
        RefreshToken: 30 * day,
      },
      features: {
        devInteractions: { enabled: false },
        userinfo: { enabled: false },
        resourceIndicators: {
          enabled: true, // access tokens that can be read: JWT
          defaultResource: () => api,
          getResourceServerInfo: () => ({ scope: '', audience: 'account', accessTokenFormat: 'jwt' }),
        },
        rpInitiatedLogout: {
          enabled: true,
          logoutSource: (context, form) => {
            const confirmed = form.replace('</form>', '<input type="hidden" name="logout" value="yes"></form>');
            context.body = `<!doctype html><title>Abmeldung</title>${confirmed}<script>document.forms[0].submit()</script>`;
          },
        },
      },
    });
    const client = provider.Client.prototype as unknown as Record<string, (uri: string) => boolean>;
    // A login returns to the page that it came from, so only the origin can be compared.
    client['redirectUriAllowed'] = (uri) => URL.canParse(uri) && origins.includes(new URL(uri).origin);
    client['postLogoutRedirectUriAllowed'] = (uri) => origins.some((origin) => [origin, `${origin}/qr-login`].includes(uri));
    return provider;
  }

  /** Answers everything below the realm's path except the login page. */
  handle(request: IncomingMessage, response: ServerResponse): void {
    Object.assign(request, { originalUrl: request.url });
    request.url = request.url?.slice(this.path.length);
    void this.provider.callback()(request, response);
  }

  /** What a login page is shown for besides the login, and to whom. */
  async requestedAction(
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<{ action: IdentityAction; person: Person } | undefined> {
    const interaction = await this.provider.interactionDetails(request, response).catch(() => undefined);
    const person = interaction?.session && this.person(interaction.session.accountId);
    const isAsked = person && interaction.prompt.name === 'action';
    return isAsked ? { action: interaction.params['kc_action'] as IdentityAction, person } : undefined;
  }

  /** Where the browser goes after the login page was answered. */
  async finish(
    request: IncomingMessage,
    response: ServerResponse,
    result: { login: { accountId: string } } | { action: string },
  ): Promise<string> {
    try {
      return await this.provider.interactionResult(request, response, result);
    } catch {
      return '/'; // the login page was older than its login: start again
    }
  }

  /** A lasting token for somebody who showed a login card. */
  async refreshTokenFor(accountId: string): Promise<string> {
    const scope = 'openid profile email';
    const grant = await this.grant(accountId, scope);
    const client = found(await this.provider.Client.find(clientId));
    const token = new this.provider.RefreshToken({
      accountId,
      client,
      grantId: grant.jti,
      gty: 'authorization_code',
      scope,
      resource: `${this.issuer}/api`,
    } as ConstructorParameters<Provider['RefreshToken']>[0]);
    return token.save();
  }

  async asker(authorization: string | undefined): Promise<Asker | undefined> {
    const token = /^Bearer (.+)$/i.exec(authorization ?? '')?.[1];
    if (!token) return undefined;
    try {
      const { payload } = await jwtVerify(token, this.keys, { issuer: this.issuer, audience: 'account' });
      const { sub, name, roles, groups } = payload as unknown as Omit<Asker, 'id'> & { sub: string };
      return { id: sub, name, roles, groups };
    } catch {
      return undefined; // expired or not ours
    }
  }

  private async grant(accountId: string, scope: string) {
    const grant = new this.provider.Grant({ accountId, clientId });
    grant.addOIDCScope(scope);
    await grant.save();
    return grant;
  }

  private person(id: string): Person | undefined {
    const person = this.store.records<Person>('people').get(id);
    return person?.enabled ? person : undefined;
  }
}

interface Secrets {
  id: string;
  key: JWK;
  cookieKey: string;
}

/** Made on the first start and kept, so that a restart logs nobody out. */
function ownSecrets(store: Store): Secrets {
  const records = store.records<Secrets>('secrets');
  const known = records.get('identity');
  if (known) return known;
  const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
  const key: JWK = { ...(privateKey.export({ format: 'jwk' }) as JWK), kid: 'local', use: 'sig', alg: 'RS256' };
  return records.put({ id: 'identity', key, cookieKey: randomBytes(32).toString('hex') });
}

function publicPart({ kty, n, e, kid, alg, use }: JWK): JWK {
  return { kty, n, e, kid, alg, use } as JWK;
}

function removeExpired(store: Store): void {
  for (const model of ['Session', 'Interaction', 'Grant', 'AuthorizationCode', 'RefreshToken']) {
    const records = store.records<StoredToken>(`identity ${model}`);
    for (const { id, expires } of records.all()) if (expires < Date.now()) records.remove(id);
  }
}

/** Ends the logins that a person's cards have opened. Where he has logged in by himself he stays so. */
export function endCardLogins(store: Store, personId: string): void {
  const tokens = store.records<StoredToken>('identity RefreshToken');
  // Only the login page opens a session.
  for (const { id, payload } of tokens.holding('payload', personId)) if (!payload.sessionUid) tokens.remove(id);
}

function storedTokens(store: Store, model: string): Adapter {
  const records = store.records<StoredToken>(`identity ${model}`);
  const payload = (stored: StoredToken | undefined) => (stored && stored.expires > Date.now() ? stored.payload : undefined);
  return {
    async upsert(id, newPayload, seconds) {
      records.put({ id, payload: newPayload, expires: Date.now() + seconds * 1000 });
    },
    async find(id) {
      return payload(records.get(id));
    },
    async findByUid(uid) {
      return payload(records.all().find((stored) => stored.payload.uid === uid));
    },
    async findByUserCode() {
      return undefined;
    },
    async consume(id) {
      const stored = records.get(id);
      if (stored) records.put({ ...stored, payload: { ...stored.payload, consumed: Math.floor(Date.now() / 1000) } });
    },
    async destroy(id) {
      records.remove(id);
    },
    async revokeByGrantId(grantId) {
      for (const stored of records.all()) if (stored.payload.grantId === grantId) records.remove(stored.id);
    },
  };
}
