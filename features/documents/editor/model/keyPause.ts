import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/**
 * Makes a scanned item wait while the scanner types the next code into a field of a line. Once that code is complete,
 * the line is restored to what it was before. A piece that was added to the line in the meantime would be lost.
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
