import type { SavedFile, ShareRequest } from '@/core/device/platform';

/** A number without its country reaches nobody, and one that starts with zeros is taken for another country's. */
function internationalNumber(phone: string): string {
  const number = phone.replace(/\D/g, '').replace(/^0+/, '');
  const namesCountry = /^[^\d+]*(\+|00)/.test(phone);
  return number.length === 10 && !namesCountry ? `91${number}` : number;
}

/** The link that opens a channel's app with the message filled in; null for a channel without one. */
export function shareLink(
  channel: string,
  { phone = '', email = '', title, text }: Omit<ShareRequest, 'channel'>,
  os = 'android',
): string | null {
  const digits = phone.replace(/\D/g, '');
  const encoded = encodeURIComponent(text);
  switch (channel) {
    case 'whatsapp': {
      const international = internationalNumber(phone);
      return `whatsapp://send?${international && `phone=${international}&`}text=${encoded}`;
    }
    case 'email':
      return `mailto:${encodeURIComponent(email)}?subject=${encodeURIComponent(title)}&body=${encoded}`;
    case 'sms':
      return `sms:${digits}${os === 'ios' ? '&' : '?'}body=${encoded}`;
    default:
      return null;
  }
}

/** The same message for a device without the app: other channels have no page of their own. */
export const webLink = (link: string) => link.replace(/^whatsapp:\/\/send\?/, 'https://api.whatsapp.com/send?');

/** What sharing needs of a device. */
export interface SharingDevice {
  readonly os: string;
  canOpen(link: string): Promise<boolean>;
  open(link: string): Promise<unknown>;
  /** Null where the device has no share sheet; resolves when the sheet closes. */
  shareSheet(): Promise<((file: SavedFile, title: string) => Promise<void>) | null>;
}

/** Tells whether an app took the link. */
async function opened(device: SharingDevice, link: string): Promise<boolean> {
  try {
    if (!(await device.canOpen(link))) return false;
    await device.open(link);
    return true;
  } catch {
    return false;
  }
}

/** Hands a file and a message to another app, as far as the device lets it. */
export async function share(device: SharingDevice, file: SavedFile | null, request: ShareRequest): Promise<void> {
  const sheet = file && (await device.shareSheet());
  const shareFile = sheet ? () => sheet(file, request.title) : null;
  if (request.channel === 'other' && shareFile) return shareFile();

  const link = shareLink(request.channel, request, device.os);
  if (link && (await opened(device, link))) return shareFile?.();
  if (shareFile) return shareFile();
  // The last way left may fail aloud: a bill that was shared counts as printed.
  if (link) await device.open(webLink(link));
}
