/*
 * Runs pickAndResize on fake photos with a limit of 600 pixels. The first letter of the result
 * tells which format was kept, so each row can check format and size without a real image.
 */
import { expect, test } from 'vitest';
import type { OpenPhoto, PickedPhoto } from '@/core/device/platform';
import { pickAndResize } from './pickAndResize';

/** A fake photo. Encoded as JPEG it gives "j", and as PNG "p", repeated `pngChars` times. */
function photo(width: number, height: number, pngChars = 1): PickedPhoto {
  const encode: OpenPhoto['encode'] = async (size, _, format) => ({
    ...size,
    contentType: '',
    base64: format === 'png' ? 'p'.repeat(pngChars) : 'j',
  });
  return { mimeType: 'image/png', open: async () => ({ width, height, encode, close() {} }) };
}

// The wide logo is scaled by 600 / 2000 = 0.3, which gives 600 by 300. The small one keeps its
// size, because the scale never exceeds 1. A PNG of 133,120 characters is still kept; one more
// character makes it a JPEG.
test.each<[string, PickedPhoto[], unknown]>([
  ['a wide logo', [photo(2000, 1000)], ['p', 600, 300]],
  ['a tall one', [photo(300, 900)], ['p', 200, 600]],
  ['a small one', [photo(40, 20)], ['p', 40, 20]],
  ['the longest PNG', [photo(600, 600, 133_120)], ['p', 600, 600]],
  ['a photo', [photo(600, 600, 133_121)], ['j', 600, 600]],
  ['a GIF', [{ ...photo(1, 1), mimeType: 'image/gif' }], 'bad'],
  ['what is no picture', [{ open: () => Promise.reject(new Error('unreadable')) }], 'bad'],
  ['what gives no encoding', [photo(1, 1, 0)], 'bad'],
  ['no choice', [], null],
])('%s', async (_, picked, wanted) => {
  const picture = await pickAndResize({ pick: async () => picked }, 600);
  expect(picture && picture !== 'bad' ? [picture.base64[0], picture.width, picture.height] : picture).toEqual(wanted);
});
