import { useQuery } from '@tanstack/react-query';
import { NetworkError } from '@/core/api/errors';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { ItemImageRepository } from '@/data/items/itemImageRepository';
import type { Row } from '@/data/store/database';
import { Perm } from '@/domain/company/permissions';
import { type PictureView, toView } from './pictureView';

/**
 * How long a link to a full picture is reused, and how long an unused link stays in the cache. The service's links are
 * valid for longer.
 */
const URL_FRESH_MS = 8 * 60_000;
const URL_KEPT_MS = 9 * 60_000;

export const usePicturesAccess = () => ({ canEdit: useCan(Perm.itemsWrite) });

const mapViews = (rows: readonly Row[]) => ItemImageRepository.mapImages(rows).map(toView);

/** The stored pictures of an item, its main one first. */
export function useItemImages(itemId: string | null) {
  const { data: pictures, ...read } = useRecordQuery(itemId ? ItemImageRepository.imagesQuery(itemId) : null, mapViews);
  return { pictures, ...read };
}

interface PictureSrc {
  readonly src: string;
  /** Whether `src` is the full picture, and not the thumbnail. */
  readonly full: boolean;
  readonly fetching: boolean;
  /** Whether the full picture is missing because the device is offline. */
  readonly offline: boolean;
}

/** The best available source for a picture: the device's own copy, else the service's, else the thumbnail. */
export function usePictureSrc(view: PictureView | null): PictureSrc {
  const api = useApi();
  const { companyId } = useCompanyData();
  const id = view?.id ?? '';
  const { data, isFetching, error } = useQuery({
    queryKey: ['itemImageUrl', companyId, id],
    queryFn: () => api.itemImageUrl(companyId, id),
    enabled: view?.state === 'ready' && !view.localSrc,
    staleTime: URL_FRESH_MS,
    gcTime: URL_KEPT_MS,
    retry: false,
  });
  const full = view?.localSrc ?? data?.url;
  return {
    src: full ?? view?.thumbSrc ?? '',
    full: Boolean(full),
    fetching: isFetching,
    offline: error instanceof NetworkError,
  };
}

/** How much of the company's storage for pictures is used. */
export function useImageUsage() {
  const api = useApi();
  const { companyId } = useCompanyData();
  return useQuery({ queryKey: ['imageUsage', companyId], queryFn: () => api.imageUsage(companyId) });
}
