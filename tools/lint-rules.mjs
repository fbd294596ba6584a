/** The house rules that no ready-made lint rule holds. */

const FOLDER = /src\/app\/([^/]+)\//;

/** What every folder may import; features meet each other only through the other's doors. */
const OPEN_TO_ALL = new Set(['core', 'shared']);

/** The folders that lower ones may not reach up to. */
const LOWER = { core: new Set(['core']), shared: new Set(['core', 'shared']) };

/** A feature's door, and a second one for its components, so that who needs a service doesn't load them; a third spares members the staff's. */
const DOORS = /^(index|screens|member-screens)(\.ts)?$/;

function folderOfImport(source, file) {
  if (source.startsWith('@app/')) return source.slice(5).split('/');
  if (!source.startsWith('.')) return null;
  const inside = new URL(source, `file://${file}`).pathname.split('/src/app/')[1];
  return inside ? inside.split('/') : null;
}

const ownFolder = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const file = context.filename.replaceAll('\\', '/');
    const own = FOLDER.exec(file)?.[1];
    if (!own) return {};
    const check = (node) => {
      const parts = node.source && typeof node.source.value === 'string' ? folderOfImport(node.source.value, file) : null;
      if (!parts || parts[0] === own) return;
      const [folder, ...rest] = parts;
      const lazy = node.type === 'ImportExpression';
      if (LOWER[own]) {
        if (!LOWER[own].has(folder) && !lazy) context.report({ node, message: `${own} must not import from ${folder}.` });
        return;
      }
      const throughDoor = rest.length === 0 || (rest.length === 1 && DOORS.test(rest[0]));
      if (!OPEN_TO_ALL.has(folder) && !throughDoor && !lazy) {
        context.report({
          node,
          message: `Import ${folder} through its index.ts or screens.ts: features don't know each other's insides.`,
        });
      }
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check, ImportExpression: check };
  },
};

/** A component or module in a feature's `index.ts` would be loaded by everything that wants one of its services. */
const noScreenInIndex = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    if (!/src\/app\/[^/]+\/index\.ts$/.test(context.filename.replaceAll('\\', '/'))) return {};
    const check = (node) => {
      const onlyTypes = node.exportKind === 'type' || node.specifiers?.every(({ exportKind }) => exportKind === 'type');
      if (!onlyTypes && /\.(component|module)$|[/-]screens$/.test(node.source?.value ?? ''))
        context.report({ node, message: 'Export components and their modules from screens.ts.' });
    };
    return { ExportNamedDeclaration: check, ExportAllDeclaration: check };
  },
};

const stateChangeDetection = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return {
      Decorator(node) {
        const call = node.expression;
        if (call.type !== 'CallExpression' || call.callee.name !== 'Component') return;
        const has = call.arguments[0]?.properties?.some((property) => property.key?.name === 'changeDetection');
        if (!has)
          context.report({
            node,
            message: 'State changeDetection: Eager for screens, OnPush for small parts with plain inputs.',
          });
      },
    };
  },
};

/** An `ng-template` is no element: only a binding hands its class to the directive that stands on it. */
const templateClass = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return {
      'Template[tagName="ng-template"]'(node) {
        const plain = node.attributes.find((attribute) => attribute.name === 'class');
        if (plain)
          context.report({ loc: node.loc, message: `Write [class]="'${plain.value}'": a plain class on ng-template is lost.` });
      },
    };
  },
};

/** Stored markup has styles of its own, which must not reach past its place. */
const storedText = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return {
      Element(node) {
        const isStored = node.inputs.some(({ name, value }) => name === 'innerHTML' && value.ast?.name === 'safe');
        const classes = node.attributes.find(({ name }) => name === 'class')?.value ?? '';
        if (isStored && !/\bstored-text\b/.test(classes))
          context.report({ loc: node.loc, message: 'Give stored markup the class "stored-text", which keeps it in its place.' });
      },
    };
  },
};

export default {
  rules: {
    'own-folder': ownFolder,
    'no-screen-in-index': noScreenInIndex,
    'state-change-detection': stateChangeDetection,
    'template-class': templateClass,
    'stored-text': storedText,
  },
};
