import { apiPath } from './apiPath';
import type { ApiClient } from './client';

/** How much of the company's storage for pictures is used. */
export interface ImageUsage {
  readonly usedBytes: number;
  readonly quotaBytes: number;
  readonly images: number;
}

export const imageCalls = (client: ApiClient) => ({
  /** `data` is the picture in Base64. If `as` is given, the upload fails unless the user with this id is signed in. */
  async uploadItemImage(companyId: string, imageId: string, { contentType, data }: ImageFile, as?: string) {
    return client.request<{ bytes: unknown }>({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/item-images/${imageId}/file`,
      body: { content_type: contentType, data },
      as,
    });
  },

  async itemImageUrl(companyId: string, imageId: string) {
    const wire = await client.request<{ url: string; expires_at: string }>({
      method: 'GET',
      path: apiPath`/v1/companies/${companyId}/item-images/${imageId}/url`,
    });
    return { url: client.baseUrl + wire.url, expiresAt: new Date(wire.expires_at) };
  },

  async imageUsage(companyId: string): Promise<ImageUsage> {
    const wire = await client.request<{ used_bytes: number; quota_bytes: number; images: number }>({
      method: 'GET',
      path: apiPath`/v1/companies/${companyId}/image-usage`,
    });
    return { usedBytes: wire.used_bytes, quotaBytes: wire.quota_bytes, images: wire.images };
  },
});

interface ImageFile {
  readonly contentType: string;
  readonly data: string;
}
