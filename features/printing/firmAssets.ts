import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { PrintingRepository } from '@/data/printing/printingRepository';
import type { Row } from '@/data/store/database';

/** The logo and signature for a firm's printed pages, as data URIs. */
export interface FirmPictures {
  readonly logoUri: string | null;
  readonly signatureUri: string | null;
}

const PNG_START = 'iVBOR';

/** Pictures are stored as base64 without their type. The first letters tell a PNG from a JPEG. */
export const dataUri = (base64: string): string =>
  `data:image/${base64.startsWith(PNG_START) ? 'png' : 'jpeg'};base64,${base64}`;

const fields: Readonly<Record<string, keyof FirmPictures | undefined>> = { logo: 'logoUri', signature: 'signatureUri' };

export function mapFirmAssets(rows: readonly Row[]): ReadonlyMap<string, FirmPictures> {
  const firms = new Map<string, FirmPictures>();
  for (const { kind, firmId, data } of PrintingRepository.mapAssets(rows)) {
    const field = fields[kind];
    if (!field) continue;
    const pictures = firms.get(firmId) ?? { logoUri: null, signatureUri: null };
    firms.set(firmId, { ...pictures, [field]: dataUri(data) });
  }
  return firms;
}

/** The pictures of all firms, by the firm's id. A firm without pictures has no entry. */
export function useFirmAssets(): ReadonlyMap<string, FirmPictures> {
  const { companyId } = useCompanyData();
  return useRepoQuery(PrintingRepository.firmAssetsQuery(companyId), mapFirmAssets).data;
}
