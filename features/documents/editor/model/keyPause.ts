import { SLOW_GAP_MS } from '@/core/scanner/codeScanner';

/**
 * Delays adding a scanned item while keys are being typed, e.g. by a scanner that types the next code into a text box
 * of a line. Once that code is complete, `handScanner` restores the line as it was before the code. An item that was
 * merged into the line in between would be lost.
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
    this.timer = setTimeout(() => this.finish(), SLOW_GAP_MS);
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
