/*
 * Answers whether a ring has been tested, and gives a user's reports singly or as a filtered list
 * in pages of 20. The detail and the list both start from `reportsOf`, which narrows the
 * association's test orders to the user's own; the check of a ring asks for no user.
 */
import { DnaType } from '../../src/dna/products'
import type { ReportDetail, ReportTab } from '../../src/dna/reports/dna_report'
import type { Feature, SampleRequest } from '../feature'
import { found, matches, pageOf } from '../kit'
import { pagesOfReport, testedRings, testOrdersOf } from './laboratory'

const typeOfTab: Partial<Record<ReportTab, number>> = {
  gender: DnaType.sex,
  dna: DnaType.identity,
  parent: DnaType.parentChild,
  personal: DnaType.individual,
  flight: DnaType.flight,
}

/**
 * Users are compared as objects, so an order must hold the very `User` that the request gives.
 */
const reportsOf = ({ sample, user }: SampleRequest) =>
  testOrdersOf(sample).flatMap(({ payment, reports }) => (payment.user === user ? reports : []))

export default {
  routes: {
    'POST genetesting-report-dna-exists.html': ({ sample, form }) => ({
      result: testedRings(sample).includes(form.flag),
    }),

    'GET genetesting-report-detail-{number}.html': (request): ReportDetail => {
      // Another user's report number ends with 3916, just like an unknown one.
      const report = found(
        reportsOf(request).find(({ report_no }) => report_no === request.keys.number),
        3916,
      )
      return {
        title: report.title,
        list: pagesOfReport(report).map((page) => ({ ...page, create_time: report.time })),
      }
    },

    'GET genetesting-report-{tab}-{page}.html': (request) => {
      // A tab without an entry in `typeOfTab` gives undefined, which leaves the reports of every
      // type in.
      const type = typeOfTab[request.keys.tab as ReportTab]
      const reports = reportsOf(request)
        .filter((report) => !type || report.type === type)
        .filter(({ report_no, flag, compare_flag }) =>
          matches(request.form.keyword, report_no, flag, compare_flag),
        )
      return pageOf(reports, request.keys.page, 20)
    },
  },
} satisfies Feature
