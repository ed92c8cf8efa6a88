#include "startup/SplashScreen.h"
#include "core/PreloaderProgressTracker.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "display/text/TextField.h"
#include "media/Video.h"
#include "texts/Translation.h"

namespace app {

using display::EventType;

SplashScreen::SplashScreen(Ref<display::Texture> logo, bool showsBarriers)
    : _loadingText(make<display::TextField>())
    , _barrierText(make<display::TextField>())
    , _background(make<display::Quad>(1, 1, 0x000000))
    , _logo(make<display::Image>(std::move(logo)))
{
    setName(NAME);
    _logo->setName("logo");
    _loadingText->setName("loadingText");
    _loadingText->setFormat({.size = 30, .color = 0xFFFFFF, .bold = true});
    _barrierText->setName("barrierText");
    _barrierText->setFormat({.size = 15, .color = 0xFFFFFF});
    _barrierText->setText("Signal barrier init");
    _barrierText->setX(50);
    _barrierText->setY(50);
    _barrierText->setVisible(showsBarriers);
    for (const Ref<display::DisplayObject>& child :
        std::initializer_list<Ref<display::DisplayObject>>{_background, _logo, _loadingText, _barrierText})
        addChild(child);

    listen(*this, EventType::AddedToStage, [this] {
        fit();
        listen(*stage(), EventType::Resize, &SplashScreen::fit);
        _progress->setProgressFunction(bind(&SplashScreen::showProgress));
        _progress->setBarrierTrackerFunction(bind(&SplashScreen::showBarriers));
    });
}

void SplashScreen::fit()
{
    const Size window = stage()->size();
    _background->setWidth(window.width);
    _background->setHeight(window.height);
    // The logo has the same place as in content/film/splash.svg. The device's activity indicator is in the middle.
    const Rect film = media::letterbox({1136, 1136}, window);
    const double scale = film.width / 1136;
    _logo->setX(film.x + 193 * scale);
    _logo->setY(film.y + 184 * scale);
    _logo->setWidth(750 * scale);
    _logo->setHeight(270 * scale);
    _loadingText->setY(window.height - 110);
    _window = window;
    centreText();
}

void SplashScreen::centreText()
{
    _loadingText->setX(std::round((_window.width - _loadingText->width()) / 2));
}

void SplashScreen::showProgress(double done, double total)
{
    const int percent = total > 0 ? int(std::min(done / total * 100, 100.)) : 0;
    _loadingText->setText(util::i18n::Translation::forceGet("UI", "splash_progress", {percent})
                              // Translations may not be loaded yet.
                              .value_or("Loading... " + std::to_string(percent) + "% completed"));
    centreText();
}

void SplashScreen::showBarriers(const std::string& lines)
{
    if (!lines.empty())
        _barrierText->setText(lines);
}

}
