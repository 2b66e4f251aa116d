/** The kiosk shell as a program of its own, with settings that only tests may give it (as JSON in its first argument). */
import { type ShellSettings, runShell } from '../../shell/shell';

process.exit(await runShell(JSON.parse(process.argv[2] ?? '') as ShellSettings));
