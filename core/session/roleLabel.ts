import { codeId } from '../messages/codeId';

export const roleLabel = (role: string) => codeId('role', role);
