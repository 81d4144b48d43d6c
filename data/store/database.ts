/** A value of a column, or of a statement's parameter. */
export type SqlValue = string | number | null;

/** One result row, keyed by column name or alias. Use `rowReaders.ts` to convert its values. */
export type Row = Record<string, unknown>;

/** Reads from a database, inside or outside a transaction. */
export interface DbReader {
  getAll(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
  getOptional(sql: string, params?: readonly SqlValue[]): Promise<Row | null>;
  /** Rejects when there is no row. */
  get(sql: string, params?: readonly SqlValue[]): Promise<Row>;
}

export interface DbTransaction extends DbReader {
  execute(sql: string, params?: readonly SqlValue[]): Promise<unknown>;
}

/** One change to a synced table in the upload queue. */
export interface QueuedChange {
  readonly clientId: number;
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly table: string;
  readonly id: string;
  /** For PUT, the columns that have a value. For PATCH, the changed columns. Absent for DELETE. */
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
  /** When the last download was completed. */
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

/** Gives the sync client its credentials, and uploads the queued changes. */
export interface SyncConnector {
  fetchCredentials(): Promise<SyncCredentials | null>;
  uploadData(db: CompanyDatabase): Promise<void>;
}

/** One company's database on the device. Phone, browser and Node each have their own implementation. */
export interface CompanyDatabase extends DbTransaction {
  init(): Promise<void>;
  connect(connector: SyncConnector): Promise<void>;
  disconnect(): Promise<void>;
  close(): Promise<void>;
  /** Available as soon as the database is open, also offline. */
  readonly currentStatus: SyncStatus;
  registerListener(listener: { statusChanged?(status: SyncStatus): void }): () => void;
  /** Runs `fn` in an exclusive write transaction, which is rolled back if `fn` rejects. */
  writeTransaction<T>(fn: (tx: DbTransaction) => Promise<T>): Promise<T>;
  resolveTables(sql: string, params?: readonly SqlValue[]): Promise<string[]>;
  onChange(
    handler: { onChange(event: { changedTables: string[] }): void | Promise<void> },
    options: { tables: string[]; throttleMs: number; triggerImmediate: boolean },
  ): () => void;
  getNextCrudTransaction(): Promise<QueuedTransaction | null>;
}
