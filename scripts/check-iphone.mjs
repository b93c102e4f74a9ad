// node scripts/check-iphone.mjs FOLDER: what the iPhone's project made there must hold. Without the scene the
// system ends the app as it starts; without the texts the App Store takes none.
import { filesIn } from '../phone/native-names.mjs';

const [info, delegate] = [/\/Info\.plist$/, /\/AppDelegate\.swift$/].map((name) =>
  filesIn(`${process.argv[2]}/ios`, name).join('\n'),
);
const faults = [
  !/<key>UISceneDelegateClassName<\/key>\s*<string>EXExpoAppSceneDelegate</.test(info) &&
    'Info.plist names no scene',
  !delegate.includes('ExpoReactNativeFactoryProvider') && 'AppDelegate.swift opens its own window',
  ...['Camera', 'LocationWhenInUse', 'LocalNetwork', 'Motion', 'PhotoLibrary'].map(
    (what) =>
      !new RegExp(`<key>NS${what}UsageDescription</key>\\s*<string>[^<]`).test(info) &&
      `Info.plist has no reason for ${what}`,
  ),
].filter(Boolean);
console.log(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
