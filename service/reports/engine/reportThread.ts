import { join } from 'node:path';
import { Worker, type WorkerOptions } from 'node:worker_threads';
import type { DoReportJob } from './job';

export type ThreadAnswer = { readonly id: number } & ({ readonly body: Uint8Array } | { readonly failure: string });

const startWorker = (options: WorkerOptions) => new Worker(join(import.meta.dirname, 'threadMain.ts'), options);

/**
 * Computes reports in a worker thread, which is started with the first report. A report can take seconds, and would
 * block the main thread, which gives bill numbers to people who wait at a counter.
 */
export function reportThread(storeFile: string, start = startWorker): DoReportJob {
  let running: DoReportJob | null = null;

  function open(): DoReportJob {
    const worker = start({ workerData: { storeFile } });
    const waiting = new Map<number, PromiseWithResolvers<Uint8Array>>();
    let lastId = 0;
    const ask: DoReportJob = (job) => {
      const answer = Promise.withResolvers<Uint8Array>();
      lastId += 1;
      waiting.set(lastId, answer);
      worker.ref();
      worker.postMessage({ id: lastId, job });
      return answer.promise;
    };
    const rejectAll = (cause: unknown) => {
      if (running === ask) running = null;
      for (const { reject } of waiting.values()) reject(new Error('The thread of the reports has died.', { cause }));
      waiting.clear();
    };
    worker.on('error', rejectAll).on('exit', rejectAll);
    worker.on('message', (answer: ThreadAnswer) => {
      if ('body' in answer) waiting.get(answer.id)?.resolve(answer.body);
      else waiting.get(answer.id)?.reject(new Error(answer.failure));
      waiting.delete(answer.id);
      // An idle thread must not keep the process alive.
      if (waiting.size === 0) worker.unref();
    });
    return ask;
  }

  return (job) => {
    running ??= open();
    return running(job);
  };
}
