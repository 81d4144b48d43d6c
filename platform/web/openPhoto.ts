import type { EncodedPhoto, OpenPhoto, PhotoSize } from '@/core/device/platform';

const WEBP = 'image/webp';

function encode(photo: ImageBitmap, { width, height }: PhotoSize, quality: number): EncodedPhoto {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const pen = canvas.getContext('2d');
  if (!pen) return { base64: '', contentType: WEBP, width, height };
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(photo, 0, 0, width, height);
  let uri = canvas.toDataURL(WEBP, quality);
  // A browser that cannot write WEBP silently gives PNG, which is many times too large.
  if (!uri.startsWith(`data:${WEBP}`)) {
    // JPEG would turn what is transparent black.
    pen.globalCompositeOperation = 'destination-over';
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, width, height);
    uri = canvas.toDataURL('image/jpeg', quality);
  }
  const [head = '', base64 = ''] = uri.split(';base64,');
  return { base64, contentType: head.slice('data:'.length), width, height };
}

/** Decoding turns the photo upright, and a canvas keeps none of its EXIF data. */
export async function openPhoto(file: Blob): Promise<OpenPhoto> {
  const photo = await createImageBitmap(file);
  return {
    width: photo.width,
    height: photo.height,
    encode: async (size, quality) => encode(photo, size, quality),
    close: () => photo.close(),
  };
}
