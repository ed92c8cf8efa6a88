#include "support/Pictures.h"
#include "kit/Gallery.h"
#include "support/Fonts.h"
#include "support/TestScreen.h"

TEST(Gallery, ShowsEveryControlInEveryState)
{
    TestScreen screen({1100, 700});
    addTestFonts(display::Fonts::current());
    auto theme = showGallery(screen, screen.stage());
    screen.frames(3);
    expectPicture(screen.picture({.background = screen.stage().color()}), "kit/gallery");
}
