import { type ChildProcess, fork, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { DeviceCalls } from './device';

const typescript = ['--import', './scripts/resolve.mjs'];

/** Starts the service and the devices of a test, and keeps their files. `end` stops them all and deletes the files. */
export class Machines {
  readonly folder = mkdtempSync(join(tmpdir(), 'kelvara-sync-'));
  private readonly processes = new Set<ChildProcess>();

  /** Starts the service, on a free port if none is given. A service that is started again finds its data. */
  async startService(port = 0) {
    const env = { ...process.env, KELVARA_PORT: `${port}`, KELVARA_DATA: join(this.folder, 'service') };
    // Ends the service when its standard input closes. This also happens if this process is killed before it can end
    // the service.
    const start = `process.stdin.resume().on('end', () => process.exit());
      import('./service/main.ts').then(({ startService }) => startService({ inTest: true }))`;
    const service = this.keep(spawn(process.execPath, [...typescript, '-e', start], { env, stdio: 'pipe' }));
    service.stderr?.pipe(process.stderr);
    const [greeting] = await once(service.stdout as NonNullable<typeof service.stdout>, 'data');
    const servicePort = Number(/localhost:(\d+)/.exec(`${greeting}`)?.[1]);
    let output = '';
    service.stdout?.on('data', (text) => {
      output += text;
    });
    const kill = async () => {
      service.kill('SIGKILL');
      await once(service, 'exit');
    };
    const restart = async () => {
      await kill();
      await this.startService(servicePort);
    };
    const file = join(env.KELVARA_DATA, 'kelvara.db');
    /** The service's log. It has the codes and links that the service would otherwise send by mail. */
    const log = () => output;
    return { port: servicePort, url: `http://localhost:${servicePort}`, file, log, kill, restart };
  }

  /** Starts a device. With the folder of an earlier device, it finds that device's data. */
  startDevice(url: string, name: string, folder = mkdtempSync(join(this.folder, 'device-'))) {
    const deviceId = `${name}-0000-7000-8000-000000000000`;
    // `silent` keeps the device's output, such as the sync client's warnings, out of the test's output.
    const options = { execArgv: typescript, silent: true };
    const device = this.keep(fork('scripts/rig/device.ts', [url, folder, deviceId], options));
    const ended = once(device, 'exit');
    let log = '';
    device.stderr?.on('data', (text) => {
      log += text;
    });
    device.on('exit', () => {
      for (const { reject } of waiting.values()) reject(new Error(`${name} has ended: ${log.slice(-2000)}`));
    });
    const waiting = new Map<number, { resolve(value: unknown): void; reject(error: Error): void }>();
    device.on('message', ({ id, result, error }: { id: number; result: unknown; error?: string }) => {
      const call = waiting.get(id);
      waiting.delete(id);
      if (error) call?.reject(new Error(`${name}: ${error}`));
      else call?.resolve(result);
    });
    let lastCallId = 0;
    const call = (callName: string, args: unknown[]) =>
      new Promise((resolve, reject) => {
        lastCallId += 1;
        waiting.set(lastCallId, { resolve, reject });
        device.send({ id: lastCallId, name: callName, args });
      });
    const calls = new Proxy(
      {},
      {
        get:
          (_, callName: string) =>
          (...args: unknown[]) =>
            call(callName, args),
      },
    );
    return {
      folder,
      do: calls as DeviceCalls,
      kill: async () => {
        device.kill('SIGKILL');
        await ended;
      },
      /** Resolves when the process of the device has ended. */
      ended,
      /** Resolves when the device starts its next upload. */
      nextUpload: () =>
        new Promise<void>((resolve) => {
          const onMessage = (message: { uploading?: boolean }) => {
            if (!message.uploading) return;
            device.off('message', onMessage);
            resolve();
          };
          device.on('message', onMessage);
        }),
    };
  }

  async end() {
    for (const started of this.processes) started.kill('SIGKILL');
    await Promise.all(
      [...this.processes].map((started) => started.exitCode ?? started.signalCode ?? once(started, 'exit')),
    );
    rmSync(this.folder, { recursive: true, force: true });
  }

  private keep(started: ChildProcess): ChildProcess {
    this.processes.add(started);
    return started;
  }
}
