import type { PlatformFiles } from '@/core/device/platform';

/** How long the file stays available. Some browsers only read it after the user has chosen a folder. */
const KEPT_MS = 60_000;

export const webFiles: PlatformFiles = {
  async save(bytes, { fileName, mimeType }) {
    const uri = URL.createObjectURL(new Blob([bytes.slice()], { type: mimeType }));
    const link = document.createElement('a');
    link.href = uri;
    link.download = fileName;
    link.click();
    setTimeout(() => URL.revokeObjectURL(uri), KEPT_MS);
    return { uri, fileName, mimeType };
  },
};
