import { writeFileSync } from 'node:fs'
import buildApp from '../tests/build_app'

/** The built app, and the empty document that its screens are measured against. */
export default function setUp() {
  buildApp()
  writeFileSync(`${process.env.DIST}/assets/empty.html`, '<!doctype html><body><p>Empty</p></body>')
}
