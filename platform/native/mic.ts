/*
 * Records from the microphone and hands each buffer to `onPcm` as 16-bit mono bytes, with the rate
 * reported by that buffer. Without permission it throws before a stream exists.
 */
import { AudioModule, requestRecordingPermissionsAsync } from 'expo-audio';
export type Capture = { stop(): void };
export async function capture(onPcm: (bytes: Uint8Array, rate: number) => void): Promise<Capture> {
  if (!(await requestRecordingPermissionsAsync()).granted) throw new Error('microphone permission denied');
  const stream = new AudioModule.AudioStream({ sampleRate: 16000, channels: 1, encoding: 'int16' });
  const sub = stream.addListener('audioStreamBuffer', (b) => onPcm(new Uint8Array(b.data), b.sampleRate));
  await stream.start();
  return {
    stop() {
      sub.remove();
      stream.stop();
      stream.release();
    },
  };
}
