/**
 * Explains to the person who runs the service why its file cannot be used, e.g. because the disk is full. Returns null
 * for errors with another cause.
 */
export function storeFault(error: unknown, file: string): string | null {
  const { code = '' } = error as { readonly code?: string };
  if (/^(SQLITE_FULL|ENOSPC|EDQUOT)/.test(code)) {
    return `The disk of ${file} is full. Nothing can be saved until there is room; what was saved is safe.`;
  }
  if (/^(SQLITE_READONLY|SQLITE_CANTOPEN|EROFS|EACCES|EPERM|ENOENT|ENOTDIR)/.test(code)) {
    return `${file} cannot be written. Look whether its disk is read-only, and who owns the folder.`;
  }
  if (/^(SQLITE_CORRUPT|SQLITE_NOTADB)/.test(code)) {
    return `${file} is damaged. Stop the service, move the file away together with the -wal and -shm beside it, and put its newest copy in its place. service/README.md says where that is.`;
  }
  if (/^(SQLITE_IOERR|EIO)/.test(code)) return `The disk of ${file} fails. Copy the file to another one soon.`;
  return null;
}
