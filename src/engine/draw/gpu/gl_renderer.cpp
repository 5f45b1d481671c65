/*
 * Draws a finished DrawList with two shader programs that share one vertex shader. The constructor
 * links them and records the corner layout in a vertex array; when Ready() then holds, Draw
 * uploads all quads at once and issues one indexed call per run. Between runs it switches
 * blending, sampler, texture, program and scissor as the run asks. Colours are premultiplied by
 * alpha from the shaders through to the blend function.
 */
#include "engine/draw/gpu/gl_renderer.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/core/log.h"

namespace {

// `place` is in pixels from the lower left, and `screenScale` is 2 / size. On a screen 1080 wide,
// x = 540 becomes 540 * 2 / 1080 - 1 = 0, the middle.
constexpr const char* VertexSource = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 local;
uniform vec2 screenScale;
out vec2 at;
out vec2 spot;
out mediump vec4 tint;
void main() {
  at = texel;
  spot = local;
  tint = color;
  gl_Position = vec4(place * screenScale - 1.0, 0.0, 1.0);
})";

constexpr const char* PlainFragmentSource = R"(#version 300 es
precision mediump float;
uniform sampler2D image;
in highp vec2 at;
in vec4 tint;
out vec4 result;
void main() { result = texture(image, at) * tint; })";

// The flash and edge colours are multiplied by color.a to stay premultiplied; otherwise they would
// show in transparent texels. `gone` runs from minus the edge width up to 1, so no edge shows at
// the very start. With amount 0.5 and width 0.1 it is 0.45: noise up to 0.45 is discarded, and
// noise from there to 0.55 glows.
constexpr const char* EffectsFragmentSource = R"(#version 300 es
precision highp float;
uniform mediump sampler2D image;
uniform vec4 flash;      // colour and strength
uniform vec3 dissolve;   // amount, width of the edge, noise scale
uniform vec3 edgeColor;
in vec2 at;
in vec2 spot;
in mediump vec4 tint;
out mediump vec4 result;

float Chance(vec2 cell) {
  vec3 p = fract(vec3(cell.xyx) * 0.1031);
  p += dot(p, p.yzx + 33.33);
  return fract((p.x + p.y) * p.z);
}
float Noise(vec2 p) {
  vec2 cell = floor(p), part = smoothstep(0.0, 1.0, fract(p));
  return mix(mix(Chance(cell), Chance(cell + vec2(1, 0)), part.x),
             mix(Chance(cell + vec2(0, 1)), Chance(cell + vec2(1, 1)), part.x), part.y);
}

void main() {
  vec4 color = texture(image, at) * tint;
  color.rgb = mix(color.rgb, flash.rgb * color.a, flash.a);
  if (dissolve.x > 0.0) {
    // A glowing edge precedes the dissolved area and disappears at amount 1.
    float gone = dissolve.x * (1.0 + dissolve.y) - dissolve.y;
    float left = 0.75 * Noise(spot * dissolve.z) + 0.25 * Noise(spot * dissolve.z * 2.7) - gone;
    if (left <= 0.0 || dissolve.x >= 1.0) discard;
    if (left < dissolve.y) color.rgb = edgeColor * color.a;
  }
  result = color;
})";

// Returns the shader even when it doesn't compile. Linking then fails as well, and Link reports
// that to the caller.
GLuint Compile(GLenum kind, const char* source) {
  GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (!fine) {
    char reason[512] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    Log::Error("Screen", "the shader doesn't compile: {}", reason);
  }
  return shader;
}

// Returns 0 on failure, which is what Ready() tests for.
GLuint Link(const char* fragmentSource) {
  GLuint program = glCreateProgram();
  for (GLuint shader :
       {Compile(GL_VERTEX_SHADER, VertexSource), Compile(GL_FRAGMENT_SHADER, fragmentSource)}) {
    glAttachShader(program, shader);
    glDeleteShader(shader);  // freed with the program
  }
  glLinkProgram(program);
  GLint fine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &fine);
  if (fine) return program;
  Log::Error("Screen", "the shader doesn't link");
  glDeleteProgram(program);
  return 0;
}

}  // namespace

// Without both programs the other handles stay 0, which the destructor may still pass to OpenGL,
// as deleting 0 does nothing.
GlRenderer::GlRenderer() : plain_(Link(PlainFragmentSource)), withEffects_(Link(EffectsFragmentSource)) {
  if (!Ready()) return;
  flash_ = glGetUniformLocation(withEffects_, "flash");
  dissolve_ = glGetUniformLocation(withEffects_, "dissolve");
  edgeColor_ = glGetUniformLocation(withEffects_, "edgeColor");

  // A bound sampler overrides the texture's own filters, so exact runs can read the same atlas
  // page unsmoothed.
  glGenSamplers(1, &unsmoothed_);
  glSamplerParameteri(unsmoothed_, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glSamplerParameteri(unsmoothed_, GL_TEXTURE_MAG_FILTER, GL_NEAREST);

  glGenVertexArrays(1, &array_);
  glGenBuffers(1, &corners_);
  glGenBuffers(1, &indices_);
  // The vertex array remembers the attributes and the index buffer, but not the GL_ARRAY_BUFFER
  // binding. Draw therefore binds `corners_` again before it uploads.
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, corners_);
  using Corner = DrawList::Corner;
  auto attribute = [](GLuint index, int count, GLenum type, bool normalized, size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, normalized, sizeof(Corner), reinterpret_cast<void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(Corner, place));
  attribute(1, 2, GL_FLOAT, false, offsetof(Corner, texel));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, color));
  // Reads two shorts starting at `x`, so `y` must directly follow it in Corner. 65535 arrives as
  // 1.0.
  attribute(3, 2, GL_UNSIGNED_SHORT, true, offsetof(Corner, x));
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
}

GlRenderer::~GlRenderer() {
  glDeleteBuffers(1, &corners_);
  glDeleteBuffers(1, &indices_);
  glDeleteVertexArrays(1, &array_);
  glDeleteSamplers(1, &unsmoothed_);
  glDeleteProgram(plain_);
  glDeleteProgram(withEffects_);
}

void GlRenderer::Draw(const DrawList& list, const Atlas& atlas, Vec2Int size, int left) {
  glViewport(left, 0, size.x, size.y);
  // The scissor test also limits glClear, so the last clip of the previous frame would leave old
  // pixels standing.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0x0f / 255.0f, 0x11 / 255.0f, 0x14 / 255.0f, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  if (list.runs.empty()) return;

  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glEnable(GL_SCISSOR_TEST);
  // The plain program comes last and so stays current. The run loop relies on this: it starts with
  // `effects` at -1 and doesn't call UseEffects for a first run without effects.
  for (GLuint program : {withEffects_, plain_}) {
    glUseProgram(program);
    glUniform2f(glGetUniformLocation(program, "screenScale"), 2.0f / float(size.x), 2.0f / float(size.y));
  }
  glActiveTexture(GL_TEXTURE0);
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, corners_);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.quads.size() * sizeof(DrawList::Quad)), list.quads.data(),
               GL_STREAM_DRAW);
  GrowIndices(int(list.quads.size()));

  int page = -1, effects = -1;
  for (const DrawList::Run& run : list.runs) {
    // A ground run replaces what is below it, so it needs no blending.
    run.ground ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
    glBindSampler(0, run.exact ? unsmoothed_ : 0);
    if (run.page != page) glBindTexture(GL_TEXTURE_2D, atlas.Texture(page = run.page));
    if (run.effects != effects) {
      effects = run.effects;
      UseEffects(effects < 0 ? nullptr : &list.effects[size_t(effects)]);
    }
    const PixelRect& clip = run.clip;
    // The viewport shifts the corners by `left`, but the scissor box is in surface pixels and
    // needs the shift added.
    glScissor(left + clip.left, clip.bottom, clip.right - clip.left, clip.top - clip.bottom);
    // The last argument is an offset in bytes: quad 10 starts at index 60, which is byte 240.
    glDrawElements(GL_TRIANGLES, run.quads * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(size_t(run.firstQuad) * 6 * sizeof(uint32_t)));
  }
}

// The indices depend only on the number of quads, so they are rebuilt only when a list outgrows
// them. 2000 quads make room for 2000 + 1000 + 1024 = 4024. `array_` must be bound, because the
// upload goes to its index buffer.
void GlRenderer::GrowIndices(int quads) {
  if (quads <= indexedQuads_) return;
  indexedQuads_ = quads + quads / 2 + 1024;
  std::vector<uint32_t> indices;
  indices.reserve(size_t(indexedQuads_) * 6);
  // Two triangles per quad: the second quad gets 4 5 6, 6 7 4.
  for (uint32_t corner = 0; corner < uint32_t(indexedQuads_) * 4; corner += 4)
    for (uint32_t step : {0u, 1u, 2u, 2u, 3u, 0u}) indices.push_back(corner + step);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
               GL_STATIC_DRAW);
}

// Null selects the plain program. Otherwise all effect uniforms are set, since a program keeps the
// values of its previous use.
void GlRenderer::UseEffects(const Effects* effects) {
  glUseProgram(effects ? withEffects_ : plain_);
  if (!effects) return;
  const Effects& use = *effects;
  const Color &flash = use.flashColor, &edge = use.dissolveEdgeColor;
  glUniform4f(flash_, flash.r, flash.g, flash.b, Clamp01(use.flashStrength) * flash.a);
  glUniform3f(dissolve_, Clamp01(use.dissolveAmount), use.dissolveEdgeWidth, use.dissolveNoiseScale);
  glUniform3f(edgeColor_, edge.r, edge.g, edge.b);
}
