/*
 * Registers the grid and SVG renderer before init is used.
 */
import { GridComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

use([GridComponent, SVGRenderer])

export { init }
