import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocTermDraft } from '@/features/documents/settings/docTermRules';
import { useDocTerms } from '@/features/documents/settings/useDocTerms';
import { showResult } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { EntryRow } from '../blocks/EntryRow';
import { Divided, Group } from '../blocks/Group';
import { SavingSheet } from '../blocks/SavingSheet';
import { useFailureNotice } from './useFailureNotice';

type DocTerms = ReturnType<typeof useDocTerms>;
type Template = DocTerms['all'][number];

interface TemplateSheetProps {
  readonly list: DocTerms;
  /** Null for a new template. */
  readonly template: Template | null;
  readonly onClose: () => void;
}

const tall = { minHeight: 96 };

function TemplateSheet({ list, template, onClose }: TemplateSheetProps) {
  const t = useT();
  const withFailureNotice = useFailureNotice();
  const [draft, setDraft] = useState<DocTermDraft>(template ?? { title: '', body: '', appliesTo: [] });
  const change = (changes: Partial<DocTermDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { appliesTo } = draft;
  const toggle = (type: string) =>
    change({
      appliesTo: appliesTo.includes(type) ? appliesTo.filter((other) => other !== type) : [...appliesTo, type],
    });
  return (
    <SavingSheet
      title={t(template ? 'docTerms_edit' : 'docTerms_new')}
      save={() => withFailureNotice(list.save(draft, template?.id, template ?? undefined))}
      onClose={onClose}
    >
      <FieldWithHelp required label={t('docTerms_title')} help={t('helpSale_termsTitle')}>
        <Input
          autoFocus
          value={draft.title}
          maxLength={list.limits.title}
          onChangeText={(title) => change({ title })}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('docTerms_body')} help={t('helpSale_termsBody')}>
        <Input
          multiline
          value={draft.body}
          maxLength={list.limits.body}
          style={tall}
          onChangeText={(body) => change({ body })}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('docTerms_appliesTo')} hint={t('docTerms_appliesToHelp')}>
        <Wrap>
          {list.docTypeOptions.map(({ id, label }) => (
            <Chip key={id} label={t(label)} on={appliesTo.includes(id)} onPress={() => toggle(id)} />
          ))}
        </Wrap>
      </FieldWithHelp>
    </SavingSheet>
  );
}

/** The terms and conditions that can be printed at the bottom of a document. */
export function DocTermsSection() {
  const t = useT();
  const list = useDocTerms();
  const [editing, setEditing] = useState<Pick<TemplateSheetProps, 'template'> | null>(null);
  const { all, canManage } = list;
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return <Loading />;

  async function remove({ id, title }: Template) {
    const result = await list.remove(id);
    showResult(t, result.ok ? { ...result, message: 'docTerms_deleted', values: { title } } : result);
  }
  const typeLabel = (type: string) => t(list.docTypeOptions.find(({ id }) => id === type)?.label ?? 'docType_other');
  const add = { label: t('docTerms_new'), icon: 'plus', onPress: () => setEditing({ template: null }) } as const;

  return (
    <>
      {all.length === 0 ? (
        <EmptyState
          icon="file-text"
          title={t('docTerms_emptyTitle')}
          body={t('docTerms_emptyBody')}
          action={canManage ? add : undefined}
        />
      ) : (
        <Group>
          <Divided>
            {all.map((template) => (
              <EntryRow
                key={template.id}
                name={template.title}
                canManage={canManage}
                onEdit={() => setEditing({ template })}
                onDelete={() => void remove(template)}
              >
                <Text variant="caption" numberOfLines={3}>
                  {template.body}
                </Text>
                <Wrap>
                  {template.appliesTo.map((type) => (
                    <StatusBadge key={type} tone="neutral" label={typeLabel(type)} />
                  ))}
                </Wrap>
              </EntryRow>
            ))}
          </Divided>
        </Group>
      )}
      {canManage && all.length > 0 && <Button {...add} />}
      {editing && <TemplateSheet list={list} template={editing.template} onClose={() => setEditing(null)} />}
    </>
  );
}
