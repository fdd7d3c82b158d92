/*
 * Draws a fixed picture with bare calls of OpenGL, in a context of its own beside the game's. The
 * constructor makes the context and then the program, the patch and the target, and leaves them
 * bound; Draw sets none of them again and relies on that. A Turn makes the own context current and
 * gives the former one back at its end. A window with a current context must exist before a
 * PlainPicture is made.
 */
#include "PlainPicture.h"

#define GL_GLEXT_PROTOTYPES
#include <SDL.h>
#include <SDL_opengl.h>

#include <cstdint>
#include <stdexcept>
#include <vector>

// Asks SDL for the function by its name and gives it the type of its declaration. The name within
// decltype isn't evaluated, so nothing has to be linked for it.
#define GL(call) decltype (&call)(SDL_GL_GetProcAddress(#call))

namespace {
    constexpr int Width = 1280, Height = 720;
    // That makes 360 calls a picture. With 8 by 8 squares of two triangles each, a call draws 128
    // triangles and a picture 46,080.
    constexpr int Across = 20, Upwards = 18;  // patches, a call for each
    constexpr int Side = 8;                   // of a patch, in squares

    constexpr const char* VertexSource = R"(#version 330 core
layout(location = 0) in vec3 vertex; layout(location = 1) in vec3 normal;
uniform vec4 place;  // middle, distance, size
out vec3 light; out vec2 at;
void main() {
    vec3 n = normalize(normal);
    light = mix(vec3(.3, .25, .2), vec3(.5, .6, .7), n.y * .5 + .5) + vec3(1., .9, .7) * max(dot(n, vec3(.48, .6, .64)), 0.);
    at = vertex.xy * 4.;
    gl_Position = vec4(vertex.xy * place.w + place.xy, place.z + vertex.z * .01, 1.);
})";
    constexpr const char* PixelSource = R"(#version 330 core
in vec3 light; in vec2 at; out vec4 result; uniform sampler2D tile;
void main() { result = vec4(sqrt(clamp(texture(tile, at).rgb * light, 0., 1.)), 1.); })";

    // Makes the own context current for a while.
    class Turn {
        // Both are read before the constructor's body runs, so they hold what was current before
        // the switch.
        SDL_Window* const _window = SDL_GL_GetCurrentWindow();
        const SDL_GLContext _former = SDL_GL_GetCurrentContext();

    public:
        explicit Turn(SDL_GLContext own) { SDL_GL_MakeCurrent(_window, own); }
        // The wait comes first, while the own context is still current, because glFinish concerns
        // the current one. So the work of this turn is over before the game's context returns.
        ~Turn() {
            PlainPicture::Complete();
            SDL_GL_MakeCurrent(_window, _former);
        }
    };
}

PlainPicture::PlainPicture() {
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext game = SDL_GL_GetCurrentContext();
    // SDL makes a new context current at once. The game's is put back before the check, so it is
    // current even when this throws.
    _context = SDL_GL_CreateContext(window);
    SDL_GL_MakeCurrent(window, game);
    if (!_context) throw std::runtime_error("there is no second context to compare with");
    const Turn turn(_context);
    MakeProgram();
    MakePatch();
    MakeTarget();
}

void PlainPicture::MakeProgram() {
    const unsigned program = GL(glCreateProgram)();
    for (const auto& [kind, source] : {std::pair{GL_VERTEX_SHADER, VertexSource}, {GL_FRAGMENT_SHADER, PixelSource}}) {
        const unsigned shader = GL(glCreateShader)(unsigned(kind));
        GL(glShaderSource)(shader, 1, &source, nullptr);
        GL(glCompileShader)(shader);
        GL(glAttachShader)(program, shader);
    }
    GL(glLinkProgram)(program);
    // The program stays in use in this context, and Draw needs to set nothing but the place.
    GL(glUseProgram)(program);
    _placeAt = unsigned(GL(glGetUniformLocation)(program, "place"));
}

// A hill of squares that each have corners of their own, as blocks have.
void PlainPicture::MakePatch() {
    std::vector<float> corners;
    std::vector<uint16_t> order;
    for (int square = 0; square < Side * Side; square++) {
        // Four corners for each of 64 squares are 256 corners, which fit into 16 bits. Square 9
        // has the corners 36 to 39.
        const auto first = uint16_t(square * 4);
        for (const int corner : {0, 1, 2, 0, 2, 3}) order.push_back(uint16_t(first + corner));
        for (const auto& [right, up] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
            // The patch reaches from -0.5 to 0.5 both ways. Square 9 is in column 1 and row 1, so
            // its first corner has x = y = 1 / 8 - 0.5 = -0.375. The normal isn't of length one;
            // the shader sees to that.
            const float x = float(square % Side + right) / Side - 0.5f, y = float(square / Side + up) / Side - 0.5f;
            corners.insert(corners.end(), {x, y, x * x + y * y, x, y, 0.5f});
        }
    }
    const auto fill = [](unsigned kind, const auto& list) {
        unsigned buffer = 0;
        GL(glGenBuffers)(1, &buffer);
        GL(glBindBuffer)(kind, buffer);
        GL(glBufferData)(kind, long(list.size() * sizeof list[0]), list.data(), GL_STATIC_DRAW);
    };
    unsigned array = 0;
    GL(glGenVertexArrays)(1, &array);
    // The array must be bound before the buffers are filled: it remembers the buffer of indices,
    // and the attributes below take the buffer of corners that is bound at that time.
    GL(glBindVertexArray)(array);
    fill(GL_ARRAY_BUFFER, corners);
    fill(GL_ELEMENT_ARRAY_BUFFER, order);
    for (const unsigned which : {0, 1}) {
        // A corner is six floats, or 24 bytes: its place begins at byte 0 and its normal at byte
        // 12.
        const void* const begin = reinterpret_cast<const void*>(which * 3 * sizeof(float));
        GL(glVertexAttribPointer)(which, 3, GL_FLOAT, GL_FALSE, 6 * sizeof(float), begin);
        GL(glEnableVertexAttribArray)(which);
    }
}

void PlainPicture::MakeTarget() {
    // The new texture stays bound when this returns, so the last one made is the one that the
    // shader reads.
    const auto make = [](unsigned inner, unsigned outer, unsigned type, int width, int height, const void* texels) {
        unsigned texture = 0;
        GL(glGenTextures)(1, &texture);
        GL(glBindTexture)(GL_TEXTURE_2D, texture);
        GL(glTexImage2D)(GL_TEXTURE_2D, 0, int(inner), width, height, 0, outer, type, texels);
        return texture;
    };
    unsigned target = 0;
    GL(glGenFramebuffers)(1, &target);
    // It stays bound too, so the drawing goes into the textures below and not into the window.
    GL(glBindFramebuffer)(GL_FRAMEBUFFER, target);
    const unsigned color = make(GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, Width, Height, nullptr);
    GL(glFramebufferTexture2D)(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
    const unsigned depth = make(GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, Width, Height, nullptr);
    GL(glFramebufferTexture2D)(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth, 0);
    GL(glViewport)(0, 0, Width, Height);
    GL(glEnable)(GL_DEPTH_TEST);

    std::vector<uint32_t> texels(64 * 64);
    for (size_t i = 0; i < texels.size(); i++) texels[i] = 0xff606060 + uint32_t(i * 2654435761 >> 27) * 0x010101;
    make(GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 64, 64, texels.data());  // stays bound
    // The filter below reads the smaller levels as well, so they must be made, and after the first
    // level has its texels.
    GL(glGenerateMipmap)(GL_TEXTURE_2D);
    GL(glTexParameteri)(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST_MIPMAP_LINEAR);
    GL(glTexParameteri)(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
}

void PlainPicture::Draw(int times) {
    const Turn turn(_context);
    // The functions are looked up in the first call alone, after the turn has made a context
    // current, and kept for later calls.
    static const auto clear = GL(glClear);
    static const auto place = GL(glUniform4f);
    static const auto draw = GL(glDrawElements);
    static const auto flush = GL(glFlush);
    for (; times > 0; times--) {
        clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        for (int i = 0; i < Across * Upwards; i++) {
            // The middle of the patch, from 0 to 1. Patch 21 is in column 1 and row 1, so x = 1.5
            // / 20 = 0.075, which becomes -0.85 on the screen.
            const float x = (float(i % Across) + 0.5f) / Across, y = (float(i / Across) + 0.5f) / Upwards;
            // The distance jumps from patch to patch, 0, 0.7, 0.4, 0.1 and so on, so they don't
            // come sorted by depth. With a size of 0.15 and a step of 0.1 across, neighbours
            // overlap and the depth test has something to decide.
            place(int(_placeAt), x * 2 - 1, y * 2 - 1, float(i * 7 % 10) / 10, 0.15f);
            // The null pointer is an offset of zero in the bound buffer of indices.
            draw(GL_TRIANGLES, Side * Side * 6, GL_UNSIGNED_SHORT, nullptr);
        }
        // Hands the picture over without waiting for it; the end of the turn waits once for all of
        // them.
        flush();
    }
}

// It waits for whichever context is current: the own one within a Turn, otherwise the caller's.
void PlainPicture::Complete() { GL(glFinish)(); }
