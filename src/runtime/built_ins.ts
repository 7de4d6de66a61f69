// What the oldest phones lack (`build/old_phones.ts`). Every document runs this before anything else.
import 'core-js/modules/es.array.to-reversed'
import 'core-js/modules/es.array.to-sorted'
import 'core-js/modules/es.array.to-spliced'
import 'core-js/modules/es.array.with'
import 'core-js/modules/es.map.group-by'
import 'core-js/modules/es.object.group-by'
import 'core-js/modules/es.promise.with-resolvers'
import 'core-js/modules/web.url-search-params.size'
import 'core-js/modules/web.url.can-parse'
import 'core-js/modules/web.url.parse'

AbortSignal.timeout ??= (ms) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The time is up', 'TimeoutError')), ms)
  return controller.signal
}

AbortSignal.any ??= (signals) => {
  const controller = new AbortController()
  for (const signal of signals) {
    const abort = () => controller.abort(signal.reason)
    if (signal.aborted) abort()
    else signal.addEventListener('abort', abort, { signal: controller.signal })
  }
  return controller.signal
}
