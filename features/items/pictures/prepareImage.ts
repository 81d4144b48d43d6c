import type { OpenPhoto, PhotoSource, PickedPhoto, PlatformPhotos } from '@/core/device/platform';
import type { PreparedPicture } from '@/data/items/itemImageRepository';

export const MAX_PICK_BYTES = 10 * 1024 * 1024;
export const MAX_FULL_BYTES = 1024 * 1024;
/** Thumbnails must be small: they are synced to every device, and item lists load them with their rows. */
export const MAX_THUMB_CHARS = 11_000;

const FULL = { longSide: 1600, quality: 0.8 };
const THUMB = { longSide: 128, quality: 0.6 };
const COARSE_THUMB = { ...THUMB, quality: 0.35 };
/** A thumbnail longer than this is encoded again at a lower quality. */
const ROOMY_THUMB_CHARS = 10_500;

const PHOTO_TYPES = /^image\/(jpeg|png|webp|heic|heif|gif|bmp|avif)$/;

type PrepareProblem = 'img_errTooBig' | 'img_errType' | 'img_errCompress' | 'img_errRead';

export class PrepareError extends Error {
  readonly messageId: PrepareProblem;

  constructor(messageId: PrepareProblem) {
    super(messageId);
    this.messageId = messageId;
  }
}

export function checkPrepared({ thumb, full, width, height }: PreparedPicture): PrepareProblem | null {
  if (thumb.length > MAX_THUMB_CHARS || Math.floor((full.length * 3) / 4) > MAX_FULL_BYTES) return 'img_errCompress';
  return width >= 1 && height >= 1 ? null : 'img_errRead';
}

/** Scales a photo down to `longSide` and encodes it. Smaller photos keep their size. */
async function encode(photo: OpenPhoto, { longSide, quality }: typeof FULL) {
  const scale = Math.min(1, longSide / Math.max(photo.width, photo.height));
  const scaled = (side: number) => Math.max(1, Math.round(side * scale));
  const encoded = await photo.encode({ width: scaled(photo.width), height: scaled(photo.height) }, quality);
  if (!encoded.base64) throw new PrepareError('img_errCompress');
  return encoded;
}

async function encodeBoth(photo: OpenPhoto): Promise<PreparedPicture> {
  const { base64: full, contentType, width, height } = await encode(photo, FULL);
  const fine = await encode(photo, THUMB);
  const thumb = fine.base64.length > ROOMY_THUMB_CHARS ? await encode(photo, COARSE_THUMB) : fine;
  return { full, contentType, thumb: thumb.base64, width, height };
}

/** Makes the full picture and the thumbnail of a photo. All errors are thrown as `PrepareError`. */
export async function prepareImage(picked: PickedPhoto): Promise<PreparedPicture> {
  if ((picked.fileSize ?? 0) > MAX_PICK_BYTES) throw new PrepareError('img_errTooBig');
  if (picked.mimeType && !PHOTO_TYPES.test(picked.mimeType)) throw new PrepareError('img_errType');
  try {
    const photo = await picked.open();
    const prepared = await encodeBoth(photo).finally(() => photo.close());
    const problem = checkPrepared(prepared);
    if (problem) throw new PrepareError(problem);
    return prepared;
  } catch (error) {
    throw error instanceof PrepareError ? error : new PrepareError('img_errRead');
  }
}

/** Lets the user pick photos or take one. The limit is applied again here, because a browser's file dialog has none. */
export async function pickPhotos(photos: PlatformPhotos, source: PhotoSource, limit: number): Promise<PickedPhoto[]> {
  return (await photos.pick(source, limit)).slice(0, limit);
}
