import type { EncodedPhoto, OpenPhoto, PhotoFormat, PhotoSize } from '@/core/device/platform';

function encode(photo: ImageBitmap, { width, height }: PhotoSize, quality: number, format: PhotoFormat): EncodedPhoto {
  const type = `image/${format}`;
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  if (!context) return { base64: '', contentType: type, width, height };
  context.imageSmoothingQuality = 'high';
  context.drawImage(photo, 0, 0, width, height);
  let uri = format === 'jpeg' ? '' : canvas.toDataURL(type, quality);
  // Also uses JPEG if the browser cannot write WEBP. `toDataURL` then returns a PNG without an error, and that PNG
  // would be many times too large.
  if (!uri.startsWith(`data:${type}`)) {
    // Draws white behind the photo: JPEG has no transparency, and would show transparent pixels as black.
    context.globalCompositeOperation = 'destination-over';
    context.fillStyle = 'white';
    context.fillRect(0, 0, width, height);
    uri = canvas.toDataURL('image/jpeg', quality);
  }
  const [head = '', base64 = ''] = uri.split(';base64,');
  return { base64, contentType: head.slice('data:'.length), width, height };
}

/** Decoding turns the photo upright, and drawing it on a canvas removes its EXIF data. */
export async function openPhoto(file: Blob): Promise<OpenPhoto> {
  const photo = await createImageBitmap(file);
  return {
    width: photo.width,
    height: photo.height,
    encode: async (size, quality, format = 'webp') => encode(photo, size, quality, format),
    close: () => photo.close(),
  };
}
