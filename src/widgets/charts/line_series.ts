/*
 * Importing this registers line series with ECharts; it exports nothing.
 */
import { LineChart } from 'echarts/charts'
import { use } from 'echarts/core'

use(LineChart)
