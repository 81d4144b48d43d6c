import type { PickedPhoto, PlatformPhotos } from '@/core/device/platform';

const pickedOf = (file: File): PickedPhoto => ({
  fileSize: file.size,
  mimeType: file.type || undefined,
  open: async () => (await import('./openPhoto')).openPhoto(file),
});

/** The file chooser. Its code cannot wait for its first use, since a browser opens it only within the tap. */
export const webPhotos: PlatformPhotos = {
  pick: (source, limit) =>
    new Promise((resolve) => {
      const input = document.createElement('input');
      Object.assign(input, { type: 'file', accept: 'image/*', hidden: true });
      if (source === 'camera') input.setAttribute('capture', 'environment');
      else input.multiple = limit > 1;
      const end = () => {
        input.remove();
        resolve(Array.from(input.files ?? [], pickedOf));
      };
      input.addEventListener('change', end);
      input.addEventListener('cancel', end);
      // Some phones report no choice to a field that stands outside the page.
      document.body.append(input);
      input.click();
    }),
};
