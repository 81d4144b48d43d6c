import type { ComponentType } from 'react';
import type { DocType } from '@/domain/documents/documentTypes';
import type { PlainMessageId } from '../messages/useT';
import type { ProductShortcut } from '../shortcuts/shortcutRegistry';
import type { IconName } from '../theme/icons';

interface NavEntry {
  readonly id: string;
  readonly path: string;
  readonly labelId: PlainMessageId;
  readonly icon: IconName;
  readonly shortcut: string;
  readonly primaryOnPhone?: boolean;
  /** The permission that a user needs to see the entry. */
  readonly perm?: string;
}

interface PrintedDocument {
  readonly docType: DocType;
  readonly id: string;
  readonly number: string;
  readonly source: { readonly type: string; readonly id: string } | null;
}

interface PrintedBlock {
  readonly title: string;
  readonly rows: readonly { readonly label: string; readonly value: string }[];
}

/** An Expo config plugin and its settings. */
type BuildPlugin = readonly [name: string, settings: Readonly<Record<string, unknown>>];

/**
 * Describes an edition of the app. Several editions, called products in the code, can be built from the same source.
 * `checkManifest` finds errors in a manifest.
 */
export interface ProductManifest {
  readonly id: string;
  readonly name: string;
  readonly ids: { readonly bundle: string; readonly android: string; readonly desktopAppId: string };
  readonly app: {
    readonly displayName: string;
    /** The URL scheme of links that open the app. */
    readonly scheme: string;
    readonly icon: string;
    readonly android: {
      readonly adaptiveIcon: string;
      readonly adaptiveIconBackgroundColor: string;
      readonly permissions: readonly string[];
    };
    readonly buildPlugins?: readonly BuildPlugin[];
    readonly desktop: { readonly appId: string; readonly productName: string };
  };
  readonly modules: readonly string[];
  /** Ids of the areas that are shown, in this order. */
  readonly nav: readonly string[];
  readonly phoneBar: readonly string[];
  readonly primaryAction?: string;
  readonly navEntries?: readonly NavEntry[];
  readonly routes?: readonly { readonly path: string }[];
  readonly shortcuts?: readonly ProductShortcut[];
  readonly homeCards?: readonly { readonly id: string; readonly order: number; readonly native: ComponentType }[];
  readonly printBlocks?: readonly {
    readonly id: string;
    readonly docTypes: readonly DocType[];
    build(document: PrintedDocument): PrintedBlock | null;
  }[];
  readonly partyDetailTabs?: readonly {
    readonly id: string;
    readonly labelId: PlainMessageId;
    readonly native: ComponentType<{ partyId: string }>;
  }[];
  readonly documentEditorSections?: readonly {
    readonly id: string;
    readonly docTypes: readonly DocType[];
    readonly native: ComponentType<{ docType: DocType }>;
  }[];
  /**
   * Functions that describe the record of another module that a document was made from, e.g. as "Job 17". The keys are
   * the types of these records, e.g. "service.job".
   */
  readonly sourceLabels?: Readonly<Record<string, (sourceId: string) => string>>;
}

/** Checks the type of a manifest where it is written. */
export const defineProduct = (manifest: ProductManifest): ProductManifest => manifest;
