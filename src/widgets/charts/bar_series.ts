/*
 * Importing this registers bar series with ECharts; it exports nothing.
 */
import { BarChart } from 'echarts/charts'
import { use } from 'echarts/core'

use(BarChart)
