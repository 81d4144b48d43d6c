/** What the user has decided so far. If the browser cannot tell, the answer is "prompt". */
export async function permissionState(name: 'camera' | 'microphone'): Promise<PermissionState> {
  try {
    return (await navigator.permissions.query({ name: name as PermissionName })).state;
  } catch {
    return 'prompt';
  }
}
