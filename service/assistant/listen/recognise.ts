import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Problem } from '../../http/problem';
import { gatewayProblem } from '../aiSessions';

export interface Recognition {
  readonly program: string;
  readonly wav: Uint8Array;
  readonly lang: string;
  readonly timeoutMs: number;
  /** Ends the program and deletes the recording at once when aborted, since the service may be about to exit. */
  readonly signal: AbortSignal;
}

/** The longest output that is accepted: far more than any question, but little enough to keep in memory. */
const MAX_PRINTED = 64 * 1024;

export const recogniserMissing = () => gatewayProblem(503, 'ai.unavailable', 'Speech cannot be recognised here.');

/** Ends the recogniser and its child processes, since it may be a script that starts the real program. */
function endWithChildren(child: ChildProcess) {
  try {
    if (child.pid !== undefined) process.kill(-child.pid, 'SIGKILL');
  } catch {
    // The program has ended already, or this system has no process groups.
    child.kill('SIGKILL');
  }
}

/** Runs the recogniser on a recording, and gives the words that it prints. */
export function recognise({ program, wav, lang, timeoutMs, signal }: Recognition): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-speech-'));
  const removeSound = () => rmSync(folder, { recursive: true, force: true, maxRetries: 3 });

  return new Promise<string>((resolve, reject) => {
    const file = join(folder, 'question.wav');
    writeFileSync(file, wav, { mode: 0o600 });
    // The program's error output is ignored, since it may contain the question, which must not get into the log.
    const child = spawn(program, [file, lang], { stdio: ['ignore', 'pipe', 'ignore'], detached: true });
    let printed = '';
    let over = false;

    function end(problem?: Error) {
      if (over) return;
      over = true;
      clearTimeout(limit);
      if (!problem) return resolve(printed.trim());
      endWithChildren(child);
      removeSound();
      reject(problem);
    }
    function fail(why: string) {
      if (!over) console.error(`The recogniser ${why}.`);
      end(recogniserMissing());
    }

    const limit = setTimeout(() => end(gatewayProblem(504, 'ai.timeout', 'The recogniser took too long.')), timeoutMs);
    signal.addEventListener('abort', () => end(recogniserMissing()));
    child.on('error', (error) => fail(`could not be started: ${error.message}`));
    child.on('close', (code, killedBy) => (code === 0 ? end() : fail(`ended with ${code ?? killedBy}`)));
    child.stdout.setEncoding('utf8').on('data', (text: string) => {
      printed += text;
      if (printed.length > MAX_PRINTED) fail('printed without end');
    });
  })
    .catch((error) => {
      if (error instanceof Problem) throw error;
      console.error(error);
      throw recogniserMissing();
    })
    .finally(removeSound);
}
