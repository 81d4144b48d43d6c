import type { StoreApi } from 'zustand/vanilla';
import { type ItemImageRepository, MAX_ITEM_IMAGES, type PreparedPicture } from '@/data/items/itemImageRepository';
import { imageDataUri, type PictureView } from './pictureView';

/** Changes to an item's pictures that are not saved yet. */
export interface PictureDraft {
  readonly drafts: readonly { readonly view: PictureView; readonly image: PreparedPicture }[];
  /** Ids of stored pictures that the user removed. */
  readonly removed: readonly string[];
  /** Key of the picture that the user made the main one. */
  readonly primary: string | null;
  /** Counts added pictures, so that each gets a new key. */
  readonly adds: number;
}

export const noPictureChanges = { drafts: [], removed: [], primary: null } as const;

/** The pictures as they will be after a save, the main one first. */
export function draftPictures(stored: readonly PictureView[], draft: PictureDraft): PictureView[] {
  const list = [...stored.filter(({ key }) => !draft.removed.includes(key)), ...draft.drafts.map(({ view }) => view)];
  const main = list.find(({ key }) => key === draft.primary) ?? list.find(({ isPrimary }) => isPrimary) ?? list[0];
  if (!main) return [];
  const others = list.filter((view) => view !== main).map((view) => ({ ...view, isPrimary: false }));
  return [{ ...main, isPrimary: true }, ...others];
}

export function hasPictureChanges(stored: readonly PictureView[], { drafts, removed, primary }: PictureDraft): boolean {
  const storedMain = stored.find(({ isPrimary }) => isPrimary)?.id;
  return drafts.length > 0 || removed.length > 0 || (primary !== null && primary !== storedMain);
}

/** Adds a picture. Returns null if the item has no room for it. */
export function withPicture(
  stored: readonly PictureView[],
  draft: PictureDraft,
  image: PreparedPicture,
): PictureDraft | null {
  if (draftPictures(stored, draft).length >= MAX_ITEM_IMAGES) return null;
  const view: PictureView = {
    key: `draft-${draft.adds}-${draft.drafts.length}`,
    id: null,
    isPrimary: false,
    thumbSrc: imageDataUri(image.thumb),
    localSrc: imageDataUri(image.full, image.contentType),
    state: 'draft',
    error: null,
  };
  return { ...draft, drafts: [...draft.drafts, { view, image }], adds: draft.adds + 1 };
}

export function withoutPicture(stored: readonly PictureView[], draft: PictureDraft, key: string): PictureDraft {
  const isStored = stored.some(({ id }) => id === key) && !draft.removed.includes(key);
  return {
    ...draft,
    drafts: draft.drafts.filter(({ view }) => view.key !== key),
    removed: isStored ? [...draft.removed, key] : draft.removed,
    primary: draft.primary === key ? null : draft.primary,
  };
}

/**
 * Saves the changes. Each one leaves the draft as soon as it is written, so that a retry after a failure does not add a
 * picture twice.
 */
export async function commitPictures(
  store: StoreApi<PictureDraft>,
  stored: readonly PictureView[],
  images: Pick<ItemImageRepository, 'add' | 'remove' | 'setPrimary'>,
  item: { readonly orgId: string; readonly companyId: string; readonly itemId: string },
): Promise<void> {
  const draft = store.getState();
  if (!hasPictureChanges(stored, draft)) return;
  let main = draftPictures(stored, draft)[0]?.key;
  for (const id of draft.removed) {
    await images.remove(id);
    store.setState(({ removed }) => ({ removed: removed.filter((other) => other !== id) }));
  }
  for (const { view, image } of draft.drafts) {
    const id = await images.add({ ...item, image });
    if (main === view.key) main = id;
    store.setState(({ drafts, primary }) => ({
      drafts: drafts.filter((other) => other.view !== view),
      primary: primary === view.key ? id : primary,
    }));
  }
  if (main) await images.setPrimary(item.itemId, main);
  store.setState(noPictureChanges);
}
