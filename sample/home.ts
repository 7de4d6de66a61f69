/*
 * Exports a function that returns a new, empty route table on each call.
 */
import type { Routes } from './sample'

export const home = (): Routes => ({})
