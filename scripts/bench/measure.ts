const median = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

async function once(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/**
 * Times `work` beside `floor`, a baseline such as the least work that any solution would need. Both run in turn: a busy
 * machine slows both, so their ratio stays meaningful.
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
