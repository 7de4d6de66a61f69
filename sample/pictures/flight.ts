/*
 * Draws one bird as a markup fragment without an svg root, for a caller to place and scale. The
 * seed's coat gives the colours, and the shapes are painted from back to front: far wing, tail,
 * body, neck, head, near wing. The ids fb, fn and fw are fixed, so one picture can hold just one
 * such bird.
 */
import { linear, shade } from './kit'
import { openWing } from './feathers'
import { plumageOf } from './pigeon'

/**
 * The tail begins at x = 90 and is painted earlier, so this outline, which reaches x = 196, hides
 * the joint.
 */
const BODY =
  'M-228 8C-222 -20 -204 -36 -180 -36C-160 -36 -146 -28 -130 -30C-70 -58 40 -56 110 -26C140 -14 176 -4 196 12C176 40 140 50 110 56C50 76 -60 82 -130 54C-160 42 -176 30 -196 28C-214 28 -226 22 -228 8Z'

/** A pigeon in flight facing left, its wings raised; about 540 wide, 560 high, the body around (0, 0). */
export function flyingPigeon(seed: number): string {
  // The body colour goes through shade, which reads fixed positions and so needs the #rrggbb form.
  const coat = plumageOf(seed)
  return (
    `<defs>${linear('fb', [shade(coat.body, 0.25), coat.body, shade(coat.body, -0.2)])}${linear('fn', [`${coat.neck[0]}/0`, coat.neck[0], coat.neck[1], `${coat.neck[1]}/0`], '0 0 1 .3')}` +
    `<g id="fw" transform="scale(.62)translate(-110 -250)">${openWing(coat)}</g></defs>` +
    '<use href="#fw" transform="translate(-78 -18)rotate(-112)"/>' +
    `<path d="M90 -20L286 -30Q304 -12 310 12Q314 36 304 60L100 50Z" fill="${coat.tail}"/>` +
    `<path d="M262 -29L286 -30Q304 -12 310 12Q314 36 304 60L276 58Q290 14 262 -29Z" fill="${coat.mark}" opacity=".75"/>` +
    '<path d="M150 0L296 -14M150 12L308 10M150 24L308 36" stroke="#000" stroke-width="2.5" opacity=".22"/>' +
    `<path d="${BODY}" fill="url(#fb)"/>` +
    '<path d="M-168 -36C-120 -30 -90 -46 -60 -50C-80 0 -80 40 -100 62C-140 54 -160 34 -190 28C-176 10 -172 -16 -168 -36Z" fill="url(#fn)" opacity=".85"/>' +
    '<path d="M-226 -4C-244 0 -256 8 -258 20C-246 20 -234 20 -222 20Z" fill="#33363e"/><path d="M-214 -18C-226 -16 -234 -8 -232 0C-224 4 -218 2 -212 -2Z" fill="#ece8e4"/>' +
    '<circle cx="-192" cy="-6" r="10" fill="#dcd8d4"/><circle cx="-192" cy="-6" r="7" fill="#e07a22"/><circle cx="-192" cy="-6" r="3.6" fill="#111"/>' +
    '<use href="#fw" transform="translate(-70 4)rotate(-66)"/>'
  )
}
