const median = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

async function once(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/**
 * Compares the time of `work` with the baseline `floor`. They run in turns, so that a busy machine slows them alike.
 */
export async function measure(
  name: string,
  work: () => unknown,
  floor: () => unknown,
  { runs = 15, warmUp = 3 }: { runs?: number; warmUp?: number } = {},
): Promise<{ workMs: number; floorMs: number }> {
  const times: number[] = [];
  const floors: number[] = [];
  for (let run = -warmUp; run < runs; run++) {
    const [workMs, floorMs] = [await once(work), await once(floor)];
    if (run >= 0) {
      times.push(workMs);
      floors.push(floorMs);
    }
  }
  const result = { workMs: median(times), floorMs: median(floors) };
  const ratio = (result.workMs / result.floorMs).toFixed(1);
  console.log(`${name}: ${result.workMs.toFixed(2)} ms, floor ${result.floorMs.toFixed(2)} ms, ratio ${ratio}`);
  return result;
}
