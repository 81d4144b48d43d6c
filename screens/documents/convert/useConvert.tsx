import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocType } from '@/domain/documents/documentTypes';
import type { ConvertTarget } from '@/features/documents/convert/convertPath';
import { useReturnGoods } from '@/features/documents/convert/useReturnGoods';
import type { DocRef } from '@/features/documents/view/useSaleActions';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { ReturnGoodsSheet } from './ReturnGoodsSheet';

export interface ConvertOptions {
  readonly convertTargets: readonly ConvertTarget[];
  readonly needsReturnGoods: boolean;
  readonly convert: (sourceId: string, target: DocType, returned?: Record<string, string>) => void;
  /** Called if all goods of a challan were returned. Asks whether to cancel the challan. */
  readonly cancel: (source: DocRef) => void;
}

/**
 * The label of the convert button, and the sheets that may open before the editor, e.g. to choose the type of the new
 * document.
 */
export function useConvert({ convertTargets: targets, needsReturnGoods, convert, cancel }: ConvertOptions) {
  const t = useT();
  const [choosing, setChoosing] = useState<DocRef | null>(null);
  const [returning, setReturning] = useState<DocRef | null>(null);
  const goods = useReturnGoods(returning?.id ?? null);
  const [first, second] = targets;

  function into(source: DocRef, target: DocType) {
    if (needsReturnGoods && target === 'sale') setReturning(source);
    else convert(source.id, target);
  }
  function billTheRest() {
    const returned = goods.confirm();
    if (!returning || !returned) return;
    setReturning(null);
    if (goods.allReturned) cancel(returning);
    else convert(returning.id, 'sale', returned);
  }

  return {
    /** Empty if the document can't be converted. */
    label: first ? t(second ? 'src_convert' : first.label) : '',
    start(source: DocRef) {
      if (second) setChoosing(source);
      else if (first) into(source, first.docType);
    },
    sheets: (
      <>
        {choosing && (
          <ActionSheet
            open
            title={t('src_convert')}
            actions={targets.map(({ docType, label }) => ({ label: t(label), onPress: () => into(choosing, docType) }))}
            onClose={() => setChoosing(null)}
          />
        )}
        {goods.open && <ReturnGoodsSheet goods={goods} onClose={() => setReturning(null)} onDone={billTheRest} />}
      </>
    ),
  };
}
