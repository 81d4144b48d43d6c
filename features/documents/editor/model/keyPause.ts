import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/**
 * Makes a scanned item wait while another code may still be arriving, key by key, in a field of a line. When that code
 * is complete, the line is restored to its state from before the code. Without the wait, this would also undo what the
 * scanned item has changed in the line.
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
