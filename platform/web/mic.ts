import type { Capture } from '../native/mic';

const worklet = `registerProcessor('pcm16', class extends AudioWorkletProcessor { process(inputs) { const ch = inputs[0][0]; if (ch) { const out = new Int16Array(ch.length); for (let i = 0; i < ch.length; i++) { const s = Math.max(-1, Math.min(1, ch[i])); out[i] = s < 0 ? s * 32768 : s * 32767; } this.port.postMessage(out.buffer, [out.buffer]); } return true; } });`;
/** The browser resamples to 16 kHz: the context's rate decides what the worklet sees. */
export async function capture(onPcm: (bytes: Uint8Array, rate: number) => void): Promise<Capture> {
  const media = await navigator.mediaDevices.getUserMedia({
    audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true },
  });
  const ctx = new AudioContext({ sampleRate: 16000 });
  const url = URL.createObjectURL(new Blob([worklet], { type: 'text/javascript' }));
  await ctx.audioWorklet.addModule(url);
  URL.revokeObjectURL(url);
  const node = new AudioWorkletNode(ctx, 'pcm16', { numberOfOutputs: 0 });
  node.port.onmessage = (e) => onPcm(new Uint8Array(e.data as ArrayBuffer), ctx.sampleRate);
  ctx.createMediaStreamSource(media).connect(node);
  return {
    stop() {
      node.disconnect();
      for (const t of media.getTracks()) t.stop();
      void ctx.close();
    },
  };
}
