#include "walk/Walk.h"
#include "accounts/MobileLoginView2.h"
#include "device/Script.h"
#include "games/IMasterControlProgram.h"
#include "hud/HUD.h"
#include "map/LobbyMapSlotsView.h"
#include "server/LoginModel.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseDialog2View.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using view::Layer;

std::vector<Steps::Offer>& Steps::all()
{
    static std::vector<Offer> all;
    return all;
}

Walk::Walk(unsigned seed)
    : _random(seed)
{
    open();
    seconds(3);
    logIn(*this);
}

bool Walk::isIn()
{
    return !get<model::LoginModel>().userId.empty();
}

bool Walk::isInLobby()
{
    return isIn() && get<model::IMasterControlProgram>().isCurrentStateLobby()
        && count<view::LobbyMapSlotsView>(Layer::GAME) == 1;
}

display::DisplayObject* Walk::findAny(const char* layer, Test* isIt)
{
    display::Container& all = get<view::ViewLayerManager>().layer(layer);
    for (int i = all.numChildren(); i-- > 0;) {
        if (isIt(all.childAt(i)))
            return all.childAt(i);
    }
    return nullptr;
}

int Walk::countAny(const char* layer, Test* isIt)
{
    display::Container& all = get<view::ViewLayerManager>().layer(layer);
    int found = 0;
    for (int i = 0; i < all.numChildren(); ++i)
        found += isIt(all.childAt(i));
    return found;
}

bool Walk::pressButton(display::Container& view, const char* name)
{
    auto& base = dynamic_cast<view::BaseView&>(view);
    auto* button = base.isLoaded() ? dynamic_cast<kit::Button*>(base.getControl(name, true)) : nullptr;
    if (!button || !button->isEnabled() || !button->visible())
        return false;
    button->dispatch(display::EventType::Triggered);
    return true;
}

void Walk::next()
{
    _offered.clear();
    for (Steps::Offer offer : Steps::all())
        offer(*this);
    const Offer next = _offered.at(size_t(pick(int(_offered.size()))));
    const int frames = pick(4) ? pick(30) : pick(400);
    path += next.what + ", " + std::to_string(frames) + " frames, ";
    next.act();
    this->frames(frames, pick(5) ? 1. / 60 : 0.2);
}

std::string Walk::where()
{
    auto number = [](const char* what, int count) { return std::string(" ") + what + "=" + std::to_string(count); };
    return get<model::IMasterControlProgram>().currentState() + (isIn() ? " logged in" : " logged out")
        + number("logins", count<view::MobileLoginView2>(Layer::GAME))
        + number("maps", count<view::LobbyMapSlotsView>(Layer::GAME)) + number("bars", count<view::HUD>(Layer::HUD))
        + number("covers", get<view::ViewLayerManager>().layer(Layer::OVERLAY).numChildren())
        + number("modal", get<view::PopupManager>().isModalShown());
}

// Presses what leads on; false if there is nothing to press.
bool Walk::pressOn()
{
    press(0);
    if (auto* dialog = get<view::PopupManager>().getPopupByClass<view::BaseDialog2View>())
        return pressButton(*dialog, "okButton") || pressButton(*dialog, "closeButton") || pressButton(*dialog, "exitButton");
    if (auto* login = find<view::MobileLoginView2>(Layer::GAME)) {
        if (!pressButton(*login, "guestLoginButton"))
            logIn(*this);
        return true;
    }
    if (auto& program = get<model::IMasterControlProgram>(); !program.isCurrentStateLobby())
        program.executeAction("back");
    return false;
}

bool Walk::comeToRest()
{
    casino().plan().clearMishaps();
    get<device::Script>().raise("network.back");
    frames(400, 0.2);
    const std::string atPeace = "map_slots_lobby logged in logins=0 maps=1 bars=1 covers=0 modal=0";
    for (int i = 0; i < 8 && where() != atPeace; ++i) {
        path += "[" + where() + "] ";
        pressOn();
        seconds(8);
    }
    return where() == atPeace;
}
