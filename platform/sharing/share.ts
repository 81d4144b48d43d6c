import type { SavedFile, ShareRequest } from '@/core/device/platform';

/**
 * Adds India's country code to a number of ten digits without a country code, and removes leading zeros. The message
 * could otherwise go to another country.
 */
function internationalNumber(phone: string): string {
  const number = phone.replace(/\D/g, '').replace(/^0+/, '');
  const namesCountry = /^[^\d+]*(\+|00)/.test(phone);
  return number.length === 10 && !namesCountry ? `91${number}` : number;
}

/** The link that opens a channel's app with the message filled in. Null if the channel has no such link. */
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

/** Replaces a WhatsApp link by the address of a web page with the same message. Other links stay as they are. */
export const webLink = (link: string) => link.replace(/^whatsapp:\/\/send\?/, 'https://api.whatsapp.com/send?');

/** The functions of a device that sharing needs. */
export interface SharingDevice {
  readonly os: string;
  canOpen(link: string): Promise<boolean>;
  open(link: string): Promise<unknown>;
  /**
   * Returns a function that opens the share sheet, or null if the device has none. That function resolves when the
   * sheet closes.
   */
  shareSheet(): Promise<((file: SavedFile, title: string) => Promise<void>) | null>;
}

/** Opens a link. Returns false if that fails, e.g. because no app can open it. */
async function opened(device: SharingDevice, link: string): Promise<boolean> {
  try {
    if (!(await device.canOpen(link))) return false;
    await device.open(link);
    return true;
  } catch {
    return false;
  }
}

/** Passes a file and a message to other apps. On some devices only one of the two is possible. */
export async function share(device: SharingDevice, file: SavedFile | null, request: ShareRequest): Promise<void> {
  const sheet = file && (await device.shareSheet());
  const shareFile = sheet ? () => sheet(file, request.title) : null;
  if (request.channel === 'other' && shareFile) return shareFile();

  const link = shareLink(request.channel, request, device.os);
  if (link && (await opened(device, link))) return shareFile?.();
  if (shareFile) return shareFile();
  // No other way to share is left, so an error must reach the caller. Otherwise the app would report success.
  if (link) await device.open(webLink(link));
}
