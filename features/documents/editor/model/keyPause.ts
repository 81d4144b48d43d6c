import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/**
 * Makes a scanned item wait while another code is being typed: once that code is complete, the line that it was typed
 * into is restored, and this would undo what the scan has changed there.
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
