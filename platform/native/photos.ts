/*
 * Lets the user take or choose photos, and encodes them at the wanted size and format. `pick`
 * gives only descriptions. A photo is decoded when its `open` is called, and stays in memory for
 * any number of `encode` calls until `close`.
 */
import type { OpenPhoto, PhotoFormat, PhotoSize, PlatformPhotos } from '@/core/device/platform';
import { onWhite } from './onWhite';

async function openPhoto(uri: string): Promise<OpenPhoto> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const reading = ImageManipulator.manipulate(uri);
  // The context is released even if rendering fails. The rendered photo lives on until `close`.
  const photo = await reading.renderAsync().finally(() => reading.release());
  const formats = { webp: SaveFormat.WEBP, png: SaveFormat.PNG, jpeg: SaveFormat.JPEG };

  async function write(source: typeof photo | string, size: PhotoSize, quality: number, format: PhotoFormat) {
    const scaling = ImageManipulator.manipulate(source).resize(size);
    const scaled = await scaling.renderAsync().finally(() => scaling.release());
    const { base64, width, height } = await scaled
      .saveAsync({ format: formats[format], compress: quality, base64: true })
      .finally(() => scaled.release());
    return { base64: base64 ?? '', contentType: `image/${format}`, width, height };
  }

  return {
    width: photo.width,
    height: photo.height,
    async encode(size, quality, format = 'webp') {
      // For a JPEG, the photo is first scaled as a PNG, so that `onWhite` has fewer pixels to
      // compute. If it gives null, the photo itself is encoded.
      const opaque = format === 'jpeg' && (await onWhite((await write(photo, size, 1, 'png')).base64));
      return write(opaque ? `data:image/bmp;base64,${opaque}` : photo, size, quality, format);
    },
    close: () => photo.release(),
  };
}

/** The libraries for picking and encoding photos are loaded when they are first needed, not at the start of the app. */
export const nativePhotos: PlatformPhotos = {
  async pick(source, limit) {
    const picker = await import('expo-image-picker');
    const camera = source === 'camera';
    const { granted } = await (camera
      ? picker.requestCameraPermissionsAsync()
      : picker.requestMediaLibraryPermissionsAsync());
    // A refusal looks the same to the caller as choosing nothing.
    if (!granted) return [];
    const { assets } = await (camera ? picker.launchCameraAsync : picker.launchImageLibraryAsync)({
      mediaTypes: ['images'],
      exif: false,
      quality: 1,
      allowsMultipleSelection: !camera && limit > 1,
      selectionLimit: limit,
    });
    // `assets` is null when the user cancels, which gives an empty list.
    return (assets ?? []).map(({ uri, fileSize, mimeType }) => ({ fileSize, mimeType, open: () => openPhoto(uri) }));
  },
};
