#include "desktop/DrawnPanels.h"
#include "desktop/Card.h"
#include "desktop/Parts.h"
#include "device/Browser.h"
#include "device/PageView.h"
#include "device/Panels.h"
#include "device/Spinner.h"
#include "display/Canvas.h"
#include "display/Display.h"
#include "display/Quad.h"
#include "display/text/TextField.h"
#include "wiring/Injector.h"
#include <numbers>

namespace device {

namespace {

using display::EventType;

// Twelve fading dots that turn once a second, on a dark plate that makes them visible on any picture.
class Ring : public display::Canvas {
public:
    explicit Ring(double radius)
    {
        beginFill(0x000000, 0.6);
        circle(0, 0, radius * 1.5);
        constexpr int dots = 12;
        for (int dot = 0; dot < dots; ++dot) {
            double angle = 2 * std::numbers::pi * dot / dots;
            beginFill(0xFFFFFF, double(dot + 1) / dots);
            circle(std::cos(angle) * radius, std::sin(angle) * radius, radius / 6);
        }
        setTouchable(false);
        listen(*this, EventType::EnterFrame,
            [this](const display::Event& event) { setRotation(rotation() + 2 * std::numbers::pi * event.data().toNumber()); });
    }
};

// A card in place of a web page, with its address and a button that opens it in the browser.
class PageCard : public display::Container {
public:
    PageCard(const PageView& page, Browser& browser)
    {
        const Rect& area = page.area();
        double unit = std::min(area.width / 1280, area.height / 600);
        parts::place(*this, area.x, area.y);
        addChild(make<display::Quad>(area.width, area.height, parts::paper));
        auto address = parts::text(page.address(), 24 * unit);
        address->setFormat({.size = 24 * unit, .color = parts::ink, .align = display::TextAlign::Center});
        address->setWordWrap(true);
        address->setWidth(area.width * 0.8);
        parts::place(*address, area.width * 0.1, area.height * 0.4 - address->height());
        addChild(address);
        auto open = make<parts::Button>(
            "Open in browser", 56 * unit, true, bind([&browser, text = page.address()] { browser.open(text); }));
        parts::place(*open, (area.width - open->width()) / 2, area.height * 0.5);
        addChild(open);
    }
};

class DrawnPanels : public Scoped {
public:
    DrawnPanels(display::Stage& stage, Injector& injector)
        : _stage(&stage)
        , _panels(injector.get<Panels>())
        , _spinner(injector.get<Spinner>())
        , _pages(injector.get<Pages>())
        , _browser(injector.get<Browser>())
        , _pageLayer(make<display::Container>())
        , _ringLayer(make<display::Container>())
        , _cardLayer(make<display::Container>())
    {
        for (const auto& layer : {_pageLayer, _ringLayer, _cardLayer})
            stage.addChild(layer);
        listen(_pages.changed, &DrawnPanels::showPages);
        listen(_spinner.changed, &DrawnPanels::showRing);
        listen(_panels.changed, &DrawnPanels::showCard);
        listen(stage, EventType::Resize, &DrawnPanels::resize);
        showAll();
    }

private:
    void disposing() override
    {
        for (const auto& layer : {_pageLayer, _ringLayer, _cardLayer})
            layer->removeFromParent(true);
        Scoped::disposing();
    }
    void showAll()
    {
        showPages();
        showRing();
        showCard();
    }
    void resize();
    void showPages();
    void showRing();
    void showCard();

    Ref<display::Stage> _stage;
    Panels& _panels;
    Spinner& _spinner;
    Pages& _pages;
    Browser& _browser;
    Ref<display::Container> _pageLayer, _ringLayer, _cardLayer;
    Ref<Card> _card; // null if none is shown
};

void DrawnPanels::showPages()
{
    _pageLayer->removeChildren(0, -1, true);
    for (const PageView* page : _pages.views) {
        if (!page->area().isEmpty())
            _pageLayer->addChild(make<PageCard>(*page, _browser));
    }
}

void DrawnPanels::showRing()
{
    _ringLayer->removeChildren(0, -1, true);
    if (!_spinner.isShown())
        return;
    Size size = _stage->size();
    auto ring = make<Ring>(std::min(size.width, size.height) / 20);
    parts::place(*ring, size.width / 2, size.height / 2);
    _ringLayer->addChild(ring);
}

void DrawnPanels::showCard()
{
    _cardLayer->removeChildren(0, -1, true);
    _card = _panels.shown() ? make<Card>(_panels, _stage->size()) : nullptr;
    if (!_card)
        return;
    _cardLayer->addChild(_card);
    _stage->setKeyTarget(_card.get());
}

// Everything is drawn anew for the new size. The card keeps what the player has chosen.
void DrawnPanels::resize()
{
    const int choice = _card ? _card->choice() : 0;
    showAll();
    if (_card)
        _card->choose(choice);
}

}

Ref<Scoped> drawPanels(display::Display& display, Injector& injector)
{
    return make<DrawnPanels>(display.topStage(), injector);
}

}
