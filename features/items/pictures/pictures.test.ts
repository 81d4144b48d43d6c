/*
 * Checks how photos are prepared, how upload errors show in a picture's view, and how a draft
 * orders and limits pictures. Fake photos return text that names the requested size and quality,
 * so the scaling can be read from the result. The draft tests run the pure functions on five
 * stored pictures, without a store or a repository.
 */
import { expect, test } from 'vitest';
import type { PickedPhoto } from '@/core/device/platform';
import { draftPictures, hasPictureChanges, noPictureChanges, withoutPicture, withPicture } from './pictureDraft';
import { toView } from './pictureView';
import { prepareImage } from './prepareImage';

/**
 * A fake photo. Each encoding begins with its size in pixels, and has the length that `lengths` gives for its quality.
 */
const photo = (width: number, height: number, lengths: Record<number, number> = {}): PickedPhoto => ({
  open: async () => ({
    width,
    height,
    encode: async (size, quality) => {
      const length = lengths[quality] ?? 20;
      const base64 = `${size.width}x${size.height}@${quality}`.padEnd(length).slice(0, length);
      return { ...size, base64, contentType: 'image/jpeg' };
    },
    close() {},
  }),
});

test.each<[PickedPhoto, string]>([
  [photo(4000, 3000), '1600x1200@0.8 128x96@0.6'],
  [photo(3000, 4000), '1200x1600@0.8 96x128@0.6'],
  [photo(800, 2), '800x2@0.8 128x1@0.6'],
  [photo(128, 128, { 0.6: 10_500 }), '128x128@0.8 128x128@0.6'],
  [photo(128, 128, { 0.6: 10_501, 0.35: 11_000 }), '128x128@0.8 128x128@0.35'],
  [photo(128, 128, { 0.6: 12_000, 0.35: 11_001 }), 'img_errCompress'],
  [photo(128, 128, { 0.8: 1_398_104 }), 'img_errCompress'],
  [photo(128, 128, { 0.8: 0 }), 'img_errCompress'],
  [{ ...photo(1, 1), fileSize: 10_485_761 }, 'img_errTooBig'],
  [{ ...photo(1, 1), mimeType: 'image/svg+xml' }, 'img_errType'],
  [{ open: () => Promise.reject(new Error('no picture')) }, 'img_errRead'],
])('photo %# is scaled down, or refused', async (picked, ending) => {
  const result = prepareImage(picked).then(({ full, thumb }) => `${full.trim()} ${thumb.trim()}`);
  // A refusal becomes its message id, so one expected string covers both outcomes.
  expect(await result.catch((error) => error.messageId)).toBe(ending);
});

const stored = (id: string, more: object = {}) =>
  toView({
    id,
    itemId: 'tea',
    sortOrder: 1,
    isPrimary: id === 'a',
    thumb: '/9j/',
    width: 1,
    height: 1,
    status: 'pending',
    localData: null,
    localContentType: null,
    uploadError: null,
    ...more,
  });

test('only permanent upload errors mark a picture as failed', () => {
  expect(stored('a', { uploadError: 'IMAGE_TOO_LARGE' })).toMatchObject({ state: 'failed', error: 'img_errInvalid' });
  expect(stored('a', { uploadError: 'NETWORK' })).toMatchObject({
    state: 'uploading',
    error: null,
    thumbSrc: 'data:image/jpeg;base64,/9j/',
  });
});

test('a draft has exactly one main picture, which comes first, and at most five pictures', () => {
  const five = ['a', 'b', 'c', 'd', 'e'].map((id) => stored(id));
  const clean = { ...noPictureChanges, adds: 0 };
  const image = { thumb: 't', full: 'f', contentType: 'image/webp', width: 1, height: 1 };
  const order = (draft: Parameters<typeof draftPictures>[1]) =>
    draftPictures(five, draft).map(({ key, isPrimary }) => (isPrimary ? `*${key}` : key));

  expect(withPicture(five, clean, image)).toBeNull();
  // "a" is already the main picture, so choosing it again is no change.
  expect(['b', 'a'].map((primary) => hasPictureChanges(five, { ...clean, primary }))).toEqual([true, false]);
  // Removing "a" first makes the room that `withPicture` needs; on a full item it returns null.
  const swapped = withPicture(five, withoutPicture(five, clean, 'a'), image) ?? clean;
  expect(order(swapped)).toEqual(['*b', 'c', 'd', 'e', 'draft-0-0']);
  expect(order({ ...swapped, primary: 'draft-0-0' })).toEqual(['*draft-0-0', 'b', 'c', 'd', 'e']);
});
