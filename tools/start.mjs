// `npm start`: the built client and the local service with its demo church on one address.
import { spawn } from 'node:child_process';
import { build } from './build.mjs';
import { root } from './shell.mjs';

console.log('Building the client …');
const folder = await build('production').catch((error) => {
  console.error(error.message);
  process.exit(1);
});
const args = ['--import', 'tsx', 'service/main.ts', '--static', folder, ...process.argv.slice(2)];
const service = spawn(process.execPath, args, { cwd: root, stdio: 'inherit' });
service.on('close', (code) => process.exit(code ?? 0));
process.on('SIGTERM', () => service.kill());
