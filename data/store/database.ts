/** A value as SQLite takes and gives it. */
export type SqlValue = string | number | null;

/** One result row, keyed by column name or alias. Read it with the row readers, never by hand. */
export type Row = Record<string, unknown>;

/** What can be asked of a database, inside a transaction and outside. */
export interface DbReader {
  getAll(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
  getOptional(sql: string, params?: readonly SqlValue[]): Promise<Row | null>;
  /** Rejects when there is no row. */
  get(sql: string, params?: readonly SqlValue[]): Promise<Row>;
}

export interface DbTransaction extends DbReader {
  execute(sql: string, params?: readonly SqlValue[]): Promise<unknown>;
}

/** One change to a synced table, as it waits for its upload. */
export interface QueuedChange {
  readonly clientId: number;
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly table: string;
  readonly id: string;
  /** The row's columns for PUT, the changed ones for PATCH, absent for DELETE. */
  readonly opData?: Record<string, unknown>;
}

/** The changes of one local write transaction, in the order they were made. */
export interface QueuedTransaction {
  readonly transactionId?: number;
  readonly crud: readonly QueuedChange[];
  /** Removes the transaction from the upload queue. */
  complete(): Promise<void>;
}

export interface SyncStatus {
  readonly connected: boolean;
  readonly connecting: boolean;
  /** True once a first complete download has been applied. */
  readonly hasSynced?: boolean;
  /** When a download last came to its end. */
  readonly lastSyncedAt?: Date;
  readonly downloadProgress?: { readonly downloadedFraction: number } | null;
  readonly dataFlowStatus: {
    readonly uploading?: boolean;
    readonly downloading?: boolean;
    readonly uploadError?: Error;
    readonly downloadError?: Error;
  };
}

export interface SyncCredentials {
  readonly endpoint: string;
  readonly token: string;
  readonly expiresAt?: Date;
}

/** Where the sync client asks for its credentials and hands over what waits for upload. */
export interface SyncConnector {
  fetchCredentials(): Promise<SyncCredentials | null>;
  uploadData(db: CompanyDatabase): Promise<void>;
}

/** One company's database on the device, as the app uses it: phone, browser and Node each have their own maker. */
export interface CompanyDatabase extends DbTransaction {
  init(): Promise<void>;
  connect(connector: SyncConnector): Promise<void>;
  disconnect(): Promise<void>;
  close(): Promise<void>;
  /** Known as soon as the database is ready, also without a network. */
  readonly currentStatus: SyncStatus;
  registerListener(listener: { statusChanged?(status: SyncStatus): void }): () => void;
  /** One exclusive write transaction at a time; a rejection of `fn` rolls everything back. */
  writeTransaction<T>(fn: (tx: DbTransaction) => Promise<T>): Promise<T>;
  resolveTables(sql: string, params?: readonly SqlValue[]): Promise<string[]>;
  onChange(
    handler: { onChange(event: { changedTables: string[] }): void | Promise<void> },
    options: { tables: string[]; throttleMs: number; triggerImmediate: boolean },
  ): () => void;
  getNextCrudTransaction(): Promise<QueuedTransaction | null>;
}
