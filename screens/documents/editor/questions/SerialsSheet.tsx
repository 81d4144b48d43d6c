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

/**
 * Asks whether to save a document with doubtful serial numbers, e.g. a sold number that is not in stock, or a purchased
 * number that is already in stock.
 */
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
