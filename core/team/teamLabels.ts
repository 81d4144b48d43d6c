import { codeId } from '../messages/codeId';

export const roleLabel = (role: string) => codeId('role', role);
export const roleDescId = (role: string) => codeId('roleDesc', role);
export const permLabelId = (key: string) => codeId('perm', key);
export const permGroupLabelId = (key: string) => codeId('permGroup', key);
