/**
 * Sharpens a photo with WebGL 2. `decode` makes a bitmap, `take` uploads it and sizes the canvas,
 * and `draw` may then run again and again with other values; before `take` it does nothing. Each
 * draw blurs a small copy across, then down, and adds the photo's difference from it. The programs
 * and the framebuffer are shared by all draws, while the blurred textures last for one. No vertex
 * buffer is needed: vertices 0, 1 and 2 land on (-1, -1), (3, -1) and (-1, 3), one triangle that
 * covers the whole view.
 */
const VERTICES = `#version 300 es
out vec2 at;
void main() {
  at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
  gl_Position = vec4(at * 2.0 - 1.0, 0, 1);
}`

/** A blur holds no detail: it is made so small that its radius is this many pixels. */
const TAPS = 16

/**
 * Takes 33 samples along `reach`, weighted 1 in the middle, 0.5 at tap 8 and 0 at the ends. The
 * fourth component adds up the weights, so the division turns the sum into an average.
 */
const BLUR = `#version 300 es
precision highp float;
uniform highp sampler2D source;
uniform vec2 reach;
in vec2 at;
out vec4 colour;
void main() {
  vec4 sum = vec4(0);
  for (int tap = -${TAPS}; tap <= ${TAPS}; tap++) {
    float part = float(tap) / ${TAPS}.0;
    sum += vec4(texture(source, at + reach * part).rgb, 1) * (1.0 - abs(part));
  }
  colour = sum / sum.a;
}`

/**
 * The photo's top row is uploaded first, while GL counts from the bottom, hence the flip. The blur
 * passes don't flip, so one point fits both textures. With strength 2, a photo value of 0.6 over a
 * blur of 0.5 becomes 0.8.
 */
const SHARPEN = `#version 300 es
precision highp float;
uniform highp sampler2D source, blurred;
uniform float strength;
in vec2 at;
out vec4 colour;
void main() {
  vec2 upright = vec2(at.x, 1.0 - at.y);
  vec3 photo = texture(source, upright).rgb;
  colour = vec4(photo + strength * (photo - texture(blurred, upright).rgb), 1);
}`

/** More than any phone shows of it. */
const LONGEST_SHOWN = 1600

/** Draws a photo plus so many times its difference from a blurred copy. */
export class UnsharpMask {
  private gl: WebGL2RenderingContext
  private blur: WebGLProgram
  private sharpen: WebGLProgram
  private frame: WebGLFramebuffer
  /** The strength would make bands of a blur's eight bits. */
  private blurFormat: number
  private photo?: { texture: WebGLTexture; width: number; height: number }

  constructor(private canvas: HTMLCanvasElement) {
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false })
    if (!gl) throw new Error('您的手机不支持图片扫描验证，请返回改用其他方式')
    this.gl = gl
    this.blur = this.program(BLUR)
    this.sharpen = this.program(SHARPEN)
    this.frame = gl.createFramebuffer()
    const hasFloats =
      gl.getExtension('EXT_color_buffer_float') ?? gl.getExtension('EXT_color_buffer_half_float')
    this.blurFormat = hasFloats ? gl.RGBA16F : gl.RGBA8
  }

  /** Decodes a photo beside the page, as large as the GPU takes it. */
  async decode(address: string): Promise<ImageBitmap> {
    const whole = await createImageBitmap(await (await fetch(address)).blob())
    // With a limit of 4096, a photo of 8192 × 6144 gets the scale 0.5 and becomes 4096 × 3072.
    const scale = this.gl.getParameter(this.gl.MAX_TEXTURE_SIZE) / Math.max(whole.width, whole.height)
    if (scale >= 1) return whole
    const [resizeWidth, resizeHeight] = [whole.width, whole.height].map(
      (side) => Math.floor(side * scale) || 1,
    )
    return createImageBitmap(whole, { resizeWidth, resizeHeight, resizeQuality: 'high' }).finally(() =>
      whole.close(),
    )
  }

  take(picture: ImageBitmap) {
    const { gl, canvas } = this
    const { width, height } = picture
    if (this.photo) gl.deleteTexture(this.photo.texture)
    // `texture` leaves the new texture bound, so the upload and the mipmaps below go to it.
    this.photo = { texture: this.texture(gl.LINEAR_MIPMAP_LINEAR), width, height }
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
    // The filter chosen above reads mipmaps; without them the texture would be incomplete and
    // sample as black.
    gl.generateMipmap(gl.TEXTURE_2D)
    const scale = Math.min(1, LONGEST_SHOWN / Math.max(width, height))
    canvas.width = Math.ceil(width * scale)
    canvas.height = Math.ceil(height * scale)
  }

  /** The radius is in pixels of the photo. */
  draw(radius: number, strength: number) {
    const { gl, photo, canvas } = this
    if (!photo) return
    // For a radius of 64 in a photo 3200 wide on a canvas of 1600, the smaller of 0.25 and 0.5
    // wins: the copy is 800 wide, and the radius spans 16 of its pixels.
    const scale = Math.min(TAPS / radius, canvas.width / photo.width)
    const size = [Math.ceil(photo.width * scale), Math.ceil(photo.height * scale)] as const
    // Blurring across and then down takes 33 samples twice, not 33 × 33. The reach is a share of
    // the photo's side, so it holds at any size of the copy.
    const across = this.blurred(photo.texture, size, [radius / photo.width, 0])
    const blurred = this.blurred(across, size, [0, radius / photo.height])

    // Back to the canvas; the framebuffer still has the blurred texture attached, which this pass
    // reads.
    gl.bindFramebuffer(gl.FRAMEBUFFER, null)
    gl.viewport(0, 0, canvas.width, canvas.height)
    gl.useProgram(this.sharpen)
    gl.uniform1f(gl.getUniformLocation(this.sharpen, 'strength'), strength)
    gl.uniform1i(gl.getUniformLocation(this.sharpen, 'blurred'), 1)
    gl.activeTexture(gl.TEXTURE1)
    gl.bindTexture(gl.TEXTURE_2D, blurred)
    // Unit 0 has to be the active one again, as `take` and `blurred` bind to whichever is active.
    // The `source` samplers are never set and so read unit 0.
    gl.activeTexture(gl.TEXTURE0)
    gl.bindTexture(gl.TEXTURE_2D, photo.texture)
    gl.drawArrays(gl.TRIANGLES, 0, 3)
    gl.deleteTexture(across)
    gl.deleteTexture(blurred)
  }

  /**
   * Runs one pass into a new texture, which the caller has to delete.
   */
  private blurred(source: WebGLTexture, [width, height]: readonly [number, number], reach: [number, number]) {
    const { gl } = this
    const target = this.texture(gl.LINEAR)
    gl.texStorage2D(gl.TEXTURE_2D, 1, this.blurFormat, width, height)
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.frame)
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, target, 0)
    gl.viewport(0, 0, width, height)
    gl.useProgram(this.blur)
    gl.uniform2fv(gl.getUniformLocation(this.blur, 'reach'), reach)
    // Takes the target's place on the unit, so that the pass doesn't read what it draws.
    gl.bindTexture(gl.TEXTURE_2D, source)
    gl.drawArrays(gl.TRIANGLES, 0, 3)
    return target
  }

  private texture(shrinking: number) {
    const { gl } = this
    const texture = gl.createTexture()
    gl.bindTexture(gl.TEXTURE_2D, texture)
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, shrinking)
    // Samples beyond the border repeat the edge, where wrapping would bleed in the opposite side.
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE)
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE)
    return texture
  }

  private program(fragments: string) {
    const { gl } = this
    const program = gl.createProgram()
    for (const [kind, source] of [
      [gl.VERTEX_SHADER, VERTICES],
      [gl.FRAGMENT_SHADER, fragments],
    ] as const) {
      const shader = gl.createShader(kind)!
      gl.shaderSource(shader, source)
      gl.compileShader(shader)
      gl.attachShader(program, shader)
    }
    gl.linkProgram(program)
    // A shader that failed to compile also fails the link, so this one check covers both steps.
    if (!gl.getProgramParameter(program, gl.LINK_STATUS))
      throw new Error(`无法锐化图片：${gl.getProgramInfoLog(program)}`)
    return program
  }
}
