#include "display/gl/Gpu.h"
#include "display/DrawList.h"
#include "display/Texture.h"
#include <epoxy/gl.h>
#include <malloc.h>

namespace display {

namespace {

Gpu* theOne = nullptr;

constexpr char fadedVertexShader[] = R"(#version 300 es
uniform mat3 plane;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
out vec3 at; // and how much of it shows
void main()
{
    vec3 shown = plane * vec3(place, 1.0);
    gl_Position = vec4(shown.xy, 0.0, shown.z);
    at = vec3(texturePlace, color.a);
}
)";

constexpr char vertexShader[] = R"(#version 300 es
uniform mat3 plane;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
out vec2 at;
out vec4 tint;
void main()
{
    vec3 shown = plane * vec3(place, 1.0);
    gl_Position = vec4(shown.xy, 0.0, shown.z);
    at = texturePlace;
    tint = color;
}
)";

// Nearly all pixels are drawn by the next two shaders. On a software driver each further operation would take half as long again,
// and each further input a tenth.
constexpr char fadedShader[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec3 at;
out vec4 color;
void main()
{
    color = texture(picture, at.xy) * at.z;
}
)";

constexpr char tintedShader[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 at;
in vec4 tint;
out vec4 color;
void main()
{
    color = texture(picture, at) * tint;
}
)";

constexpr char recoloredShader[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform mat4 colors;
uniform vec4 offset;
in vec2 at;
in vec4 tint;
out vec4 color;
void main()
{
    vec4 from = texture(picture, at) * tint;
    vec4 to = clamp(colors * vec4(from.rgb / max(from.a, 0.0001), from.a) + offset, 0.0, 1.0);
    color = vec4(to.rgb * to.a, to.a);
}
)";

constexpr char maskShader[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 at;
out vec4 color;
void main()
{
    if (texture(picture, at).a < 0.5)
        discard;
    color = vec4(1.0);
}
)";

constexpr GLenum factors[]{GL_ZERO, GL_ONE, GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA,
    GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR, GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA};

uint32_t compile(GLenum kind, const char* source)
{
    uint32_t shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int works = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &works);
    if (!works) {
        char reason[1000]{};
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        throw std::logic_error("The GPU refuses a shader: " + std::string(reason));
    }
    return shader;
}

void forgetErrors()
{
    for (int i = 0; i < 100 && glGetError() != GL_NO_ERROR; ++i) { }
}

}

Gpu* Gpu::current()
{
    return theOne;
}

Gpu::Gpu(bool isSoftware)
{
    if (theOne)
        throw std::logic_error("There is one display at a time.");
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_largestTexture);
    _largestTexture = std::min(_largestTexture, longestSide);
    GLint largest[2]{};
    glGetIntegerv(GL_MAX_VIEWPORT_DIMS, largest);
    _largestView = std::min(largest[0], largest[1]);
    _samples = isSoftware ? 0 : 4;
    if (isSoftware) { // the driver allocates and frees several megabytes for every frame: keep them in the process
        mallopt(M_MMAP_THRESHOLD, 64 << 20);
        mallopt(M_TRIM_THRESHOLD, 256 << 20);
    }

    glGenBuffers(1, &_indices);
    glGenBuffers(1, &_quadIndices);
    for (Corners& corners : _corners) {
        glGenVertexArrays(1, &corners.arrays);
        glGenBuffers(1, &corners.buffer);
        glBindVertexArray(corners.arrays);
        glBindBuffer(GL_ARRAY_BUFFER, corners.buffer);
        for (int i = 0; i < 3; ++i)
            glEnableVertexAttribArray(i);
        auto at = [](size_t offset) { return reinterpret_cast<void*>(offset); };
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), at(offsetof(Vertex, color)));
    }

    glGenSamplers(3, _samplers.data());
    for (int i = 0; i < 3; ++i) {
        GLint far = std::array{GL_NEAREST, GL_LINEAR, GL_LINEAR_MIPMAP_LINEAR}[i];
        glSamplerParameteri(_samplers[i], GL_TEXTURE_MIN_FILTER, far);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_MAG_FILTER, i ? GL_LINEAR : GL_NEAREST);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    _faded = makeProgram(fadedVertexShader, fadedShader);
    _tinted = makeProgram(vertexShader, tintedShader);
    _recolored = makeProgram(vertexShader, recoloredShader);
    _mask = makeProgram(vertexShader, maskShader);
    glGenFramebuffers(1, &_clearing);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glDisable(GL_DITHER);
    theOne = this;

    Bitmap white(1, 1);
    white.fill(0xFFFFFF);
    _white = makeTexture({1, 1}, false, &white);
}

Gpu::~Gpu()
{
    theOne = nullptr;
    deleteTexture(_white);
    deleteTarget(_smooth);
    deleteTarget(_smoothed);
    deleteTarget(_picture);
    for (const Program& program : {_faded, _tinted, _recolored, _mask})
        glDeleteProgram(program.name);
    glDeleteSamplers(3, _samplers.data());
    glDeleteFramebuffers(1, &_clearing);
    for (const Corners& corners : _corners) {
        glDeleteVertexArrays(1, &corners.arrays);
        glDeleteBuffers(1, &corners.buffer);
    }
    glDeleteBuffers(1, &_indices);
    glDeleteBuffers(1, &_quadIndices);
}

Gpu::Program Gpu::makeProgram(const char* vertex, const char* fragment)
{
    Program program{.name = glCreateProgram()};
    for (uint32_t shader : {compile(GL_VERTEX_SHADER, vertex), compile(GL_FRAGMENT_SHADER, fragment)}) {
        glAttachShader(program.name, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program.name);
    program.plane = glGetUniformLocation(program.name, "plane");
    program.colors = glGetUniformLocation(program.name, "colors");
    program.offset = glGetUniformLocation(program.name, "offset");
    return program;
}

uint32_t Gpu::makeTexture(PixelSize size, bool mipmaps, const Bitmap* pixels)
{
    if (size.width > _largestTexture || size.height > _largestTexture)
        throw GpuError(GpuError::OutOfMemory,
            "A texture of " + std::to_string(size.width) + " x " + std::to_string(size.height) + " is too large for this GPU.");
    uint32_t texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    forgetErrors();
    int levels = mipmaps ? int(std::log2(std::max(size.width, size.height))) + 1 : 1;
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, size.width, size.height);
    if (GLenum error = glGetError(); error != GL_NO_ERROR) {
        glDeleteTextures(1, &texture);
        throw GpuError(GpuError::OutOfMemory, "The GPU has no room for another texture (" + std::to_string(error) + ").");
    }
    if (pixels) {
        write(texture, 0, 0, *pixels, mipmaps);
        return texture;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _clearing);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, 0, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    if (mipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
    return texture;
}

void Gpu::write(uint32_t texture, int x, int y, const Bitmap& bitmap, bool mipmaps)
{
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, bitmap.width(), bitmap.height(), GL_RGBA, GL_UNSIGNED_BYTE, bitmap.bytes());
    if (mipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
}

void Gpu::deleteTexture(uint32_t texture)
{
    glDeleteTextures(1, &texture);
}

void Gpu::makeTarget(Target& target, PixelSize size, int samples)
{
    if (target.size.width >= size.width && target.size.height >= size.height)
        return;
    // Make it large enough for all pictures so far, whatever their shape, unless that takes too much memory.
    PixelSize both{std::max(size.width, target.size.width), std::max(size.height, target.size.height)};
    if (int64_t(both.width) * both.height < 4'000'000)
        size = both;
    deleteTarget(target);
    glGenFramebuffers(1, &target.frame);
    glGenRenderbuffers(1, &target.colors);
    glGenRenderbuffers(1, &target.masks);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    forgetErrors();
    for (auto [buffer, format, place] :
        {std::tuple{target.colors, GL_RGBA8, GL_COLOR_ATTACHMENT0}, {target.masks, GL_STENCIL_INDEX8, GL_STENCIL_ATTACHMENT}}) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.width, size.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    }
    if (glGetError() != GL_NO_ERROR || glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        deleteTarget(target);
        throw GpuError(GpuError::BufferFailed, "The GPU has no room for a picture of its own.");
    }
    target.size = size;
}

void Gpu::deleteTarget(Target& target)
{
    glDeleteFramebuffers(1, &target.frame);
    glDeleteRenderbuffers(1, &target.colors);
    glDeleteRenderbuffers(1, &target.masks);
    target = {};
}

void Gpu::show(const DrawList& list, const View& view)
{
    if (_samples) {
        try {
            makeTarget(_smooth, view.window, _samples);
            makeTarget(_smoothed, view.window, 0);
        } catch (const GpuError&) { // some virtual machines have only one sample per pixel
            deleteTarget(_smooth);
            _samples = 0;
        }
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth.frame);
    glColorMask(true, true, true, true);
    glStencilMask(0xFF);
    glDisable(GL_SCISSOR_TEST);
    PixelBox area = PixelBox::of(view.area);
    bool isWhole = area == PixelBox{0, 0, view.window.width, view.window.height};
    auto clear = [](Color color, GLbitfield what) {
        glClearColor(color.red() / 255.f, color.green() / 255.f, color.blue() / 255.f, 1);
        glClear(what);
    };
    clear(isWhole ? view.color : Color(0), list.hasMasks() ? GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : GL_COLOR_BUFFER_BIT);
    if (!isWhole) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(area.left, view.window.height - area.bottom, area.right - area.left, area.bottom - area.top);
        clear(view.color, GL_COLOR_BUFFER_BIT);
    }
    run(list, view.window, true);
    if (!_samples)
        return;
    glDisable(GL_SCISSOR_TEST);
    // Samples can only be merged into a picture of the same format, which the window may not have.
    int width = view.window.width, height = view.window.height;
    for (auto [from, to] : {std::pair{_smooth.frame, _smoothed.frame}, {_smoothed.frame, 0u}}) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
}

Bitmap Gpu::picture(const DrawList& list, PixelSize size, std::optional<Color> background)
{
    Bitmap result(size.width, size.height);
    if (result.isEmpty())
        return result;
    makeTarget(_picture, size, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, _picture.frame);
    glColorMask(true, true, true, true);
    glStencilMask(0xFF);
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, size.width, size.height);
    Color color = background.value_or(0);
    glClearColor(color.red() / 255.f, color.green() / 255.f, color.blue() / 255.f, background ? 1 : 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    run(list, size, false);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, size.width, size.height, GL_RGBA, GL_UNSIGNED_BYTE, result.row(0).data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return result;
}

// Uploads the corners and indices of all calls at once.
void Gpu::load(const DrawList& list)
{
    Corners& corners = _corners[++_turn % _corners.size()];
    glBindVertexArray(corners.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, corners.buffer);
    forgetErrors();
    size_t size = list.vertices().size_bytes();
    if (size > corners.size) {
        corners.size = std::max(size, corners.size * 2);
        glBufferData(GL_ARRAY_BUFFER, corners.size, nullptr, GL_DYNAMIC_DRAW);
    }
    glBufferSubData(GL_ARRAY_BUFFER, 0, size, list.vertices().data());
    if (!list.indices().empty()) {
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.indices().size() * 4, list.indices().data(), GL_STREAM_DRAW);
    }
    if (size_t quads = list.vertices().size() / 4; quads > _quads) {
        _quads = std::max(quads, _quads * 2);
        std::vector<uint32_t> indices;
        indices.reserve(_quads * 6);
        for (uint32_t i = 0; i < _quads * 4; i += 4)
            indices.insert(indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _quadIndices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 4, indices.data(), GL_STATIC_DRAW);
    }
    if (glGetError() == GL_OUT_OF_MEMORY)
        throw GpuError(GpuError::BufferFailed, "The GPU has no room for what is to be drawn.");
}

void Gpu::use(Program& program, const DrawList& list, int plane, int matrix, const std::array<float, 9>& toScreen)
{
    glUseProgram(program.name);
    if (program.usedPlane != plane) {
        program.usedPlane = plane;
        std::array<float, 9> whole = toScreen;
        if (plane >= 0) {
            const Transform& t = list.planes()[plane];
            Transform screen{toScreen[0], 0, 0, toScreen[4], toScreen[6], toScreen[7]};
            Transform both = t * screen;
            whole = {float(both.a), float(both.b), float(both.px), float(both.c), float(both.d), float(both.py), float(both.tx),
                float(both.ty), float(both.pw)};
        }
        glUniformMatrix3fv(program.plane, 1, false, whole.data());
    }
    if (program.colors >= 0 && program.usedMatrix != matrix) {
        program.usedMatrix = matrix;
        const auto& numbers = list.matrices()[matrix].numbers;
        float colors[16], offset[4];
        for (int row = 0; row < 4; ++row) {
            offset[row] = float(numbers[row * 5 + 4]);
            for (int column = 0; column < 4; ++column)
                colors[column * 4 + row] = float(numbers[row * 5 + column]);
        }
        glUniformMatrix4fv(program.colors, 1, false, colors);
        glUniform4fv(program.offset, 1, offset);
    }
}

void Gpu::run(const DrawList& list, PixelSize size, bool isUpsideDown)
{
    if (list.calls().empty())
        return;
    load(list);
    // The viewport is larger than the picture on all sides, and only the scissor cuts at the picture's edge: software drivers are
    // slow if a corner lies outside the viewport.
    int x = std::min(size.width, (_largestView - size.width) / 2), y = std::min(size.height, (_largestView - size.height) / 2);
    float width = size.width + 2.f * x, height = size.height + 2.f * y;
    glViewport(-x, -y, GLsizei(width), GLsizei(height));
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glActiveTexture(GL_TEXTURE0);
    float up = isUpsideDown ? -1 : 1;
    const std::array<float, 9> toScreen{2 / width, 0, 0, 0, up * 2 / height, 0, 2 * x / width - 1, up * (2 * y / height - 1), 1};
    for (Program* program : {&_faded, &_tinted, &_recolored, &_mask})
        program->usedPlane = program->usedMatrix = -2;

    DrawList::Pen last;
    std::pair<BlendFactor, BlendFactor> lastBlend;
    bool isFirst = true;
    for (const DrawList::Call& call : list.calls()) {
        const DrawList::Pen& pen = call.pen;
        uint32_t texture = pen.texture ? pen.texture->name() : _white;
        if (!texture)
            continue;
        bool isDrawn = pen.use == DrawList::Use::Draw;
        Program& program = !isDrawn ? _mask : pen.matrix >= 0 ? _recolored : call.tone.isTinted ? _tinted : _faded;
        use(program, list, pen.plane, pen.matrix, toScreen);
        if (isFirst || pen.clip != last.clip) {
            const PixelBox& clip = pen.clip;
            glScissor(
                clip.left, isUpsideDown ? size.height - clip.bottom : clip.top, clip.right - clip.left, clip.bottom - clip.top);
        }
        // Shapes that hide everything below them need no blending.
        bool hides = pen.source == BlendFactor::One && pen.destination == BlendFactor::OneMinusSourceAlpha && !call.tone.isFaded
            && pen.matrix < 0 && (!pen.texture || pen.texture->isOpaque());
        auto blend = std::pair(pen.source, hides ? BlendFactor::Zero : pen.destination);
        if (isFirst || blend != lastBlend) {
            (blend == std::pair(BlendFactor::One, BlendFactor::Zero) ? glDisable : glEnable)(GL_BLEND);
            glBlendFunc(factors[size_t(blend.first)], factors[size_t(blend.second)]);
        }
        lastBlend = blend;
        if (isFirst || pen.use != last.use || pen.masks != last.masks) {
            glColorMask(isDrawn, isDrawn, isDrawn, isDrawn);
            if (isDrawn && !pen.masks) {
                glDisable(GL_STENCIL_TEST);
            } else {
                glEnable(GL_STENCIL_TEST);
                glStencilFunc(GL_EQUAL, pen.masks, 0xFF);
                glStencilOp(GL_KEEP, GL_KEEP, isDrawn ? GL_KEEP : pen.use == DrawList::Use::Mark ? GL_INCR : GL_DECR);
            }
        }
        Smoothing smoothing = pen.smoothing;
        if (smoothing == Smoothing::Trilinear && !(pen.texture && pen.texture->hasMipmaps()))
            smoothing = Smoothing::Bilinear;
        glBindTexture(GL_TEXTURE_2D, texture);
        glBindSampler(0, _samplers[size_t(smoothing)]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, pen.isQuads ? _quadIndices : _indices);
        size_t first = pen.isQuads ? call.begin / 4 * 6 : call.begin,
               count = pen.isQuads ? (call.end - call.begin) / 4 * 6 : call.end - call.begin;
        glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT, reinterpret_cast<void*>(first * 4));
        last = pen;
        isFirst = false;
    }
    glDisable(GL_STENCIL_TEST);
    glColorMask(true, true, true, true);
}

}
