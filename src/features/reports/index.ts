import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {}

/** For other areas: a page or a part of it that asks, by a form above it, and shows the answer; what it shows as data. */
export const loadReportPage = () => import('./report-page.ts')

/** For other areas: rows with figures in columns, and the figures that are to be seen first. */
export const loadFigures = () => import('./figure-list.ts')
