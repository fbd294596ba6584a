// `npm run dev`: the client rebuilds and reloads on change, the service restarts on change.
import { watch } from 'node:fs';
import { join } from 'node:path';
import spawn from 'cross-spawn';
import { generate } from './build.mjs';
import { root } from './shell.mjs';

await generate();
let waiting;
watch(join(root, 'src/texts'), { recursive: true }, () => {
  clearTimeout(waiting);
  waiting = setTimeout(() => generate().catch((error) => console.error(error.message)), 200);
});

const start = (command, args) => spawn(command, args, { cwd: root, stdio: 'inherit' });
const children = [
  // By its file: on Windows only the shell around a command would be ended.
  start('node', ['node_modules/tsx/dist/cli.mjs', 'watch', 'service/main.ts', '--port', '4300', ...process.argv.slice(2)]),
  start('ng', ['serve', '--port', '4200']),
];
for (const child of children) child.on('close', () => process.exit());
process.on('exit', () => children.forEach((child) => child.kill()));
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());
