import { createStore } from 'zustand/vanilla';
import type { UpdateRequiredInfo } from '../api/client';
import type { GarvelApi } from '../api/garvelApi';
import type { PlatformKind } from '../device/platform';

interface UpdateInfo {
  /** The version that is running. */
  readonly current: string;
  readonly latest: string | null;
  readonly available: boolean;
  /** Whether the service no longer accepts this version. */
  readonly required: boolean;
  /** The date from which the service will no longer accept this version. */
  readonly requiredBy: string | null;
  readonly minVersion: string | null;
  readonly downloadUrl: string | null;
  readonly notes: string;
}

export interface AppUpdateState extends UpdateInfo {
  /** Asks the service for the newest version of the app. Resolves to null if the request fails. */
  check(): Promise<UpdateInfo | null>;
  markRequired(info: UpdateRequiredInfo): void;
}

/** The name that the service uses for a platform. */
export const appPlatformOf = (kind: PlatformKind): string => (kind === 'desktop' ? 'windows' : kind);

export function createUpdateStore(api: Pick<GarvelApi, 'getAppUpdate'>, platform: string, current: string) {
  return createStore<AppUpdateState>()((set, get) => ({
    current,
    latest: null,
    available: false,
    required: false,
    requiredBy: null,
    minVersion: null,
    downloadUrl: null,
    notes: '',

    async check() {
      try {
        const update = await api.getAppUpdate(platform, current);
        const info: UpdateInfo = {
          current,
          latest: update.latest || null,
          available: update.update_available,
          required: update.required,
          requiredBy: update.required_by ?? null,
          minVersion: update.min_version || null,
          downloadUrl: update.download_url || null,
          notes: update.notes ?? '',
        };
        set(info);
        return info;
      } catch {
        return null;
      }
    },

    markRequired({ minVersion, downloadUrl }) {
      set({
        required: true,
        available: true,
        requiredBy: null,
        minVersion: minVersion ?? get().minVersion,
        downloadUrl: downloadUrl ?? get().downloadUrl,
      });
    },
  }));
}
