import type { Engine } from './engine';
import { NativeModule, SharedObject } from './expo';

type Headers = [string, string][];

/** The native part of the app's `fetch`, on top of Node's. */
export function networkModule(engine: Engine) {
  class NativeResponse extends SharedObject {
    // These fields must exist from the start. The app's own response class extends this class with a getter, but no
    // setter, for each of them, so a field that is only assigned later would cause an error.
    status = -1;
    statusText = '';
    url = '';
    redirected = false;
    _rawHeaders: Headers = [];
    answer: ReadableStreamDefaultReader<Uint8Array> | undefined;

    /**
     * Sends each part of the answer as an event when it arrives. Nothing waits for the end, because the sync service's
     * stream stays open.
     */
    async startStreaming() {
      void this.emitParts();
      return null;
    }

    arrayBuffer = () => engine.later(async () => engine.bytes(await this.whole()).buffer);
    text = () => engine.later(async () => `${await this.whole()}`);

    cancelStreaming() {
      this.answer?.cancel().catch(() => {});
    }

    private async *parts() {
      for (let part = await this.answer?.read(); part?.value; part = await this.answer?.read()) yield part.value;
    }

    private async whole() {
      return Buffer.concat(await Array.fromAsync(this.parts()));
    }

    private async emitParts() {
      try {
        for await (const part of this.parts()) this.emit('didReceiveResponseData', engine.bytes(part));
        this.emit('didComplete');
      } catch (error) {
        this.emit('didFailWithError', `${error}`);
      }
    }
  }

  class NativeRequest extends SharedObject {
    private readonly stop = new AbortController();
    private readonly response: NativeResponse;

    constructor(response: NativeResponse) {
      super();
      this.response = response;
    }

    start(url: string, { method, headers }: { method: string; headers: Headers }, body: Uint8Array | null) {
      return engine.later(async () => {
        const request = { method, headers: [...headers].map(([name, value]): [string, string] => [name, value]) };
        const answer = await fetch(url, { ...request, body: body && Buffer.from(body), signal: this.stop.signal });
        const { status, statusText, redirected, headers: responseHeaders } = answer;
        const head = { status, statusText, redirected, url: answer.url, _rawHeaders: [...responseHeaders] };
        Object.assign(this.response, head, { answer: answer.body?.getReader() });
      });
    }

    cancel() {
      this.stop.abort();
    }
  }

  return Object.assign(new NativeModule(), { NativeRequest, NativeResponse });
}
