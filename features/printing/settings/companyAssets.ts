import { useState } from 'react';
import { NoPermissionError } from '@/core/api/errors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { type AssetKind, PrintingRepository } from '@/data/printing/printingRepository';
import { Perm } from '@/domain/company/permissions';
import { dataUri } from '../firmAssets';

/** The largest size of a stored picture. Pictures are part of a synced row, so every device downloads them. */
export const MAX_ASSET_BYTES = 98_304;

/** The longest side of each kind of picture, in pixels. A larger picture is scaled down when it is picked. */
export const assetMaxPx = { logo: 600, signature: 400, upi_qr: 400 } as const;

export interface PickedPicture {
  /** The content of a PNG or JPEG file. */
  readonly base64: string;
  readonly width: number;
  readonly height: number;
}

export type PictureResult = { readonly ok: true } | { readonly ok: false; readonly reason: 'too_big' };

export const decodedSize = (base64: string): number =>
  Math.floor((base64.length * 3) / 4) - (base64.endsWith('==') ? 2 : base64.endsWith('=') ? 1 : 0);

const NO_FIRM = '__none__';

/** Stores and deletes pictures. Each function throws if the write fails, or if the user may not manage settings. */
function useAssetWrites() {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.settingsManage);
  function allowed() {
    if (!canManage) throw new NoPermissionError();
  }
  return {
    canManage,
    allowed,
    async store(firmId: string | null | undefined, kind: AssetKind, { base64: data, width, height }: PickedPicture) {
      allowed();
      await repos.printing.saveAsset({ orgId, companyId, firmId, kind, data, width, height });
    },
    async drop(id: string | undefined) {
      allowed();
      if (id) await repos.printing.deleteAsset(id);
    },
  };
}

async function unlessTooBig({ base64 }: PickedPicture, store: () => unknown): Promise<PictureResult> {
  if (decodedSize(base64) > MAX_ASSET_BYTES) return { ok: false, reason: 'too_big' };
  await store();
  return { ok: true };
}

/** The logo and the signature of a firm. Without an id, those of the default firm. */
export function useCompanyAssets(firmId?: string | null) {
  const { companyId } = useCompanyData();
  const { canManage, store, drop } = useAssetWrites();
  const query = firmId ? PrintingRepository.firmAssetsQuery(companyId) : PrintingRepository.assetsQuery(companyId);
  const { data, isLoading, error, retry } = useRecordQuery(query, PrintingRepository.mapAssets);
  const stored = (kind: AssetKind) =>
    data.find((asset) => asset.kind === kind && (!firmId || asset.firmId === firmId)) ?? null;
  const logo = stored('logo');
  const signature = stored('signature');
  return {
    logo,
    signature,
    logoUri: logo && dataUri(logo.data),
    signatureUri: signature && dataUri(signature.data),
    isLoading,
    error,
    retry,
    canManage,
    save: (kind: AssetKind, picture: PickedPicture) => unlessTooBig(picture, () => store(firmId, kind, picture)),
    remove: (kind: AssetKind) => drop(stored(kind)?.id),
    maxPx: assetMaxPx,
    maxBytes: MAX_ASSET_BYTES,
  };
}

/**
 * The pictures in the firm editor. If the firm is not saved yet, they are kept in memory until `commit` stores them.
 */
export function useFirmPictures(firmId?: string | null) {
  const assets = useCompanyAssets(firmId || NO_FIRM);
  const { allowed, store } = useAssetWrites();
  const [unsaved, setUnsaved] = useState<Partial<Record<AssetKind, PickedPicture>>>({});
  const unsavedUri = (kind: AssetKind) => (unsaved[kind] ? dataUri(unsaved[kind].base64) : null);
  async function keepUnsaved(kind: AssetKind, picture?: PickedPicture) {
    allowed();
    setUnsaved((before) => ({ ...before, [kind]: picture }));
  }

  return {
    logoUri: firmId ? assets.logoUri : unsavedUri('logo'),
    signatureUri: firmId ? assets.signatureUri : unsavedUri('signature'),
    canManage: assets.canManage,
    maxPx: assetMaxPx,
    pick: (kind: AssetKind, picture: PickedPicture) =>
      firmId ? assets.save(kind, picture) : unlessTooBig(picture, () => keepUnsaved(kind, picture)),
    remove: (kind: AssetKind) => (firmId ? assets.remove(kind) : keepUnsaved(kind)),
    async commit(savedFirmId: string) {
      for (const kind of ['logo', 'signature'] as const)
        if (unsaved[kind]) await store(savedFirmId, kind, unsaved[kind]);
      setUnsaved({});
    },
  };
}
