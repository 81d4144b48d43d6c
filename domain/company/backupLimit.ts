/**
 * Largest backup file of another app that can be imported: 200 MiB. The app checks it before the upload, and the
 * service when the file arrives.
 */
export const MAX_BACKUP_BYTES = 209_715_200;
