/** A cache of the most recently used values. `drop` is called for each value that it removes. */
export class Latest<Value> {
  private readonly values = new Map<string, Value>();
  private readonly most: number;
  private readonly drop: ((value: Value) => void) | undefined;

  constructor(most: number, drop?: (value: Value) => void) {
    this.most = most;
    this.drop = drop;
  }

  async get(key: string, make: () => Value | Promise<Value>): Promise<Value> {
    const value = this.values.get(key) ?? (await make());
    this.values.delete(key);
    this.values.set(key, value);
    for (const oldest of [...this.values.keys()].slice(0, -this.most)) this.forget(oldest);
    return value;
  }

  forget(key: string): void {
    const value = this.values.get(key);
    this.values.delete(key);
    if (value !== undefined) this.drop?.(value);
  }

  clear(): void {
    for (const key of [...this.values.keys()]) this.forget(key);
  }
}
