import type { CompanyDatabase, DbTransaction, SqlValue } from '../store/database';

/**
 * The database with a spy on its write transactions. `hear` is called before each statement, and can throw to make it
 * fail, like a power cut would.
 */
export function overheard(
  db: CompanyDatabase,
  hear: (sql: string, params: readonly SqlValue[]) => void,
): CompanyDatabase {
  const told = <T>(run: (sql: string, params?: readonly SqlValue[]) => Promise<T>) => {
    return async (sql: string, params: readonly SqlValue[] = []) => {
      hear(sql, params);
      return run(sql, params);
    };
  };
  const writeTransaction: CompanyDatabase['writeTransaction'] = (work) =>
    db.writeTransaction((tx) => {
      const heard: DbTransaction = {
        getAll: told(tx.getAll.bind(tx)),
        getOptional: told(tx.getOptional.bind(tx)),
        get: told(tx.get.bind(tx)),
        execute: told(tx.execute.bind(tx)),
      };
      return work(heard);
    });
  return new Proxy(db, {
    get: (target, name) => (name === 'writeTransaction' ? writeTransaction : Reflect.get(target, name, target)),
  });
}
