const runs = 4;

/** The shortest of several runs, in milliseconds: what else a machine does only ever adds to one. Each is prepared first. */
export async function leastMs(prepare: (run: number) => Promise<() => Promise<unknown>>): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < runs; run += 1) {
    const work = await prepare(run);
    const start = performance.now();
    await work();
    times.push(performance.now() - start);
  }
  return Math.min(...times);
}
