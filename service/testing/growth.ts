const runs = 5;

/** The shortest of several runs, in milliseconds: what else a machine does only ever adds to one. */
export async function leastMs(work: (run: number) => unknown): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < runs; run += 1) {
    const start = performance.now();
    await work(run);
    times.push(performance.now() - start);
  }
  return Math.min(...times);
}
