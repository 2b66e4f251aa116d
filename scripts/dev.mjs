/** `npm run dev`: the application with live reload, against a local back end on the next port. */
import { spawn } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { ensureInstalled, projectFolder } from './support.mjs';

ensureInstalled();
const port = Number(process.env.PORT ?? 4200);
const backendPort = port + 1;

// The application reads where its services are from the back end instead of from its own file.
const proxyFile = path.join(projectFolder, 'dist', 'dev-proxy.json');
mkdirSync(path.dirname(proxyFile), { recursive: true });
writeFileSync(proxyFile, JSON.stringify({ '/assets/appsettings.json': { target: `http://localhost:${backendPort}` } }));

const start = (args, env = {}) => spawn(process.execPath, args, { cwd: projectFolder, stdio: 'inherit', env: { ...process.env, ...env } });
const programs = [
  start(['node_modules/tsx/dist/cli.mjs', 'watch', 'backend/main.ts'], {
    PORT: String(backendPort),
    OTHER_ORIGINS: `http://localhost:${port}`,
  }),
  start(['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', String(port), '--proxy-config', proxyFile]),
];

/** Neither is of use without the other. */
const end = () => programs.forEach((program) => program.kill());
for (const program of programs) program.once('exit', end);
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, end);
