import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/**
 * Delays a scanned item while the scanner types the next code into a line. The item may be merged into that line, and
 * would be lost when the line is restored.
 */
export class KeyPause {
  private until = Promise.resolve();
  private end = () => {};
  private timer: ReturnType<typeof setTimeout> | undefined;

  keyTyped(): void {
    if (this.timer === undefined) {
      this.until = new Promise((resolve) => {
        this.end = resolve;
      });
    }
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.finish(), SCAN_MAX_GAP_MS);
  }

  finish(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.end();
  }

  async finished(): Promise<void> {
    while (this.timer !== undefined) await this.until;
  }
}
