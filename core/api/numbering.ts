import { apiPath } from './apiPath';
import type { ApiClient } from './client';

/**
 * The service's answer to a request for the next number of a document or payment, in a series that the company's
 * devices share.
 */
export interface BillNumberResult {
  /**
   * "issued"; "duplicate" if the typed number is used already; "gap" if it would leave out numbers; or "offline_series"
   * if this device must use its own series.
   */
  readonly result: string;
  readonly seriesId: string | null;
  readonly n: number | null;
  readonly number: string | null;
  readonly gapFrom: number | null;
  readonly gapTo: number | null;
  readonly letter: string;
  readonly soleDevice: boolean;
}

interface WireBillNumber {
  readonly result: string;
  readonly series_id?: string | null;
  readonly n?: number | null;
  readonly number?: string | null;
  readonly gap_from?: number | null;
  readonly gap_to?: number | null;
  readonly letter: string;
  readonly sole_device: boolean;
}

/** A device of the company, and how it numbers bills. Removed devices are listed, too. */
export interface NumberingDevice {
  readonly deviceId: string;
  readonly letter: string;
  readonly sole: boolean;
  readonly handover: unknown;
  readonly billing: unknown;
  readonly lastBilledAt: string | null;
  readonly lastSyncedAt: string | null;
  readonly removedAt: string | null;
}

interface WireNumberingDevice {
  readonly device_id: string;
  readonly letter: string;
  readonly sole: boolean;
  readonly handover: unknown;
  readonly billing: unknown;
  readonly last_billed_at?: string | null;
  readonly last_synced_at?: string | null;
  readonly removed_at?: string | null;
}

export const toNumberingDevice = (wire: WireNumberingDevice): NumberingDevice => ({
  deviceId: wire.device_id,
  letter: wire.letter,
  sole: wire.sole,
  handover: wire.handover,
  billing: wire.billing,
  lastBilledAt: wire.last_billed_at ?? null,
  lastSyncedAt: wire.last_synced_at ?? null,
  removedAt: wire.removed_at ?? null,
});

interface BillNumberRequest {
  readonly deviceId: string;
  readonly firmId: string;
  readonly docType: string;
  readonly fy: string;
  readonly prefix: string;
  readonly typedNumber?: number | null;
  readonly allowGap?: boolean;
  /**
   * The shared series whose counters this device has raised but not uploaded yet, with their next numbers. The service
   * raises its own counters to these numbers.
   */
  readonly cursors?: readonly { readonly seriesId: string; readonly nextNumber: number }[];
}

interface WireRemoval {
  readonly device: WireNumberingDevice;
  readonly skipped: readonly { readonly series_id: string; readonly from: number; readonly to: number }[];
}

/** Calls for the next number of a document or payment, and for the devices that number them. */
export const numberingCalls = (client: ApiClient) => ({
  async nextBillNumber(companyId: string, request: BillNumberRequest): Promise<BillNumberResult> {
    const body = {
      device_id: request.deviceId,
      firm_id: request.firmId,
      doc_type: request.docType,
      fy: request.fy,
      prefix: request.prefix,
      typed_number: request.typedNumber ?? undefined,
      allow_gap: request.allowGap || undefined,
      cursors: request.cursors?.length
        ? request.cursors.map(({ seriesId, nextNumber }) => ({ series_id: seriesId, next_number: nextNumber }))
        : undefined,
    };
    const call = { method: 'POST', path: apiPath`/v1/companies/${companyId}/series/next`, body } as const;
    const wire = await client.request<WireBillNumber>(call);
    return {
      result: wire.result,
      seriesId: wire.series_id ?? null,
      n: wire.n ?? null,
      number: wire.number ?? null,
      gapFrom: wire.gap_from ?? null,
      gapTo: wire.gap_to ?? null,
      letter: wire.letter,
      soleDevice: wire.sole_device,
    };
  },

  async listNumberingDevices(companyId: string) {
    const call = { method: 'GET', path: apiPath`/v1/companies/${companyId}/numbering/devices` } as const;
    return (await client.request<WireNumberingDevice[]>(call)).map(toNumberingDevice);
  },

  async removeNumberingDevice(companyId: string, deviceId: string, { madeBills, skip }: Removal) {
    const { device, skipped } = await client.request<WireRemoval>({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/numbering/devices/${deviceId}/remove`,
      body: { made_bills: madeBills, skip },
    });
    return {
      device: toNumberingDevice(device),
      skipped: skipped.map(({ series_id, from, to }) => ({ seriesId: series_id, from, to })),
    };
  },
});

interface Removal {
  readonly madeBills: boolean;
  readonly skip?: number;
}
