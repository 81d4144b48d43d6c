import type { Page } from 'playwright-core';

interface Ride {
  /** 95 of 100 frames took no longer than this. */
  readonly p95Ms: number;
  /** The number of rows that were drawn in the wrong place. */
  readonly misplaced: number;
}

/** Scrolls by `step` pixels in each frame, and checks the order of the visible rows in every tenth frame. */
const ride = (page: Page, step: number, rowSelector: string): Promise<Ride> =>
  page.evaluate(
    async ([pixels, selector]) => {
      const tall = (element: Element) => element.scrollHeight > 100_000 && element.clientHeight < 2000;
      const list = [...document.querySelectorAll('div')].find(tall) as HTMLElement;
      const frames: number[] = [];
      let misplaced = 0;
      for (let frame = 0; frame < 300; frame++) {
        const start = performance.now();
        list.scrollTop += pixels;
        await new Promise(requestAnimationFrame);
        frames.push(performance.now() - start);
        if (frame % 10 > 0) continue;
        const rows = [...list.querySelectorAll(selector)].map((row) => ({
          number: Number((row.ariaLabel ?? row.querySelector('[dir=auto]')?.textContent)?.match(/\d+(?=,|$)/)?.[0]),
          top: row.getBoundingClientRect().top,
        }));
        rows.sort((a, b) => a.top - b.top);
        misplaced += rows.filter((row, index) => !(row.number > (rows[index - 1]?.number ?? -1))).length;
      }
      return { p95Ms: frames.sort((a, b) => a - b)[284] ?? 0, misplaced };
    },
    [step, rowSelector] as const,
  );

/** Scrolls the page's long list slowly, quickly and back. Its rows must have rising numbers. */
export async function measureScrolling(name: string, page: Page, rowSelector: string): Promise<void> {
  for (const step of [60, 300, 800, -800]) {
    const [moving, floor] = [await ride(page, step, rowSelector), await ride(page, 0, rowSelector)];
    const times = `${moving.p95Ms.toFixed(0)} ms, floor ${floor.p95Ms.toFixed(0)} ms`;
    console.log(`${name} by ${step} px a frame, 95th percentile: ${times}, ${moving.misplaced} rows misplaced`);
  }
}
