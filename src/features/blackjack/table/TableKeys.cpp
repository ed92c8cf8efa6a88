#include "blackjack/table/TableKeys.h"
#include "base/Random.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/BetControls.h"
#include "blackjack/table/TableControls.h"
#include "blackjack/table/TableSigns.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "texts/Translation.h"
#include "view/PopupManager.h"

namespace mediator {

using device::Key;
using util::i18n::Translation;

TableKeys::TableKeys(TableViewMediator& table)
    : TablePart(table)
{
}

void TableKeys::setUp()
{
    using display::Gestures;
    auto& gestures = view().stage()->gestures();
    gestures.tap(view(), 2, bind([this] { _twoFingerTap->dispatch(); }));
    gestures.swipe(view(), 2, Gestures::Left | Gestures::Right | Gestures::Up | Gestures::Down,
        bind([this](Point) { _twoFingerSwipe->dispatch(); }));
    listen(*_twoFingerTap, [this] { pressFirst({"hitButton", "rebetButton"}); });
    listen(*_twoFingerSwipe, [this] { pressFirst({"standButton"}); });
}

bool TableKeys::pressFirst(std::initializer_list<const char*> controls)
{
    for (const char* control : controls) {
        if (!_table.controls().isOffered(control))
            continue;
        if (!_table.bets().press(control))
            _table.controls().play(control);
        return true;
    }
    return false;
}

void TableKeys::released(const display::KeyEvent& key)
{
    if (key.alt || !_player->usesShortcuts() || _popups->isModalShown())
        return;
    if (key.ctrl) {
        if (key.code == 'Z')
            pressFirst({"allInBetButton"});
        else if (key.code == 'P' && _player->buyer)
            _table.signs().toggleBots();
        return;
    }
    const int digit = key.code >= '0' && key.code <= '9'           ? key.code - '0'
        : key.code >= Key::Keypad0 && key.code <= Key::Keypad0 + 9 ? key.code - Key::Keypad0
                                                                   : -1;
    if (digit >= 0)
        return say(Translation::get("UI", "GameplayUIViewMediator_" + std::to_string(digit + 1)));

    const bool asksForInsurance = _table.controls().isInsuranceOffered();
    switch (key.code) {
    case Key::Tab:
        if (_chat)
            _chat->setChatView(true);
        break;
    case 'T':
        _table.signs().tip();
        break;
    case 'H':
    case Key::Enter:
        pressFirst({"hitButton"});
        break;
    case Key::Space:
        pressFirst({"rebetButton", "minBetButton", "standButton"});
        break;
    case Key::Comma:
        pressFirst({"minBetButton"});
        break;
    case Key::Period:
        pressFirst({"maxBetButton"});
        break;
    case 'R':
        pressFirst({"rebetButton"});
        break;
    case 'Y':
        if (asksForInsurance)
            _table.controls().insure(true);
        break;
    case 'N':
    case 'X':
        if (asksForInsurance)
            _table.controls().insure(false);
        break;
    case 'D':
        if (!pressFirst({"doubleDownButton", "2xBetButton"}) && _table.controls().isOffered("minBetButton"))
            _table.bets().betTwiceTheLeast();
        break;
    case 'S':
        pressFirst({"standButton"});
        break;
    case 'V':
        pressFirst({"splitButton"});
        break;
    case 'Q':
        _table.bets().toggleAutoBet();
        break;
    case Key::Slash:
        _popups->open("KeyboardShortcutsView");
        break;
    case Key::Minus:
    case Key::Equals:
        say(anyLine(key.code == Key::Equals));
        break;
    }
}

// Quick chat

void TableKeys::say(const std::string& text)
{
    if (text.empty() || _model->round <= _lastChatRound || !_sendChat)
        return;
    _sendChat->dispatch(text);
    _lastChatRound = _model->round;
}

std::string TableKeys::anyLine(bool isPraise) const
{
    const auto spec = _specs->getSpec("RandomChatSpec", 1);
    if (!spec)
        return {};
    const Value lines = PropertyRef(spec->exactClass(), isPraise ? "praise" : "disappointment").get(*spec);
    if (lines.size() == 0)
        return {};
    return Translation(lines[std::min(size_t(random().uniform() * double(lines.size())), lines.size() - 1)]).get();
}

}
