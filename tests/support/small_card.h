/*
 * Puts its own functions in place of four OpenGL calls, by way of epoxy's global pointers, and
 * passes on to the real ones what it lets through. Uploads are added up by texture name against
 * `memory`, and one that doesn't fit is held back and shows up as an error at the next glGetError.
 * The state is static because OpenGL's functions carry no object, so only one may live at a time,
 * with a current context.
 */
#pragma once

#include <epoxy/gl.h>

#include <cstdint>
#include <limits>
#include <map>
#include <utility>

namespace Orvane {

/// Counts what a card holds and what it is asked to draw, and gives it no more than it is said to have.
class SmallCard {
public:
    SmallCard() {
        take = std::exchange(epoxy_glTexImage2D, &Take);
        free = std::exchange(epoxy_glDeleteTextures, &Free);
        error = std::exchange(epoxy_glGetError, &Error);
        // Epoxy's pointer first leads to a finder that overwrites it with the real function. If
        // that happened after the exchange, it would throw out Draw and nothing more would be
        // counted. Zero indices draw nothing.
        glDrawElements(GL_TRIANGLES, 0, GL_UNSIGNED_SHORT, nullptr);  // functions are found when they are first called
        draw = std::exchange(epoxy_glDrawElements, &Draw);
    }
    ~SmallCard() {
        memory = std::numeric_limits<int64_t>::max();
        epoxy_glTexImage2D = take;
        epoxy_glDeleteTextures = free;
        epoxy_glGetError = error;
        epoxy_glDrawElements = draw;
    }
    static int64_t Used() {
        int64_t sum = 0;
        for (auto [name, pixels] : held) sum += pixels;
        return sum;
    }
    static inline int64_t memory = std::numeric_limits<int64_t>::max();  ///< in pixels
    static inline int calls = 0;                                         ///< that have drawn something

private:
    static void Take(GLenum target, GLint level, GLint inside, GLsizei width, GLsizei height, GLint border, GLenum format, GLenum type,
                     const void* pixels) {
        // With 100 pixels of memory and 60 used, 8 x 8 makes 124 and is refused. The sum is in 64
        // bits, since 65536 x 65536 is too much for an int.
        full = Used() + int64_t(width) * height > memory;
        if (full) return;
        GLint name = 0;
        glGetIntegerv(GL_TEXTURE_BINDING_2D, &name);
        held[static_cast<GLuint>(name)] = int64_t(width) * height;
        take(target, level, inside, width, height, border, format, type, pixels);
    }
    static void Free(GLsizei count, const GLuint* names) {
        for (GLsizei i = 0; i < count; ++i) held.erase(names[i]);
        free(count, names);
    }
    static void Draw(GLenum mode, GLsizei count, GLenum type, const void* indices) {
        ++calls;
        draw(mode, count, type, indices);
    }
    // Tells of a refused upload once, then asks the real function again.
    static GLenum Error() { return std::exchange(full, false) ? GL_OUT_OF_MEMORY : error(); }

    static inline bool full = false;
    static inline std::map<GLuint, int64_t> held;
    static inline PFNGLTEXIMAGE2DPROC take = nullptr;
    static inline PFNGLDELETETEXTURESPROC free = nullptr;
    static inline PFNGLGETERRORPROC error = nullptr;
    static inline PFNGLDRAWELEMENTSPROC draw = nullptr;
};

}  // namespace Orvane
