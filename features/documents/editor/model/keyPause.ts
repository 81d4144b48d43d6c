import { SCAN_MAX_GAP_MS } from '@/core/scanner/scanBurst';

/** Lets a scanned item wait for the code that is being typed: it may change the very line that is to be put back. */
export class KeyPause {
  private until = Promise.resolve();
  private end = () => {};
  private timer: ReturnType<typeof setTimeout> | undefined;

  heard(): void {
    if (this.timer === undefined) {
      this.until = new Promise((resolve) => {
        this.end = resolve;
      });
    }
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.atRest(), SCAN_MAX_GAP_MS);
  }

  atRest(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.end();
  }

  async over(): Promise<void> {
    while (this.timer !== undefined) await this.until;
  }
}
