import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import { type DocRights, docRights, mayPrintDocument, maySeePrices } from '../shared/documents/docFamily';
import { useSaleSettings } from '../shared/documents/saleSettings';
import { convertTargets, returnTypeOf } from './convert/convertPath';

/**
 * What the user may do with each type of document. If a type is switched off, its documents can be neither made nor
 * changed. Open ones can still be billed and cancelled: otherwise an order's advance, or delivered goods, could never be
 * billed.
 */
export function useDocAccess() {
  const { can } = usePermissions();
  const { documents, challanGoodsReturn } = useSaleSettings();
  return useMemo(() => {
    const may = (what: keyof DocRights, docType: string) =>
      (what === 'cancel' || (documents[docType as DocType] ?? true)) && can(docRights(docType)[what]);
    const seesPrices = (docType: string) => maySeePrices(can, docType);
    return {
      isOff: (docType: string) => documents[docType as DocType] === false,
      /** Editing also needs the right to see prices, since the editor shows every price of a stored document. */
      may: (what: keyof DocRights, docType: string) => may(what, docType) && (what !== 'amend' || seesPrices(docType)),
      mayCopy: (docType: string) => may('create', docType) && seesPrices(docType),
      maySeePrices: seesPrices,
      mayPrint: (docType: string) => mayPrintDocument(can, docType),
      /**
       * The types that this user may make from a document of the given type. That type may be switched off, but the user
       * needs the right to make it.
       */
      targetsOf: (docType: string) =>
        can(docRights(docType).create) && seesPrices(docType)
          ? convertTargets(docType).filter((target) => may('create', target.docType))
          : [],
      /** The type of return for a bill of the given type. Null if there is none, or if the user may not make one. */
      returnOf(docType: string) {
        const returnType = returnTypeOf(docType);
        return returnType && may('create', returnType) && seesPrices(docType) ? returnType : null;
      },
      needsReturnGoods: (docType: string) => docType === 'challan' && challanGoodsReturn,
    };
  }, [can, documents, challanGoodsReturn]);
}
