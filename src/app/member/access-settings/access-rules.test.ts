import { AccessSwitch, isLocked, turn } from './access-rules';

const NAMES = {
  existing: 'EnableExistingMembers',
  new: 'EnableNewMembers',
  auto: 'EnableAutoApproval',
  custom: 'EnableCustomRegistration',
  hide: 'HideEventsFromPendingApprovalMembers',
  ssn: 'UseSsnToLogin',
  mobile: 'EnableUsingMobilePassword',
} as const;
const short = Object.keys(NAMES) as (keyof typeof NAMES)[];

test.each([
  ['existing new auto', 'existing', '', 'custom hide mobile'],
  ['', 'new', 'existing new', 'mobile'],
  ['existing new', 'custom', 'new custom', 'existing mobile'],
  ['new custom', 'custom', 'existing new', 'mobile'],
  ['new custom hide', 'new', '', 'custom hide mobile'],
  ['existing new hide', 'auto', 'existing new auto', 'hide mobile'],
  ['new custom ssn mobile', 'ssn', 'new custom', 'existing mobile'],
] as const)('with "%s" on, turning %s leaves "%s" on and locks "%s"', (before, turned, after, locked) => {
  const entries = short.map((name) => [NAMES[name], before.split(' ').includes(name)]);
  const settings = Object.fromEntries(entries) as Record<AccessSwitch, boolean>;
  turn(settings, NAMES[turned], !settings[NAMES[turned]]);
  expect(short.filter((name) => settings[NAMES[name]]).join(' ')).toBe(after);
  expect(short.filter((name) => isLocked(settings, NAMES[name])).join(' ')).toBe(locked);
});
