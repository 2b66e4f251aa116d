import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { type Backend, startBackend } from './server';
import { logIn, redeem, TestPerson } from './testing/person';

const dataFolder = mkdtempSync(join(tmpdir(), 'dadez-'));
let backend: Backend;

beforeAll(async () => {
  backend = await startBackend({ dataFolder });
});
afterAll(async () => {
  await backend.close();
  rmSync(dataFolder, { recursive: true });
});

describe('login', () => {
  it('tells the application who somebody is, and goes on after a restart', async () => {
    const person = await logIn(backend, 'Anna Berg');
    const payload = JSON.parse(Buffer.from(person.tokens.access_token.split('.')[1] ?? '', 'base64url').toString());
    expect(payload).toMatchObject({ name: 'Anna Berg', roles: ['Administrator', 'Koordinator', 'Bearbeiter'], groups: [] });
    await person.ask('PATCH', 'core/user/me/settings', { settings: { Volume: 40 } });

    const port = Number(new URL(backend.address).port);
    await backend.close();
    backend = await startBackend({ dataFolder, port });

    const tokens = await redeem(backend, { grant_type: 'refresh_token', refresh_token: person.tokens.refresh_token });
    const answer = await new TestPerson(backend, tokens).ask('GET', 'core/user/me/settings');
    expect(answer.body).toMatchObject({ settings: { Volume: 40, StandardAudioOption: 'SelectFile' } });
  });
});
