import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { documentPath, documentPrintPath } from '../../shared/documents/documentPath';

/** Where a stored record of any type opens: a document's page, an expense's editor or a payment's page. */
export const storedViewPath = (type: string, id: string): string =>
  documentPath(type, id) ?? docPaths(type as DocType).view(id);

export const storedPrintPath = (type: string, id: string): string =>
  documentPrintPath(type, id) ?? docPaths(type as DocType).print(id);
