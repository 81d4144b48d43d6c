import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocType } from '@/domain/documents/documentTypes';
import type { ConvertTarget } from '@/features/documents/convert/convertPath';
import { useReturnGoods } from '@/features/documents/convert/useReturnGoods';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { ReturnGoodsSheet } from './ReturnGoodsSheet';

export interface ConvertOptions {
  readonly convertTargets: readonly ConvertTarget[];
  readonly needsReturnGoods: boolean;
  readonly convert: (sourceId: string, target: DocType, returned?: Record<string, string>) => void;
}

/** The convert button's label and what it starts: into which document, then what came back, then the editor. */
export function useConvert({ convertTargets: targets, needsReturnGoods, convert }: ConvertOptions) {
  const t = useT();
  const [choosing, setChoosing] = useState<string | null>(null);
  const [returning, setReturning] = useState<string | null>(null);
  const goods = useReturnGoods(returning);
  const [first, second] = targets;

  function into(id: string, target: DocType) {
    if (needsReturnGoods && target === 'sale') setReturning(id);
    else convert(id, target);
  }
  function billTheRest() {
    const returned = goods.confirm();
    if (!returning || !returned) return;
    setReturning(null);
    convert(returning, 'sale', returned);
  }

  return {
    /** Empty when there is nothing to convert into. */
    label: first ? t(second ? 'src_convert' : first.label) : '',
    start(id: string) {
      if (second) setChoosing(id);
      else if (first) into(id, first.docType);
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
