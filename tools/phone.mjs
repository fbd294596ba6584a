// `npm run phone -- --id org.example.church --name "Example Church"` builds the client and makes the phone app's two
// native projects around it, in `phone-project/`. Where they are there already, they take the newest client and plug-ins.
// `--check` tries it with an empty page.
import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { parseArgs } from 'node:util';
import { build, commitOfSources } from './build.mjs';
import { cacheFolder, root, run } from './shell.mjs';

/** Without its sentence an iPhone ends the app at the first use of the camera, the contacts and so on. */
const USAGE_TEXTS = {
  NSCameraUsageDescription: 'The camera takes photos and scans QR codes.',
  NSPhotoLibraryUsageDescription: 'You can choose a photo for a profile, an event or an article.',
  NSPhotoLibraryAddUsageDescription: 'Photos that you take can be kept in your library.',
  NSContactsUsageDescription: 'People can be taken from your contacts and saved there.',
  NSCalendarsUsageDescription: 'Events can be added to your calendar.',
  NSCalendarsWriteOnlyAccessUsageDescription: 'Events can be added to your calendar.',
  NSLocationWhenInUseUsageDescription: 'The map can show where you are.',
  NSMicrophoneUsageDescription: 'You can record a voice message.',
};

/** The App Store refuses an app that doesn't say why it reads files' times and its own settings. */
const PRIVACY_REASONS = {
  NSPrivacyAccessedAPICategoryFileTimestamp: 'C617.1',
  NSPrivacyAccessedAPICategoryUserDefaults: 'CA92.1',
};

const PERMISSIONS = [
  'READ_CONTACTS',
  'WRITE_CONTACTS',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'RECORD_AUDIO',
  'POST_NOTIFICATIONS',
  // Up to Android 10 the documents folder asks for them.
  'READ_EXTERNAL_STORAGE" android:maxSdkVersion="32',
  'WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="29',
];

/** Newer than the last shell that lacked a feature; the program asks before it offers one. */
const FIRST_VERSION = '6.2.0';

/** The oldest Android that the QR code scanner runs on. */
const OLDEST_ANDROID = 26;

const PUSH_LINES = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}
`;

/** Files that don't start give way to the former ones, and aren't fetched again. */
const LIVE_UPDATE = {
  defaultChannel: 'ProductionV3',
  readyTimeout: 20_000,
  autoBlockRolledBackBundles: true,
  autoDeleteBundles: true,
};

const { dependencies, devDependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));

const writeJson = (file, content) => writeFileSync(file, `${JSON.stringify(content, null, 2)}\n`);

/** The shell and its plug-ins, in the versions that the client is built with. */
function writePackages(folder) {
  const all = Object.entries({ ...dependencies, ...devDependencies });
  const shell = Object.fromEntries(all.filter(([name]) => name.includes('capacitor')));
  writeJson(join(folder, 'package.json'), { name: 'phone-project', private: true, dependencies: shell });
}

/** Replaces one piece of a file and fails where it isn't there: the template has changed then. */
function change(file, found, replacement) {
  const text = readFileSync(file, 'utf8');
  const changed = text.replace(found, () => replacement);
  if (changed === text) throw new Error(`${file} has no ${found}`);
  writeFileSync(file, changed);
}

/** Writes the reasons and names their file in the Xcode project wherever it names `config.xml`, under ids of its own. */
function addPrivacyReasons(app) {
  const reasons = Object.entries(PRIVACY_REASONS).map(
    ([kind, reason]) =>
      `<dict><key>NSPrivacyAccessedAPIType</key><string>${kind}</string>` +
      `<key>NSPrivacyAccessedAPITypeReasons</key><array><string>${reason}</string></array></dict>\n`,
  );
  const list = `<plist version="1.0"><dict><key>NSPrivacyAccessedAPITypes</key><array>\n${reasons.join('')}</array></dict></plist>\n`;
  writeFileSync(join(app, 'App/PrivacyInfo.xcprivacy'), `<?xml version="1.0" encoding="UTF-8"?>\n${list}`);
  const project = join(app, 'App.xcodeproj/project.pbxproj');
  for (const line of readFileSync(project, 'utf8').match(/^.*config\.xml.*\n/gm) ?? []) {
    const own = line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('203C412B', '203C412C');
    change(project, line, line + own);
  }
}

async function capacitor(folder, ...args) {
  const { code, output } = await run('cap', args, { cwd: folder, env: { CI: '1' } });
  if (code !== 0) throw new Error(output);
}

async function makeProjects(folder, { id, name, pages }) {
  mkdirSync(folder, { recursive: true });
  writePackages(folder);
  const config = { appId: id, appName: name, webDir: relative(folder, pages), plugins: { LiveUpdate: LIVE_UPDATE } };
  writeJson(join(folder, 'capacitor.config.json'), config);
  for (const platform of ['android', 'ios']) await capacitor(folder, 'add', platform);

  const permissions = PERMISSIONS.map((one) => `    <uses-permission android:name="android.permission.${one}" />\n`);
  change(join(folder, 'android/app/src/main/AndroidManifest.xml'), '</manifest>', `${permissions.join('')}</manifest>`);
  change(join(folder, 'android/variables.gradle'), /minSdkVersion = \d+/, `minSdkVersion = ${OLDEST_ANDROID}`);
  change(join(folder, 'android/app/build.gradle'), /versionName ".+"/, `versionName "${FIRST_VERSION}"`);
  change(
    join(folder, 'ios/App/App.xcodeproj/project.pbxproj'),
    /MARKETING_VERSION = .+;/g,
    `MARKETING_VERSION = ${FIRST_VERSION};`,
  );
  const texts = Object.entries(USAGE_TEXTS).map(([key, text]) => `\t<key>${key}</key>\n\t<string>${text}</string>\n`);
  change(join(folder, 'ios/App/App/Info.plist'), /<\/dict>\s*<\/plist>/, `${texts.join('')}</dict>\n</plist>`);
  addPrivacyReasons(join(folder, 'ios/App'));
  change(join(folder, 'ios/App/App/AppDelegate.swift'), /\}\s*$/, PUSH_LINES);
}

/** What Gradle refuses in the file of a plug-in that was written for another version of Android's build. */
function gradleFaults(plugin, gradleFile, shellVersion) {
  const major = (text) => Number(/com\.android\.tools\.build:gradle:(\d+)/.exec(text)?.[1]);
  const asks = major(gradleFile);
  const faults = [];
  if (asks > shellVersion) faults.push(`is built with Android's Gradle plug-in ${asks}, the shell with ${shellVersion}`);
  if (shellVersion >= 9) {
    if (gradleFile.includes("'proguard-android.txt'")) faults.push('asks for proguard-android.txt, which is gone');
    const bringsKotlin = /^apply plugin: '(org\.jetbrains\.)?kotlin[.-]android'/m.test(gradleFile);
    if (bringsKotlin) faults.push('brings a Kotlin plug-in of its own');
  }
  return faults.map((fault) => `${plugin} ${fault}`);
}

async function check() {
  mkdirSync(cacheFolder, { recursive: true });
  const folder = mkdtempSync(join(cacheFolder, 'phone-'));
  try {
    const pages = join(folder, 'pages');
    mkdirSync(pages);
    writeFileSync(join(pages, 'index.html'), '<!doctype html><title>Check</title>');
    await makeProjects(folder, { id: 'org.example.church', name: 'Example Church', pages });
    const read = (file) => readFileSync(join(folder, 'android', file), 'utf8');
    const shellVersion = Number(/com\.android\.tools\.build:gradle:(\d+)/.exec(read('build.gradle'))[1]);
    const plugins = [...read('capacitor.settings.gradle').matchAll(/project\('(.+)'\)\.projectDir = new File\('(.+)'\)/g)];
    if (plugins.length < 2) throw new Error('The Android project has no plug-ins.');
    const faults = plugins.flatMap(([, name, place]) =>
      gradleFaults(name, readFileSync(join(folder, 'android', place, 'build.gradle'), 'utf8'), shellVersion),
    );
    if (faults.length) throw new Error(faults.join('\n'));
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
}

const { values: options } = parseArgs({
  options: { id: { type: 'string' }, name: { type: 'string' }, check: { type: 'boolean' } },
});
try {
  if (options.check) await check();
  else {
    const { id, name } = options;
    // Inside the program's folder, where Gradle and Xcode find the plug-ins.
    const place = join(root, 'phone-project');
    const isThere = existsSync(join(place, 'capacitor.config.json'));
    if (!isThere && !(id && name)) throw new Error('npm run phone -- --id org.example.church --name "Example Church"');
    const pages = join(root, await build('phone', { commit: commitOfSources() }));
    if (isThere) {
      writePackages(place);
      await capacitor(place, 'sync');
    } else {
      // Whatever ends this half-way leaves no projects that look finished.
      const draft = join(root, 'dist-phone-project');
      rmSync(draft, { recursive: true, force: true });
      await makeProjects(draft, { id, name, pages });
      renameSync(draft, place);
    }
    console.log(`The projects are in ${join(place, 'android')} and ${join(place, 'ios')}.`);
  }
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
