/*
 * Connects the picture picker to a save function and turns each outcome into a result that the
 * settings screen can show. The chosen picture is first resized to the limit for its kind, then
 * handed to `keep`, while `picking` tells which kind is in progress.
 */
import { useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { usePlatform } from '@/core/app/accessors';
import { refusedSave, type SaveResult } from '@/core/settings/useSaveFeedback';
import { assetMaxPx, type PickedPicture, type PictureResult } from '../../printing/settings/companyAssets';
import { pickAndResize } from './pickAndResize';

export type PictureKind = 'logo' | 'signature';

/** Lets the user choose a logo or signature, and saves it with `keep`. `pick` returns null if no picture was chosen. */
export function usePicturePick(keep: (kind: PictureKind, picture: PickedPicture) => Promise<PictureResult>) {
  const { photos } = usePlatform();
  const [picking, setPicking] = useState<PictureKind | null>(null);

  async function pick(kind: PictureKind): Promise<SaveResult | null> {
    // Without access to photos the outcome is the same as when nothing is chosen: null, so no
    // message.
    if (!photos) return null;
    setPicking(kind);
    try {
      const picture = await pickAndResize(photos, assetMaxPx[kind]);
      if (picture === null) return null;
      if (picture === 'bad') return refusedSave('print_pictureBad');
      return (await keep(kind, picture)).ok
        ? { ok: true, message: 'print_pictureSaved' }
        : refusedSave('print_pictureTooBig');
    } catch (error) {
      return { ok: false, error: toUserError(error) };
    } finally {
      // Runs on every way out, including the early returns, so that `picking` does not stay set.
      setPicking(null);
    }
  }
  return { picking, pick };
}
