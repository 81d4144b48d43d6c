/*
 * Runs on a worker thread: one engine, made from the store file at start, does the jobs, and each
 * answer repeats its message's id, as answers may overlap.
 */
import { inspect } from 'node:util';
import { parentPort, workerData } from 'node:worker_threads';
import type { ReportJob } from './job';
import { ReportEngine } from './reportEngine';
import type { ThreadAnswer } from './reportThread';

const engine = new ReportEngine(workerData.storeFile);
const answer = (message: ThreadAnswer) => parentPort?.postMessage(message);

parentPort?.on('message', ({ id, job }: { id: number; job: ReportJob }) => {
  engine.do(job).then(
    (body) => answer({ id, body }),
    (error) => answer({ id, failure: inspect(error) }),
  );
});
