#include "device/Window.h"
#include "device/LifeCycle.h"
#include "support/TestDevice.h"
#include <SDL2/SDL.h>
#include <epoxy/gl.h>

using namespace device;

namespace {

class WindowTest : public TestDevice {
protected:
    WindowTest()
        : window(openWindow(kernel, options))
    {
    }
    Window& window;
    Scope scope;
};

uint32_t drawnRed()
{
    glClearColor(1, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    uint32_t pixel = 0;
    glReadPixels(10, 10, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    return pixel & 0xFFFFFF;
}

}

TEST_F(WindowTest, ALostPictureCanBeDrawnAgain)
{
    std::string told;
    window.contextLost.add(scope.bind([&] { told += "lost "; }));
    window.contextCreated.add(scope.bind([&] { told += "created "; }));
    EXPECT_EQ(window.pixels(), Size({1280, 720}));
    EXPECT_TRUE(window.gpu().ends_with(" (software)")) << window.gpu();
    GLint stencil = 0;
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_STENCIL, GL_FRAMEBUFFER_ATTACHMENT_STENCIL_SIZE, &stencil);
    EXPECT_EQ(stencil, 8);
    EXPECT_EQ(drawnRed(), 0x0000FFu);
    window.present();
    kernel.frames(1);
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    window.renewContext();
    EXPECT_TRUE(glIsTexture(texture)) << "the frame that asks ends in the old context";
    kernel.frames(1);
    EXPECT_FALSE(glIsTexture(texture));
    EXPECT_EQ(drawnRed(), 0x0000FFu);
    EXPECT_EQ(told, "created lost created ");
}

TEST_F(WindowTest, ItTellsItsLastSizeOnceAFrame)
{
    std::vector<Size> told;
    window.resized.add(scope.bind([&](Size size) { told.push_back(size); }));
    kernel.frames(1);
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 900, 700);
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 800, 600);
    kernel.frames(2);
    EXPECT_EQ(told, std::vector<Size>({{800, 600}}));
}

TEST_F(WindowTest, OnlyAHiddenWindowIsInTheBackground)
{
    LifeCycle& life = get<LifeCycle>();
    auto happens = [&](Uint8 what) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = what}};
        SDL_PushEvent(&event);
        kernel.frames(1);
        return life.isActive();
    };
    EXPECT_TRUE(happens(SDL_WINDOWEVENT_FOCUS_LOST));
    EXPECT_FALSE(happens(SDL_WINDOWEVENT_MINIMIZED));
    EXPECT_TRUE(happens(SDL_WINDOWEVENT_RESTORED));
}
