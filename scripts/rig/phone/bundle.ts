import { execFile } from 'node:child_process';
import { globSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';

const execute = promisify(execFile);
const windows = process.platform === 'win32';

/** Bundles the phone app's code into `folder`, as a release holds it before it is compiled, and gives its file. */
export async function bundlePhoneApp(folder: string): Promise<string> {
  const args = ['export', '-p', 'android', '--no-minify', '--no-bytecode', '--output-dir', folder];
  const env = { ...process.env, NODE_ENV: 'production' as const, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', CI: '1' };
  await execute('expo', args, { env, shell: windows });
  const [file] = globSync(join(folder, '_expo/static/js/android/*.js'));
  if (!file) throw new Error('The bundle of the phone app is missing.');
  return file;
}

const compilers = { linux: 'linux64-bin/hermesc', darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' };

/** Has the phone's own compiler read the app. It refuses some of what Node runs. */
export async function compileForPhone(file: string): Promise<void> {
  const compiler = compilers[process.platform as keyof typeof compilers];
  // Never into the null device: the compiler puts a new file in the place of its output, and root may do that to a device.
  const args = ['-O0', '-w', '-emit-binary', '-out', `${file}.hbc`, file];
  await execute(join('node_modules/hermes-compiler/hermesc', compiler), args);
}
