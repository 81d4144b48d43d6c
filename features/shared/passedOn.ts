// Names that `features/index.ts` also exports, although they are defined in other top folders, e.g. `core/` or
// `domain/`.

export { isoDate } from '@/core/calendar/calendar';
export { ITEMS_PAGE, ITEMS_WINDOW, itemsWindowStart } from '@/core/company/listWindow';
export { navIds, type ScreenTarget, screenTargets } from '@/core/navigation/screenTargets';
export { EXPIRED_BATCH_HINT, SHORT_CONFIRM_HINT } from '@/core/preferences/stoppedQuestions';
export {
  SCAN_MAX_GAP_MS,
  SCAN_MIN_CHARS,
  type ScanBurst,
  scanKey,
  scannedCode,
} from '@/core/scanner/scanBurst';
export { useAboutSettings } from '@/core/settings/useAboutSettings';
export { useBusinessSettings } from '@/core/settings/useBusinessSettings';
export { useHelpTopics } from '@/core/settings/useHelpTopics';
export { useKeyboardSettings } from '@/core/settings/useKeyboardSettings';
export { MAX_ITEM_IMAGES } from '@/data/items/itemImageRepository';
export { REFERENCE_MAX, SUPPLIER_BILL_NO_MAX } from '@/domain/documents/referenceLimits';
export { sameChargeName } from '@/domain/documents/sameChargeName';
export { stateFromGstin } from '@/domain/gst/gstin';
export { rankableTypes, rankColumns } from '@/domain/reports/rankColumns';
export { serialCapacity } from '@/domain/stock/serialCapacity';
export { availableColumnKeys, reservedColumnKeys, thermalColumnKeys } from '@/printing/model/columns';
