// `npm run pictures -- /Core/Group /Core/Member --as leader`: one sheet for each address in `.pictures/`,
// with the page at 1400 and 390 pixels in English and Arabic.
import { parseArgs } from 'node:util';
import { build } from './build.mjs';
import { run } from './shell.mjs';

const USERS = ['administrator', 'leader', 'member', 'visitor'];

const { values, positionals: addresses } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'administrator' },
    height: { type: 'string', default: '900' },
    click: { type: 'string', multiple: true, default: [] },
  },
});
const as = USERS.find((user) => user.startsWith(values.as));
if (!as || !addresses.length) {
  console.error(`npm run pictures -- <address> … [--as ${USERS.join('|')}] [--height 900] [--click <CSS selector>] …`);
  process.exit(1);
}

const client = await build(addresses.some((address) => address.startsWith('/gallery')) ? 'development' : 'production').catch(
  (error) => {
    console.error(error.message);
    process.exit(1);
  },
);
const PICTURES_OF = JSON.stringify({ addresses, as, height: Number(values.height), click: values.click });
const { code, output } = await run('playwright', ['test'], { env: { PICTURES_OF, CLIENT: client, QUIET: '1' } });
console.log(code === 0 ? output.match(/^Pictures: .*/gm).join('\n') : output);
process.exit(code);
