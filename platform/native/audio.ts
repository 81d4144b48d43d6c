/*
 * Connects the microphone of a phone to the shared recording code. That code gets a way to ask for
 * permission and a way to open a stream, which passes on sound until the returned `stop` is
 * called.
 */
import {
  AudioModule,
  getRecordingPermissionsAsync,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio';
import { Platform as System } from 'react-native';
import type { MicPermission, PlatformAudio } from '@/core/device/platform';
import { STT_RATE } from '@/core/voice/pcm';
import { createAudio } from '../sound/recording';

export async function micPermission(): Promise<MicPermission> {
  try {
    const { granted, canAskAgain } = await getRecordingPermissionsAsync();
    if (granted) return 'granted';
    return canAskAgain ? 'ask' : 'blocked';
  } catch {
    // A failed check counts as "ask", so it does not look like a refusal by the user.
    return 'ask';
  }
}

export async function requestMic(): Promise<boolean> {
  try {
    return (await requestRecordingPermissionsAsync()).granted;
  } catch {
    return false;
  }
}

/** Lets an iPhone record, or turns this off again. Other phones need no such switch. */
async function allowRecording(on: boolean) {
  if (System.OS !== 'ios') return;
  await setAudioModeAsync({ allowsRecording: on, ...(on && { playsInSilentMode: true }) }).catch(() => undefined);
}

export const nativeAudio = (): PlatformAudio =>
  createAudio({
    allow: requestMic,
    async open(onSound) {
      await allowRecording(true);
      const stream = new AudioModule.AudioStream({ sampleRate: STT_RATE, channels: 1, encoding: 'int16' });
      // Listens before the stream starts, so that no early sound is missed. The rate passed on is
      // the buffer's own.
      const buffers = stream.addListener('audioStreamBuffer', ({ data, sampleRate }) =>
        onSound(new Uint8Array(data), sampleRate),
      );
      function stop() {
        buffers.remove();
        try {
          stream.stop();
        } catch {
          // The stream was not started.
        }
        // Reached even if stopping throws, so the stream is released either way.
        stream.release();
        void allowRecording(false);
      }
      try {
        await stream.start();
      } catch (error) {
        // Without this, a failed start would leave the listener, the stream and the iPhone's
        // recording mode in place.
        stop();
        throw error;
      }
      return { stop };
    },
  });
