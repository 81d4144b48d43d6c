/*
 * Opens sessions with the assistant and reads its usage and settings for a company. Each call goes
 * through the shared client and converts the service's field names to those of the app, without
 * changing the values. An empty company id is refused by `apiPath` before a request is sent, and
 * reaches the caller as a rejected promise.
 */
import { apiPath } from './apiPath';
import type { ApiClient } from './client';

/** A session with the assistant's gateway. */
export interface AiSession {
  readonly token: string;
  readonly gatewayUrl: string;
  /**
   * Stays the text that the service sent. Code that compares it with the current time must parse
   * it first.
   */
  readonly expiresAt: string;
  /**
   * May arrive as a number or as text, and is passed on as it came. Check the type before
   * calculating with it; `creditsLeftUnits` is declared as a number.
   */
  readonly creditsLeft: number | string;
  readonly creditsLeftUnits: number;
}

export interface AiUsage {
  readonly creditsLeft: number | string;
  readonly creditsLeftUnits: number;
  readonly monthUsed: number | string;
  readonly monthUsedUnits: number;
}

export interface AiSettings {
  readonly storageEnabled: boolean;
  readonly retentionDays: number;
}

interface WireSession {
  readonly token: string;
  readonly gateway_url: string;
  readonly expires_at: string;
  readonly credits_left: number | string;
  readonly credits_left_units: number;
}

interface WireUsage {
  readonly credits_left: number | string;
  readonly credits_left_units: number;
  readonly month_used: number | string;
  readonly month_used_units: number;
}

interface WireSettings {
  readonly storage_enabled: boolean;
  readonly retention_days: number;
}

const toAiSettings = (wire: WireSettings): AiSettings => ({
  storageEnabled: wire.storage_enabled,
  retentionDays: wire.retention_days,
});

export const assistantCalls = (client: ApiClient) => ({
  async openAiSession(companyId: string, { screen, lang }: { screen: string; lang: string }): Promise<AiSession> {
    const wire = await client.request<WireSession>({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/ai/sessions`,
      body: { screen, lang },
    });
    return {
      token: wire.token,
      gatewayUrl: wire.gateway_url,
      expiresAt: wire.expires_at,
      creditsLeft: wire.credits_left,
      creditsLeftUnits: wire.credits_left_units,
    };
  },

  async getAiUsage(companyId: string): Promise<AiUsage> {
    const wire = await client.request<WireUsage>({ method: 'GET', path: apiPath`/v1/companies/${companyId}/ai/usage` });
    return {
      creditsLeft: wire.credits_left,
      creditsLeftUnits: wire.credits_left_units,
      monthUsed: wire.month_used,
      monthUsedUnits: wire.month_used_units,
    };
  },

  async getAiSettings(companyId: string) {
    return toAiSettings(await client.request({ method: 'GET', path: apiPath`/v1/companies/${companyId}/ai/settings` }));
  },

  // Sends both settings each time, so a caller that changes one must also pass the current value
  // of the other. Resolves to the settings in the service's answer, not to the ones passed in.
  async putAiSettings(companyId: string, { storageEnabled, retentionDays }: AiSettings) {
    const body = { storage_enabled: storageEnabled, retention_days: retentionDays };
    return toAiSettings(
      await client.request({ method: 'PUT', path: apiPath`/v1/companies/${companyId}/ai/settings`, body }),
    );
  },
});
