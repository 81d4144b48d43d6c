/**
 * Whether the user has allowed the camera or microphone. Returns "prompt" if the user has not decided yet, or if the
 * browser cannot tell.
 */
export async function permissionState(name: 'camera' | 'microphone'): Promise<PermissionState> {
  try {
    return (await navigator.permissions.query({ name: name as PermissionName })).state;
  } catch {
    return 'prompt';
  }
}
