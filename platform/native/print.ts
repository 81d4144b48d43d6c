import { File } from 'expo-file-system';
import { printAsync, printToFileAsync } from 'expo-print';
import { Linking, Platform as System } from 'react-native';
import type { PlatformPrint } from '@/core/device/platform';
import { labelPage, pageMargins } from '../printers/labelPage';
import { share } from '../sharing/share';
import { cachedFile, shareSheet } from './files';

/** Renames a PDF. The name that the system has given it would tell the user nothing. */
async function rename(uri: string, fileName: string): Promise<string> {
  try {
    const target = cachedFile(fileName);
    if (target.exists) target.delete();
    const rendered = new File(uri);
    await rendered.move(target);
    return rendered.uri;
  } catch {
    return uri;
  }
}

const device = {
  os: System.OS,
  canOpen: Linking.canOpenURL.bind(Linking),
  open: Linking.openURL.bind(Linking),
  shareSheet,
};

/** The options for printing a page. iOS ignores the margins in the page's CSS, and takes them only from here. */
const printOptions = (html: string) => ({
  html,
  ...labelPage(html),
  ...(System.OS === 'ios' && pageMargins(html)),
});

export const nativePrint: PlatformPrint = {
  html: (html) => printAsync(printOptions(html)),
  async pdf(html, { fileName }) {
    const { uri } = await printToFileAsync(printOptions(html));
    return { uri: await rename(uri, fileName), fileName, mimeType: 'application/pdf' };
  },
  share: (file, request) => share(device, file, request),
};
