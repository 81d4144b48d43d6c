import { useT } from '@/core/messages/useT';
import { partyEditorPath } from '@/features/parties/partyEditorPath';
import type { PartyDuplicate } from '@/features/parties/partyRecords';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';

/**
 * Warns that another party has the same phone number or GSTIN. Shown below the field in question, so that it is visible
 * while the user types there.
 */
export function DuplicateWarning({ id, name, by }: PartyDuplicate) {
  const t = useT();
  const navigate = useNavigate();
  return (
    <>
      <Note icon="alert" tone="danger">
        {t(by === 'gstin' ? 'parties_dupGstin' : 'parties_dupPhone', { name })}
      </Note>
      <Wrap>
        <Button
          variant="secondary"
          label={t('parties_openExisting')}
          onPress={() => navigate(partyEditorPath({ id }))}
        />
      </Wrap>
    </>
  );
}
