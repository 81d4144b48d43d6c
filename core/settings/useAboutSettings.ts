import { usePlatform, useSession } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { usePermissions } from '../company/permissions';
import { isDesktop } from '../device/isDesktop';
import type { Platform } from '../device/platform';
import type { PlainMessageId } from '../messages/useT';
import { useSyncIndicator } from '../sync/syncIndicator';
import { roleLabel } from '../team/teamLabels';

function platformLabel(platform: Platform): PlainMessageId {
  if (isDesktop(platform)) return 'platform_electron';
  return platform.kind === 'ios' || platform.kind === 'android' ? `platform_${platform.kind}` : 'platform_web';
}

/** The signed-in user, the device and the state of the sync. */
export function useAboutSettings() {
  const platform = usePlatform();
  const { deviceId, membership } = useCompanyData();
  const { role, customRoleName } = usePermissions();
  return {
    appVersion: platform.appVersion,
    platform: platformLabel(platform),
    deviceId,
    user: useSession((session) => session.me?.user ?? null),
    company: membership.companyName,
    role: roleLabel(role),
    /** Shown instead of `role`, unless null. */
    customRoleName,
    sync: useSyncIndicator(),
    signOut: useSession((session) => session.signOut),
  };
}
