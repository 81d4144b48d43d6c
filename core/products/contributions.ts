import type { DocType } from '@/domain/documents/documentTypes';
import type { ProductManifest } from './manifest';
import { useProduct } from './productProvider';

/** What an edition of the app adds to the screens that all editions share. */
type Contributions<Field extends keyof ProductManifest> = NonNullable<ProductManifest[Field]>;

interface Source {
  readonly type: string;
  readonly id: string;
}

export const partyDetailTabsOf = ({ partyDetailTabs = [] }: ProductManifest): Contributions<'partyDetailTabs'> =>
  partyDetailTabs;

export const documentEditorSectionsOf = (
  { documentEditorSections = [] }: ProductManifest,
  docType: DocType,
): Contributions<'documentEditorSections'> =>
  documentEditorSections.filter(({ docTypes }) => docTypes.includes(docType));

/** Describes the record that a document was made from. */
export const sourceLabelOf = ({ sourceLabels = {} }: ProductManifest, source: Source | null): string | null =>
  (source && sourceLabels[source.type]?.(source.id)) ?? null;

export const homeCardsOf = ({ homeCards = [] }: ProductManifest): Contributions<'homeCards'> =>
  [...homeCards].sort((a, b) => a.order - b.order);

export const printBlocksOf = ({ printBlocks = [] }: ProductManifest, docType: DocType): Contributions<'printBlocks'> =>
  printBlocks.filter(({ docTypes }) => docTypes.includes(docType));

export const usePartyDetailTabs = () => partyDetailTabsOf(useProduct());
export const useDocumentEditorSections = (docType: DocType) => documentEditorSectionsOf(useProduct(), docType);
export const useSourceLabel = (source: Source | null) => sourceLabelOf(useProduct(), source);
export const useHomeCards = () => homeCardsOf(useProduct());
export const usePrintBlocks = (docType: DocType) => printBlocksOf(useProduct(), docType);
