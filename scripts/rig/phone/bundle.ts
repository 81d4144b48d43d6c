import { execFile } from 'node:child_process';
import { globSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';

const execute = promisify(execFile);
const windows = process.platform === 'win32';

/** Bundles the phone app's code into `folder`, as for a release but not compiled. Returns the path of the bundle. */
export async function bundlePhoneApp(folder: string): Promise<string> {
  const args = ['export', '-p', 'android', '--no-minify', '--no-bytecode', '--output-dir', folder];
  const env = { ...process.env, NODE_ENV: 'production' as const, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', CI: '1' };
  await execute('expo', args, { env, shell: windows });
  const [file] = globSync(join(folder, '_expo/static/js/android/*.js'));
  if (!file) throw new Error('The bundle of the phone app is missing.');
  return file;
}

const compilers = { linux: 'linux64-bin/hermesc', darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' };

/** Compiles the app with the phone's own compiler, which refuses some code that Node runs. */
export async function compileForPhone(file: string): Promise<void> {
  const compiler = compilers[process.platform as keyof typeof compilers];
  // Never write to the null device here: the compiler replaces its output by a new file, and as root it could replace
  // the device.
  const args = ['-O0', '-w', '-emit-binary', '-out', `${file}.hbc`, file];
  await execute(join('node_modules/hermes-compiler/hermesc', compiler), args);
}
