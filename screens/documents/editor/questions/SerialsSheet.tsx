import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Text } from '@/ui/text/Text';
import { SerialWarningLine } from '../../../stock/tracking/SerialWarningLine';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

interface SerialsSheetProps {
  readonly items: NonNullable<DocumentEditor['serialsPrompt']>['items'] | null;
  /** Whether the document returns goods to their supplier. */
  readonly isSupplierReturn: boolean;
  readonly onAnswer: SaveAnywayAnswer;
}

/** Asks before a serial number is sold that is not in stock, or received that is in stock already. */
export function SerialsSheet({ items, isSupplierReturn, onAnswer }: SerialsSheetProps) {
  const t = useT();
  if (!items) return null;
  return (
    <SaveAnywaySheet unwise title={t('bs_serialsTitle')} onAnswer={onAnswer}>
      {items.map(({ id, name, warning }) => (
        <View key={id}>
          <Text>{`${name} · ${warning.serialNo}`}</Text>
          <SerialWarningLine warning={warning} isSupplierReturn={isSupplierReturn} />
        </View>
      ))}
    </SaveAnywaySheet>
  );
}
