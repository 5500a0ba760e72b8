/*
 * Opens an EGL display and an OpenGL ES 3 context and makes it current without a surface, so
 * drawing has to go into framebuffer objects. The constructor tries the steps in order, and each
 * later one is skipped if an earlier one failed. The destructor undoes them in reverse.
 */
#include "engine/canvas/offscreen.hpp"

#include "engine/base/log.hpp"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

namespace qf {

// EGL_NO_CONTEXT marks failure: operator bool and the destructor go by it.
struct Offscreen::Context {
    EGLDisplay display = EGL_NO_DISPLAY;
    EGLContext context = EGL_NO_CONTEXT;
};

namespace {

// Works without any display if the driver supports that, and otherwise uses the system's default display.
EGLDisplay open_display() {
    EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr)) return display;
    display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
    return display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr) ? display : EGL_NO_DISPLAY;
}

EGLContext open_context(EGLDisplay display) {
    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                             EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint found = 0;
    // Selects the API for which eglCreateContext() makes a context on this thread.
    eglBindAPI(EGL_OPENGL_ES_API);
    // The call also succeeds when no configuration matches, so the count has to be checked too.
    if (!eglChooseConfig(display, wanted, &config, 1, &found) || found == 0) return EGL_NO_CONTEXT;
    return eglCreateContext(display, config, EGL_NO_CONTEXT, version);
}

}

Offscreen::Offscreen() : context_(std::make_unique<Context>()) {
    context_->display = open_display();
    if (context_->display != EGL_NO_DISPLAY) context_->context = open_context(context_->display);
    if (!*this || !eglMakeCurrent(context_->display, EGL_NO_SURFACE, EGL_NO_SURFACE, context_->context))
        log::error("OpenGL ES 3.0 is not available: is libgl1-mesa-dri installed?");
}

Offscreen::~Offscreen() {
    if (!*this) return;
    // Released first, because a context that is still current is only marked for deletion.
    eglMakeCurrent(context_->display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(context_->display, context_->context);
    eglTerminate(context_->display);
}

void Offscreen::finish() const { glFinish(); }

Offscreen::operator bool() const { return context_->context != EGL_NO_CONTEXT; }

}
