import { toUserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useT } from '@/core/messages/useT';
import { showResult } from '../../shared/editing/useAction';
import { plainText } from '../../shared/values/plainText';

interface Options {
  readonly canWrite: boolean;
  readonly categories: readonly { readonly id: string; readonly name: string }[];
  readonly onCode: (code: string) => void;
  readonly onCategory: (id: string) => void;
}

/** Writes that happen while the item is still being edited: taking the next item code, and adding a category. */
export function useImmediateWrites({ canWrite, categories, onCode, onCategory }: Options) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();

  /** Runs a write. If it fails or the user lacks the permission, shows the error and returns null. */
  async function attempt(write: () => Promise<string>): Promise<string | null> {
    try {
      if (canWrite) return await write();
      showResult(t, { ok: false, message: 'err_noPermission' });
    } catch (error) {
      showResult(t, { ok: false, ...toUserError(error) });
    }
    return null;
  }

  return {
    async assignCode(): Promise<void> {
      const code = await attempt(() => repos.items.assignNextCode(companyId));
      if (code) onCode(code);
    },
    async createCategory(typed: string): Promise<string | null> {
      const name = typed.trim();
      if (!name) return null;
      const known = categories.find((category) => plainText(category.name) === plainText(name));
      const id = known?.id ?? (await attempt(() => repos.masters.createCategory({ orgId, companyId, name })));
      if (id) onCategory(id);
      return id;
    },
  };
}
