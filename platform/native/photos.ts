import type { OpenPhoto, PlatformPhotos } from '@/core/device/platform';

async function openPhoto(uri: string): Promise<OpenPhoto> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const reading = ImageManipulator.manipulate(uri);
  const photo = await reading.renderAsync().finally(() => reading.release());
  return {
    width: photo.width,
    height: photo.height,
    async encode(size, quality) {
      const scaling = ImageManipulator.manipulate(photo).resize(size);
      const scaled = await scaling.renderAsync().finally(() => scaling.release());
      const { base64, width, height } = await scaled
        .saveAsync({ format: SaveFormat.WEBP, compress: quality, base64: true })
        .finally(() => scaled.release());
      return { base64: base64 ?? '', contentType: 'image/webp', width, height };
    },
    close: () => photo.release(),
  };
}

/** The code of picker and encoder is loaded with the first photo, not with the app. */
export const nativePhotos: PlatformPhotos = {
  async pick(source, limit) {
    const picker = await import('expo-image-picker');
    const camera = source === 'camera';
    const { granted } = await (camera
      ? picker.requestCameraPermissionsAsync()
      : picker.requestMediaLibraryPermissionsAsync());
    if (!granted) return [];
    const { assets } = await (camera ? picker.launchCameraAsync : picker.launchImageLibraryAsync)({
      mediaTypes: ['images'],
      exif: false,
      quality: 1,
      allowsMultipleSelection: !camera && limit > 1,
      selectionLimit: limit,
    });
    return (assets ?? []).map(({ uri, fileSize, mimeType }) => ({ fileSize, mimeType, open: () => openPhoto(uri) }));
  },
};
