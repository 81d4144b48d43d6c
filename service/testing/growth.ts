const runs = 4;

/**
 * Runs the work several times, and returns the shortest time in milliseconds: other work on the machine can only make a
 * run longer. `prepare` is not measured.
 */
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
