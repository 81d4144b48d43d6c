import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Section } from '@/ui/page/Section';
import { DuplicateWarning } from './DuplicateWarning';
import { GroupField } from './GroupField';
import { type PartOfEditor, PartyChoice, PartyFieldFrame, PartyTextField } from './PartyFields';

export function DetailsSection({ editor }: PartOfEditor) {
  const t = useT();
  const hasKeyboard = useLayoutClass() !== 'compact';
  const { isNew, show, duplicate, values } = editor;
  return (
    <Section title={t('parties_details')}>
      <PartyTextField
        editor={editor}
        field="name"
        required
        autoFocus={isNew || hasKeyboard}
        autoCapitalize="sentences"
        placeholder={t('parties_namePlaceholder')}
      />
      <PartyTextField editor={editor} field="phone" inputMode="tel" placeholder={t('parties_phonePlaceholder')} />
      {duplicate?.by === 'phone' && <DuplicateWarning {...duplicate} />}
      <PartyChoice editor={editor} field="kind" options={editor.kindOptions} />
      {show.group && <GroupField editor={editor} />}
      {show.status && !isNew && (
        <PartyFieldFrame editor={editor} field="isActive" label={t('parties_status')}>
          <SwitchRow
            label={t(values.isActive ? 'parties_statusActive' : 'parties_statusInactive')}
            value={values.isActive}
            onChange={(on) => editor.set('isActive', on)}
          />
        </PartyFieldFrame>
      )}
    </Section>
  );
}
