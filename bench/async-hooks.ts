/** Stands in where the demo firm's rows are made in a browser: nobody asks for them there. */
export class AsyncLocalStorage {
  getStore(): void {}
  run<T>(_asker: unknown, work: () => T): T {
    return work()
  }
}
