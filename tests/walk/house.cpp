#include "device/Script.h"
#include "device/Spinner.h"
#include "device/Window.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "kit/Button.h"
#include "lobby/LobbyView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/LoginModel.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <random>

namespace {

using view::Layer;

// Taps random buttons in all games.
struct Child : Application {
    Child(unsigned seed, bool isFromNetwork)
        : Application(nullptr, InProcess, {.games = {"map:4001", "slots", "blackjack", "videopoker", "poker", "bingo", "keno"}})
        , random(seed)
    {
        open();
        if (isFromNetwork) { // a player with friends, who gets more dialogs
            waitFor([&] { return injector.has<model::LoginModel>(); });
            get<model::LoginModel>().continuesWithNetwork = true;
            get<device::Script>().always("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
            seconds(15);
            return;
        }
        seconds(3);
        logIn(*this);
        seconds(10);
    }

    int pick(size_t count) { return int(random() % unsigned(count)); }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    bool isCovered() { return get<view::ViewLayerManager>().layerGetChildByName(Layer::OVERLAY, "LoadingView"); }

    using Buttons = std::vector<std::pair<std::string, kit::Button*>>;
    void collect(display::Container& in, const Rect& screen, Buttons& found)
    {
        for (int i = 0; i < in.numChildren(); ++i) {
            auto* child = dynamic_cast<display::Container*>(in.childAt(i));
            if (!child || !child->visible() || !child->touchable())
                continue;
            auto* button = dynamic_cast<kit::Button*>(child);
            if (!button) {
                collect(*child, screen, found);
                continue;
            }
            const Rect box = button->bounds(button->stage());
            const Point middle{box.x + box.width / 2, box.y + box.height / 2};
            if (!button->isEnabled() || !screen.contains(middle))
                continue;
            if (const auto* hit = button->stage()->hitTest(middle); hit && hit->isInside(*button)) // nothing covers it
                found.emplace_back(button->name(), button);
        }
    }
    Buttons buttons()
    {
        auto& layers = get<view::ViewLayerManager>();
        const Size size = layers.layer(Layer::GAME).stage()->size();
        const Rect screen{0, 0, size.width, size.height};
        Buttons found;
        for (const char* layer : {Layer::OVERLAY, Layer::FLOATER}) // these layers are above all others
            collect(layers.layer(layer), screen, found);
        const size_t floating = found.size();
        display::Container& popups = layers.layer(Layer::POPUP);
        for (int i = popups.numChildren(); i-- > 0 && found.size() == floating;) { // controls below a dialog can't be tapped
            if (auto* popup = dynamic_cast<display::Container*>(popups.childAt(i)))
                collect(*popup, screen, found);
        }
        if (found.size() == floating || !get<view::PopupManager>().isModalShown()) {
            for (const char* layer : {Layer::GAME, Layer::HUD})
                collect(layers.layer(layer), screen, found);
        }
        return found;
    }
    void tap(Point at)
    {
        const display::Stage& stage = *get<view::ViewLayerManager>().layer(Layer::GAME).stage();
        hand.tap(at * (get<device::Window>().pixels().width / stage.size().width));
    }
    void tapSomething()
    {
        const Buttons all = buttons();
        if (all.empty() || pick(4) == 0) {
            const Size size = get<view::ViewLayerManager>().layer(Layer::GAME).stage()->size();
            const Point at{double(pick(size_t(size.width))), double(pick(size_t(size.height)))};
            path += "(" + std::to_string(int(at.x)) + " " + std::to_string(int(at.y)) + "), ";
            tap(at);
        } else {
            const auto& [name, button] = all[size_t(pick(all.size()))];
            path += name + ", ";
            hand.tap(button);
        }
        seconds(pick(4) ? 0.2 * pick(8) : 0.5 * pick(20));
        if (get<device::Spinner>().isShown())
            path += "~";
    }

    void loseAnAnswer()
    {
        constexpr house::Mishap::Kind kinds[] = {house::Mishap::Silence, house::Mishap::HangUp, house::Mishap::Slow,
            house::Mishap::Html, house::Mishap::Fail, house::Mishap::Status};
        const house::Mishap::Kind kind = kinds[pick(std::size(kinds))];
        path += "!" + std::to_string(kind) + " ";
        casino().plan().mishap({.path = "*", .kind = kind});
    }

    // Makes the player experienced: the server knows it at once, the game with the next record.
    void growUp()
    {
        if (house::Guest* guest = casino().guest(get<model::ZAZSlotsPlayerModel>().playerId); guest && guest->xp < 500'000) {
            guest->xp = 500'000;
            guest->chips += 300'000;
            get<service::IPlayerService>().forceUpdatePlayerData();
        }
    }

    // Closes dialogs and games until the lobby of all games is open.
    bool goHome()
    {
        for (int i = 0; i < 60; ++i) {
            const bool isIn = !get<model::LoginModel>().userId.empty();
            if (isIn && state() == "top_lobby" && !isCovered() && !get<view::PopupManager>().isModalShown())
                return true;
            press(0);
            const Buttons all = buttons();
            if (all.empty()) // a bonus game, which ends with the last chest
                tapSomething();
            for (const char* name :
                {"exitButton", "leave", "closeButton", "closeFullChatButton", "createAccountBackButton", "okButton",
                    "declineButton", "cancelButton", "laterButton", "noButton", "leaveButton", "confirmButton", "acceptButton",
                    "guestLoginButton", "mainFacebookButton", "goBackButton", "tableMenuBtn", "backBtn", "backButton", ""}) {
                const auto found = std::ranges::find_if(all, [&](const auto& each) { return each.first == name || !*name; });
                if (found == all.end())
                    continue;
                path += std::string("[") + found->first + "] ";
                hand.tap(found->second);
                break;
            }
            seconds(3);
        }
        return false;
    }

    bool isAtPeace()
    {
        const auto& player = get<model::ZAZSlotsPlayerModel>();
        const house::Guest* guest = casino().guest(player.playerId);
        return guest && player.chips == guest->chips && !get<device::Spinner>().isShown();
    }
    // Lost answers are requested again. After a minute the player helps by pressing on.
    bool comesToRest()
    {
        for (int i = 0; i < 5; ++i) {
            if (goHome() && waitFor([&] { return isAtPeace(); }, 70))
                return true;
        }
        return false;
    }
    std::string where()
    {
        const auto& player = get<model::ZAZSlotsPlayerModel>();
        const house::Guest* guest = casino().guest(player.playerId);
        return state() + (isCovered() ? ", covered" : "") + (get<device::Spinner>().isShown() ? ", the ring turns" : "") + ", "
            + std::to_string(player.chips) + " chips, at the house " + (guest ? std::to_string(guest->chips) : "unknown");
    }

    std::mt19937 random;
    std::string path;
};

}

// After random taps in any game, there is a way back to the lobby of all games, and the balances of client and server match. In
// each second case answers are lost, in each fourth one most answers lack some members instead.
// SEED=7 plays one case, SEEDS=100 so many.
TEST(House, LetsNobodyGetLost)
{
    const char *one = getenv("SEED"), *many = getenv("SEEDS");
    const int first = one ? atoi(one) : 1, last = one ? first : many ? atoi(many) : 4;
    const char* doors[] = {"mapButton", "slotsButton", "blackjackButton", "videoPokerButton", "pokerButton", "bingoButton",
        "kenoButton", "slotsButton"};
    constexpr int firstByHand = 4111, numByHand = 10; // machines
    for (int seed = first; seed <= last; ++seed) {
        Child game(static_cast<unsigned>(seed), seed % 3 == 0);
        const bool hasHoles = seed % 4 == 0, isOnATrain = seed % 2 == 0 && !hasHoles;
        for (int round = 0; round < 8; ++round) {
            if (hasHoles) // the next whole record tells what the last answers have left out
                game.get<service::IPlayerService>().forceUpdatePlayerData();
            if (!game.comesToRest()) {
                ADD_FAILURE() << "seed " << seed << ": " << game.path << "\n" << game.where();
                game.keepPicture(("lost " + std::to_string(seed)).c_str());
                break;
            }
            game.path.clear();
            if (round == 3)
                game.growUp();
            auto* frame = dynamic_cast<view::LobbyView*>(
                game.get<view::ViewLayerManager>().layerGetChildByName(Layer::GAME, view::LobbyView::NAME));
            auto* lobby = frame ? dynamic_cast<view::BaseView*>(frame->getLayer(view::LobbyView::LOBBY)->childAt(0)) : nullptr;
            const char* door = doors[game.pick(std::size(doors))];
            if (auto* control = lobby ? lobby->getControl(door, true) : nullptr)
                game.hand.tap(control);
            game.path += std::string(door) + ": ";
            game.seconds(6);
            using model::MasterControlProgram;
            if (game.state() == MasterControlProgram::STATE_SLOTS_LOBBY && game.pick(5)) { // as the lobby's tile does
                const int machine = firstByHand + game.pick(numByHand);
                game.path += std::to_string(machine) + ": ";
                game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
                game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_SLOTS_GAME);
                game.seconds(20);
            }
            for (int i = 0; i < 40; ++i) {
                if (isOnATrain && game.pick(8) == 0)
                    game.loseAnAnswer();
                if (hasHoles && i % 10 == 0)
                    game.casino().plan().mishap({.path = "*", .kind = house::Mishap::Holes, .times = 12});
                if (game.pick(10) == 0) { // a player record that arrives at any moment
                    game.path += "= ";
                    game.get<service::IPlayerService>().forceUpdatePlayerData();
                }
                game.tapSomething();
            }
            game.casino().plan().clearMishaps();
        }
        game.takeAlerts();
        if (seed % 2 == 0) {
            game.takeReported();
            game.takeFaults();
        }
    }
}
