/** Of another app's backup: 200 MiB. The app refuses a larger one before it sends it, the service as it arrives. */
export const MAX_BACKUP_BYTES = 209_715_200;
