import type { MicPermission, PlatformAudio } from '@/core/device/platform';
import { createAudio } from '../sound/recording';
import { permissionState } from './permissionState';

// Runs outside the page's thread, so that a busy page loses no audio. Collects 512 samples for each message: the
// browser's blocks of 128 would need four times as many messages.
const worklet = `registerProcessor('pcm16', class extends AudioWorkletProcessor {
  samples = new Int16Array(512);
  filled = 0;
  process([[sound = []]]) {
    for (const sample of sound) {
      this.samples[this.filled++] = Math.max(-1, Math.min(1, sample)) * 32767;
      if (this.filled < this.samples.length) continue;
      this.port.postMessage(this.samples.slice().buffer);
      this.filled = 0;
    }
    return true;
  }
})`;

const constraints = { audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true } };

function release(media: MediaStream) {
  for (const track of media.getTracks()) track.stop();
}

export async function micPermission(): Promise<MicPermission> {
  const state = await permissionState('microphone');
  return state === 'prompt' ? 'ask' : state === 'denied' ? 'blocked' : 'granted';
}

export async function requestMic(): Promise<boolean> {
  try {
    release(await navigator.mediaDevices.getUserMedia(constraints));
    return true;
  } catch {
    return false;
  }
}

export const webAudio = (): PlatformAudio =>
  createAudio({
    // `requestMic` opens the microphone to ask for access. If access is already granted, this is skipped, since `open`
    // opens the microphone anyway.
    allow: async () => (await micPermission()) === 'granted' || requestMic(),
    async open(onSound) {
      const media = await navigator.mediaDevices.getUserMedia(constraints);
      // Records at the device's own sample rate, because not every browser can convert audio to another one.
      const context = new AudioContext();
      function stop() {
        release(media);
        void context.close();
      }
      try {
        const url = URL.createObjectURL(new Blob([worklet], { type: 'text/javascript' }));
        await context.audioWorklet.addModule(url).finally(() => URL.revokeObjectURL(url));
        const recorder = new AudioWorkletNode(context, 'pcm16', { numberOfOutputs: 0 });
        recorder.port.onmessage = ({ data }) => onSound(new Uint8Array(data), context.sampleRate);
        context.createMediaStreamSource(media).connect(recorder);
        await context.resume();
      } catch (error) {
        stop();
        throw error;
      }
      return { stop };
    },
  });
