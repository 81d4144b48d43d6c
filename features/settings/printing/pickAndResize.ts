import type { OpenPhoto, PlatformPhotos } from '@/core/device/platform';
import type { PickedPicture } from '../../printing/settings/companyAssets';

const PICTURE_TYPES = /^image\/(jpeg|png|webp|heic|heif)$/;

/** Maximum length of a PNG in base64. A longer one is probably a photo, which is much smaller as a JPEG. */
const PNG_MAX_CHARS = 133_120;
const JPEG_QUALITY = 0.8;

async function encode(photo: OpenPhoto, maxPx: number): Promise<PickedPicture | 'bad'> {
  const scale = Math.min(1, maxPx / Math.max(photo.width, photo.height));
  const scaled = (side: number) => Math.max(1, Math.round(side * scale));
  const size = { width: scaled(photo.width), height: scaled(photo.height) };
  const png = await photo.encode(size, 1, 'png');
  const { base64, width, height } =
    png.base64.length > PNG_MAX_CHARS ? await photo.encode(size, JPEG_QUALITY, 'jpeg') : png;
  return base64 ? { base64, width, height } : 'bad';
}

/** Lets the user choose a picture for their bills. Returns null if they choose none, and "bad" if it cannot be used. */
export async function pickAndResize(photos: PlatformPhotos, maxPx: number): Promise<PickedPicture | 'bad' | null> {
  const [picked] = await photos.pick('gallery', 1);
  if (!picked) return null;
  if (picked.mimeType && !PICTURE_TYPES.test(picked.mimeType)) return 'bad';
  try {
    const photo = await picked.open();
    return await encode(photo, maxPx).finally(() => photo.close());
  } catch {
    return 'bad';
  }
}
