import type { PlainMessageId } from '@/core/messages/useT';
import type { ItemPicture, PERMANENT_UPLOAD_ERRORS } from '@/data/items/itemImageRepository';

/** A picture as the screens show it. */
export interface PictureView {
  readonly key: string;
  /** Null until it is saved. */
  readonly id: string | null;
  readonly isPrimary: boolean;
  readonly thumbSrc: string;
  /** The full picture as a data URI. Null if this device has no copy. */
  readonly localSrc: string | null;
  readonly state: 'ready' | 'uploading' | 'failed' | 'draft';
  readonly error: PlainMessageId | null;
}

function typeOf(base64: string): string {
  if (base64.startsWith('/9j/')) return 'image/jpeg';
  return base64.startsWith('iVBOR') ? 'image/png' : 'image/webp';
}

export const imageDataUri = (base64: string, type: string | null = null): string =>
  `data:${type || typeOf(base64)};base64,${base64}`;

const uploadErrors: Partial<Record<string, PlainMessageId>> = {
  IMAGE_QUOTA: 'img_errQuota',
  IMAGE_INVALID: 'img_errInvalid',
  // The picture exceeds the service's size limit. "img_errTooBig" would be wrong here: its text names the limit for
  // picked photos.
  IMAGE_TOO_LARGE: 'img_errInvalid',
  FORBIDDEN: 'img_errForbidden',
} satisfies Record<(typeof PERMANENT_UPLOAD_ERRORS)[number], PlainMessageId>;

export function toView(picture: ItemPicture): PictureView {
  const error = uploadErrors[picture.uploadError ?? ''] ?? null;
  const waiting = error ? 'failed' : 'uploading';
  return {
    key: picture.id,
    id: picture.id,
    isPrimary: picture.isPrimary,
    thumbSrc: picture.thumb && imageDataUri(picture.thumb),
    localSrc: picture.localData ? imageDataUri(picture.localData, picture.localContentType) : null,
    state: picture.status === 'ready' ? 'ready' : waiting,
    error,
  };
}
