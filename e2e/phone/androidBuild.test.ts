import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';

const execute = promisify(execFile);

interface Named {
  readonly $: Readonly<Record<string, string>>;
  readonly _?: string;
}

const colorOf = ({ resources }: { resources: { color: Named[] } }) =>
  resources.color.find(({ $ }) => $.name === 'splashscreen_background')?._;

test('the Android build has the splash screen, and declares that Bluetooth is never used for the location', async () => {
  const env = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' };
  const shell = process.platform === 'win32';
  const { stdout } = await execute('expo', ['config', '--type', 'introspect', '--json'], { env, shell });
  const { manifest, colors, colorsNight } = JSON.parse(stdout)._internal.modResults.android;
  const rights: Named[] = manifest.manifest['uses-permission'];
  const scan = rights.filter(({ $ }) => $['android:name'] === 'android.permission.BLUETOOTH_SCAN');
  expect([colorOf(colors), colorOf(colorsNight)]).toEqual(['#FFFFFF', '#0F1216']);
  expect(scan.map(({ $ }) => $['android:usesPermissionFlags'])).toEqual(['neverForLocation']);
});
