import { useT } from '@/core/messages/useT';
import { partyEditorPath } from '@/features/parties/partyEditorPath';
import type { PartyDuplicate } from '@/features/parties/partyRecords';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';

/** Stands under the field that matches: under the phone, a GSTIN's warning would be out of sight while it is typed. */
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
