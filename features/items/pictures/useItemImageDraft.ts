/*
 * Keeps the unsaved picture changes of an item editor in a store, and merges them with the stored
 * pictures for display. Picked photos are prepared and then added to the store; `commit` waits for
 * this work before it writes the changes. Functions that may finish after a later render read the
 * store and `latest`, not the values of their own render.
 */
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { usePlatform } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import type { PhotoSource, PickedPhoto } from '@/core/device/platform';
import { useT } from '@/core/messages/useT';
import { MAX_ITEM_IMAGES, type PreparedPicture } from '@/data/items/itemImageRepository';
import { snackbar } from '@/ui/sheets/snackbar';
import { showResult } from '../../shared/editing/useAction';
import {
  commitPictures,
  draftPictures,
  hasPictureChanges,
  noPictureChanges,
  type PictureDraft,
  withoutPicture,
  withPicture,
} from './pictureDraft';
import { PrepareError, pickPhotos, prepareImage } from './prepareImage';
import { useItemImages, usePicturesAccess } from './useItemImages';

export type ItemImageDraft = ReturnType<typeof useItemImageDraft>;

/** The pictures in the item editor. Nothing is stored before `commit`. */
export function useItemImageDraft(itemId: string | null) {
  const t = useT();
  const { photos } = usePlatform();
  const { orgId, companyId, repos } = useCompanyData();
  const { canEdit } = usePicturesAccess();
  const { pictures: stored, error, retry } = useItemImages(itemId);
  // A store instead of React state, so that photos and saves that finish later work with the latest draft.
  const [store] = useState(() => createStore<PictureDraft>(() => ({ ...noPictureChanges, adds: 0 })));
  const latest = useRef(stored);
  // Has no dependency list, so it runs after every render and `latest` follows the newest stored
  // pictures.
  useLayoutEffect(() => {
    latest.current = stored;
  });
  const draft = useStore(store);
  // The end of the chain of preparations, which `commit` waits for.
  const preparation = useRef(Promise.resolve());
  const [preparing, setPreparing] = useState(false);

  return useMemo(() => {
    const pictures = draftPictures(stored, draft);
    const room = MAX_ITEM_IMAGES - pictures.length;
    const fail = (cause: unknown) =>
      showResult(t, { ok: false, message: cause instanceof PrepareError ? cause.messageId : 'img_errRead' });

    function add(image: PreparedPicture): boolean {
      // The room is checked again here, because the draft may have filled up while the photo was
      // being prepared.
      const next = withPicture(latest.current, store.getState(), image);
      if (next) store.setState(next);
      return next !== null;
    }

    async function prepare(picked: readonly PickedPhoto[]) {
      setPreparing(true);
      // Photos are prepared one after the other, which keeps their picked order. A photo that
      // fails shows its message, and the next one still gets its turn.
      for (const photo of picked) await prepareImage(photo).then(add, fail);
      setPreparing(false);
    }

    // `dirty` is already true while photos are being prepared, before the first one reaches the
    // draft.
    return {
      canEdit,
      canPick: canEdit && photos !== undefined,
      pictures,
      error,
      retry,
      max: MAX_ITEM_IMAGES,
      full: room <= 0,
      preparing,
      dirty: preparing || hasPictureChanges(stored, draft),
      add,
      /** Call it directly in the tap's event handler: browsers open a file dialog only then. */
      async addFrom(source: PhotoSource): Promise<void> {
        if (!photos) return;
        if (room <= 0) return void snackbar.show(t('img_full', { max: MAX_ITEM_IMAGES }));
        const picked = await pickPhotos(photos, source, room).catch(fail);
        if (!picked?.length) return;
        // Chained, so a second batch starts after the first one ends.
        preparation.current = preparation.current.then(() => prepare(picked));
        await preparation.current;
      },
      remove: (key: string) => store.setState((last) => withoutPicture(latest.current, last, key)),
      setPrimary: (key: string) => store.setState({ primary: key }),
      /** Waits for photos that are still being prepared. */
      async commit(savedId: string): Promise<void> {
        await preparation.current;
        // `itemId` can be null for the hook, so the caller passes the id of the saved item.
        await commitPictures(store, latest.current, repos.itemImages, { orgId, companyId, itemId: savedId });
      },
      // `adds` keeps its count, so new keys differ from discarded ones: after one added picture,
      // the next key is "draft-1-0" and not "draft-0-0" again.
      reset: () => store.setState(noPictureChanges),
    };
  }, [stored, draft, preparing, canEdit, error, retry, photos, store, t, repos, orgId, companyId]);
}
