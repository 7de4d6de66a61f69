import { HttpAjaxRequest, type HttpMethod } from '@/core/request'
import { HTTP_BASE_URL } from '@/core/settings'
import { onMounted, ref, shallowRef } from 'vue'

/** The one answer that a screen shows; `<NetworkFailure v-if="failed" @retry="load" />` stands in its place. */
export function useAnswer<Answer>(method: HttpMethod, path: string) {
  const answer = shallowRef<Answer>()
  const failed = ref(false)

  function load() {
    failed.value = false
    HttpAjaxRequest<Answer>(
      method,
      HTTP_BASE_URL + path,
      null,
      (data) => (answer.value = data),
      () => (failed.value = true),
    )
  }
  onMounted(load)

  return { answer, failed, load }
}
