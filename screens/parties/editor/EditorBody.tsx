import { useT } from '@/core/messages/useT';
import { Card } from '@/ui/page/Card';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { Text } from '@/ui/text/Text';
import { CustomFieldList } from '../../shared/fields/CustomField';
import { CreditSection } from './CreditSection';
import { DetailsSection } from './DetailsSection';
import { GstSection } from './GstSection';
import { type PartOfEditor, PartyTextField } from './PartyFields';

function MoreSection({ editor }: PartOfEditor) {
  const t = useT();
  const { choicesRead } = editor;
  const hasNone = !editor.show.customFields && !choicesRead.isLoading && !choicesRead.error;
  return (
    <Section title={t('parties_tabMore')}>
      <PartyTextField editor={editor} field="notes" multiline numberOfLines={3} />
      <CustomFieldList editor={editor} />
      {hasNone && <Text variant="caption">{t('parties_customFieldsHint')}</Text>}
      {Boolean(choicesRead.error) && <ReadFailed {...choicesRead} />}
    </Section>
  );
}

const sections = { main: DetailsSection, gst: GstSection, credit: CreditSection, more: MoreSection };

export function EditorBody({ editor }: PartOfEditor) {
  return (
    <>
      {Object.entries(sections).map(([name, Fields]) => (
        <Card key={name}>
          <Fields editor={editor} />
        </Card>
      ))}
      {editor.saveError && <ErrorBanner error={editor.saveError} />}
    </>
  );
}
