import type { CompanyDatabase, DbTransaction, SqlValue } from '../store/database';

/**
 * The database with a spy on its write transactions. `onStatement` is called before each statement. It can throw to
 * make the statement fail, as in a power cut.
 */
export function withStatementSpy(
  db: CompanyDatabase,
  onStatement: (sql: string, params: readonly SqlValue[]) => void,
): CompanyDatabase {
  const spied = <T>(run: (sql: string, params?: readonly SqlValue[]) => Promise<T>) => {
    return async (sql: string, params: readonly SqlValue[] = []) => {
      onStatement(sql, params);
      return run(sql, params);
    };
  };
  const writeTransaction: CompanyDatabase['writeTransaction'] = (work) =>
    db.writeTransaction((tx) => {
      const spiedTx: DbTransaction = {
        getAll: spied(tx.getAll.bind(tx)),
        getOptional: spied(tx.getOptional.bind(tx)),
        get: spied(tx.get.bind(tx)),
        execute: spied(tx.execute.bind(tx)),
      };
      return work(spiedTx);
    });
  return new Proxy(db, {
    get: (target, name) => (name === 'writeTransaction' ? writeTransaction : Reflect.get(target, name, target)),
  });
}
