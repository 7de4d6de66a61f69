/**
 * Gives access to a table of the browser's own database. WebKit ends the connections of an app in the background,
 * and a document that has lost one gets no other: an empty frame then does.
 */
export function openTable(databaseName: string, name: string) {
  let connection: Promise<IDBDatabase> | undefined

  function connect({ indexedDB }: Window) {
    const request = indexedDB.open(databaseName, 1)
    request.onupgradeneeded = () => request.result.createObjectStore(name)
    return new Promise<IDBDatabase>((resolve, reject) => {
      request.onsuccess = () => resolve(request.result)
      request.onerror = () => reject(request.error!)
    })
  }

  async function connectAnew() {
    const frame = Object.assign(document.createElement('iframe'), { hidden: true })
    document.body.append(frame)
    const connected = connect(frame.contentWindow!)
    const end = () => frame.remove()
    connected.then((database) => (database.onclose = end), end)
    return connected
  }

  return async function ask<Result>(
    mode: IDBTransactionMode,
    question: (table: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result> {
    async function carryOut() {
      const transaction = (await connection!).transaction(name, mode)
      const request = question(transaction.objectStore(name))
      // A full store refuses only at the end of the transaction, after the request has succeeded.
      await new Promise((resolve, reject) => {
        transaction.oncomplete = resolve
        transaction.onabort = () => reject(transaction.error ?? new Error('aborted'))
      })
      return request.result
    }
    const used = (connection ??= connect(window))
    try {
      return await carryOut()
    } catch (error) {
      // Others, such as a full store, would only come again.
      if (!['InvalidStateError', 'UnknownError'].includes((error as Error).name)) throw error
      if (connection === used) connection = connectAnew()
      return carryOut()
    }
  }
}
