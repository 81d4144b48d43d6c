/*
 * Edits the document titles as plain text. `shownTitles` turns the stored titles into the texts to
 * edit, and `storedTitles` turns them back when the sheet is saved; both need the translator `t`.
 */
import { useState } from 'react';
import { codeId } from '@/core/messages/codeId';
import { useT } from '@/core/messages/useT';
import { DefaultDocTitles } from '@/domain/documents/documentTitle';
import { shownTitles, storedTitles } from '@/features/settings/printing/docTitles';
import type { SaveValue } from '@/features/settings/useAskedValue';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SavingSheet } from '../blocks/SavingSheet';

type Titles = Readonly<Record<string, string>>;

interface TitlesSheetProps {
  readonly titles: Titles;
  readonly onSave: SaveValue<Titles>;
  readonly onClose: () => void;
}

/** Changes the titles that are printed on documents. It edits a copy that is made when the sheet opens. */
export function TitlesSheet({ titles, onSave, onClose }: TitlesSheetProps) {
  const t = useT();
  // Decides which fields appear and in which order, and supplies the placeholders. A type that has
  // no title in `copy` still gets a field, which is empty and shows the default behind it.
  const defaultTitles = shownTitles(DefaultDocTitles, t);
  // The function form builds the copy once, so later renders don't overwrite typed titles.
  const [copy, setCopy] = useState(() => shownTitles(titles, t));
  return (
    <SavingSheet
      label="print_done"
      title={t('print_docTitles')}
      save={() => onSave(storedTitles(copy, t))}
      onClose={onClose}
    >
      {Object.entries(defaultTitles).map(([type, title]) => (
        <FieldWithHelp key={type} label={t(codeId('docType', type))}>
          <Input
            value={copy[type] ?? ''}
            placeholder={title}
            onChangeText={(title) => setCopy((last) => ({ ...last, [type]: title }))}
          />
        </FieldWithHelp>
      ))}
    </SavingSheet>
  );
}
