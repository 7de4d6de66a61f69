/*
 * Runs throughCache on real stored records, first merging with a kept one, then dropping the
 * oldest.
 */
import { plusStorageGetItem } from '@/core/storage'
import { expect, test } from 'vitest'
import { throughCache } from './news_cache'

test('a corrected article wins over the kept one, and only the latest are kept', () => {
  throughCache({ id: 1, unique_key: 'a', title: '旧', content: '初稿' })
  expect(throughCache({ id: 1, unique_key: 'a', title: '新', content: '定稿' }).content).toBe('定稿')
  // This record brings neither title nor text, so both come from the previous call.
  expect(throughCache({ id: 1, unique_key: 'a' })).toMatchObject({ title: '新', content: '定稿' })

  // Ids 2 to 21 add 20 records to id 1; keepRecent holds 20, so only the oldest goes.
  for (let id = 2; id <= 21; id++) throughCache({ id, unique_key: `${id}`, content: '文' })
  expect(plusStorageGetItem('LF_NewsID_1')).toBeNull()
  expect(plusStorageGetItem('LF_NewsID_2')).not.toBeNull()
})
