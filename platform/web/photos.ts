import type { PickedPhoto, PlatformPhotos } from '@/core/device/platform';

const pickedOf = (file: File): PickedPhoto => ({
  fileSize: file.size,
  mimeType: file.type || undefined,
  open: async () => (await import('./openPhoto')).openPhoto(file),
});

/** The file chooser. This code is loaded with the app, since browsers open the chooser only directly after a tap. */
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
      // Some phones do not report the chosen file if the input element is outside the page.
      document.body.append(input);
      input.click();
    }),
};
