/*
 * Visits the portal pages and checks where two of their buttons lead.
 */
import { tour } from '../../tour'

tour([
  { page: 'vexa_gpword_main' },
  { page: 'vexa_gpword_main', taps: ['成绩公布'], shows: 'vexa_gpwordson_main' },
  { page: 'vexa_gpword_main', taps: ['赞助单位'], shows: 'vexa_gpwordsponsor_main' },
  { page: 'tabbar_home_recommend' },
])
