import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/**
 * Delays a scanned item while another code is still arriving, key by key, in a field of a line. After that code, the
 * line is restored to its state before the first key. If the scanned item were added in between, restoring the line
 * would undo it.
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
