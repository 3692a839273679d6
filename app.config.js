const { cpSync, mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const {
  withAndroidManifest,
  withAppDelegate,
  withDangerousMod,
  withEntitlementsPlist,
  withMainActivity,
  withProjectBuildGradle,
} = require('expo/config-plugins');
const typescript = require('tsx/cjs/api');

const load = (path) => typescript.require(`./app/localization/${path}.ts`, __filename);
const { LANGUAGES } = load('languages');

/**
 * The minutes until this process began, which may read this file several times. Stores take each number once, and only
 * higher ones.
 */
const BUILD = Math.floor(performance.timeOrigin / 60_000);

/**
 * Adds to `app.json` the keys that each maker of a phone app has to bring along, and the texts of the app itself. Lint
 * reads this file too, with no more than an empty list of plugins.
 */
module.exports = ({ config }) => ({
  ...config,
  locales: Object.fromEntries(LANGUAGES.map((language) => [language, { ios: getReasons(language) }])),
  ios: {
    ...config.ios,
    // Apple allows four digits, and then twice two.
    buildNumber: [BUILD / 10_000, (BUILD / 100) % 100, BUILD % 100].map(Math.floor).join('.'),
    infoPlist: { ...config.ios?.infoPlist, ...getReasons('en') },
  },
  android: {
    ...config.android,
    versionCode: BUILD,
    // Google's map ends an app without a key. With a wrong one, only what Google itself draws is missing.
    config: { googleMaps: { apiKey: process.env.EXPO_PUBLIC_JORVELA_GOOGLE_MAPS_KEY || 'none' } },
  },
  plugins: [
    // What is added first has the last word.
    withoutUnusedCapabilities,
    ...config.plugins,
    // The SDK records in release builds for Android only with a licence key, which goes into the app's manifest.
    ['react-native-background-geolocation', { license: process.env.JORVELA_LOCATION_SDK_LICENSE ?? '' }],
    withAndroidLibraries,
    withTrackingIcon,
    withPeriodicTask,
    withFreshStart,
    withoutCopies,
  ],
});

/** What iOS says when it asks for a permission. */
function getReasons(language) {
  const { permission } = load(`tables/${language}/permission`);
  const position = permission.location.permission_screen.body;
  const bluetooth = permission.bluetooth.permission_screen.body_add_beacon;
  return {
    NSLocationWhenInUseUsageDescription: position,
    NSLocationAlwaysAndWhenInUseUsageDescription: position,
    NSMotionUsageDescription: permission.motion.permission_screen.body,
    NSBluetoothAlwaysUsageDescription: bluetooth,
    NSBluetoothPeripheralUsageDescription: bluetooth,
  };
}

const ANDROID_LIBRARIES = `
// Several packages use Google's location library, and the location SDK has another build for versions before 21.
ext.googlePlayServicesLocationVersion = '21.3.0'

allprojects {
  repositories {
    maven { url "\${project(':react-native-background-fetch').projectDir}/libs" }
  }
}
`;

function withAndroidLibraries(config) {
  return withProjectBuildGradle(config, (project) => {
    // The file may be there from before.
    project.modResults.contents = project.modResults.contents.replace(ANDROID_LIBRARIES, '') + ANDROID_LIBRARIES;
    return project;
  });
}

/** What Android shows while the location SDK works, under the name that `getNotification` of the app gives it. */
function withTrackingIcon(config) {
  const copyIcon = (project) => {
    const resources = join(project.modRequest.platformProjectRoot, 'app/src/main/res');
    cpSync(join(__dirname, 'assets/notification.png'), join(resources, 'mipmap-xxxhdpi/ic_notification.png'));
    return project;
  };
  return withDangerousMod(config, ['android', copyIcon]);
}

/** A free account at Apple can't sign an app that asks for them. */
function withoutUnusedCapabilities(config) {
  return withEntitlementsPlist(config, (project) => {
    const { modResults } = project;
    // All notifications come from the app itself.
    delete modResults['aps-environment'];
    if (!process.env.EXPO_PUBLIC_JORVELA_APPLE_SIGN_IN) {
      delete modResults['com.apple.developer.applesignin'];
    }
    return project;
  });
}

const LAUNCHED = 'return super.application(application, didFinishLaunchingWithOptions: launchOptions)';
const REGISTER_TASK = 'TSBackgroundFetch.sharedInstance().didFinishLaunching()';

/** iOS learns only while it launches the app for which task it may wake it later. The package leaves that to the app. */
function withPeriodicTask(config) {
  return withAppDelegate(config, (project) => {
    const { contents } = project.modResults;
    // The file may be there from before.
    if (!contents.includes(REGISTER_TASK)) {
      const changed = contents.replace(LAUNCHED, `${REGISTER_TASK}\n    ${LAUNCHED}`);
      project.modResults.contents = `import TSBackgroundFetch\n${changed}`;
    }
    return project;
  });
}

const CREATED = 'super.onCreate(null)';
const PASS_ON_ENTRY = 'expo.modules.quickactions.ExpoQuickActionsModule.handleShortcutIntent(intent)';
const FORGET_LINK = `if (savedInstanceState != null) {
      intent = android.content.Intent(android.content.Intent.ACTION_MAIN)
    }`;

/**
 * Android hands an activity that it makes anew what once opened it: "Start tracking" would start another trip. And where
 * only the screens were gone, the menu of the icon tells a running app of its entry only if the activity does.
 */
function withFreshStart(config) {
  return withMainActivity(config, (project) => {
    const { contents } = project.modResults;
    // The file may be there from before.
    if (!contents.includes(FORGET_LINK)) {
      project.modResults.contents = contents.replace(CREATED, `${FORGET_LINK}\n    ${CREATED}\n    ${PASS_ON_ENTRY}`);
    }
    return project;
  });
}

const COPIED = ['root', 'file', 'database', 'sharedpref', 'external'];

/** The server keeps the log. Without these rules, Android 12 and newer would still copy it to a person's next phone. */
function withoutCopies(config) {
  const writeRules = (project) => {
    const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml');
    const rules = COPIED.map((domain) => `<exclude domain="${domain}" path="." />`).join('');
    const parts = ['cloud-backup', 'device-transfer'].map((part) => `<${part}>${rules}</${part}>`).join('');
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, 'copies.xml'), `<data-extraction-rules>${parts}</data-extraction-rules>\n`);
    return project;
  };
  return withAndroidManifest(withDangerousMod(config, ['android', writeRules]), (project) => {
    const [application] = project.modResults.manifest.application;
    application.$['android:dataExtractionRules'] = '@xml/copies';
    return project;
  });
}
