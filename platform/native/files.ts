import { File, Paths } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import type { PlatformFiles, SavedFile } from '@/core/device/platform';
import { safeFileName } from '../sharing/safeFileName';

/** Files for the user are stored in the cache folder, which the system may clear. */
export const cachedFile = (fileName: string) => new File(Paths.cache, safeFileName(fileName));

type ShareSheet = (file: Pick<SavedFile, 'uri' | 'mimeType'>, title: string) => Promise<void>;

/**
 * Returns a function that opens the share sheet, or null if the device has none. That function resolves when the sheet
 * closes.
 */
export async function shareSheet(): Promise<ShareSheet | null> {
  if (!(await isAvailableAsync())) return null;
  return ({ uri, mimeType }, dialogTitle) => shareAsync(uri, { mimeType, dialogTitle });
}

export const nativeFiles: PlatformFiles = {
  async save(bytes, { fileName, mimeType }) {
    const file = cachedFile(fileName);
    if (file.exists) file.delete();
    await file.write(bytes);
    const saved = { uri: file.uri, fileName, mimeType };
    await (await shareSheet())?.(saved, fileName);
    return saved;
  },
};
