#include "device/Panels.h"
#include "time/MainLoop.h"

namespace device {

Panels::Panels()
{
    mainLoop().on(MainLoop::Input, bind(&Panels::beginFrame));
}

void Panels::show(Panel panel, Callback<int, int> pressed)
{
    int number = ++_lastNumber;
    pressed.atClose([forget = Callback<>(bind([this, number] { close(number, Closed, 0); }))] { forget(); });
    _cards.push_back({number, std::move(panel), std::move(pressed), now()});
    if (_cards.size() == 1)
        changed.dispatch();
}

double Panels::progress() const
{
    if (_cards.empty() || _cards.front().panel.lasts <= 0)
        return 1;
    const Card& card = _cards.front();
    double passed = now() - card.shownAt;
    return std::clamp((passed + 1e-6) / card.panel.lasts, 0., 1.); // with a tolerance of a microsecond
}

void Panels::beginFrame()
{
    if (!_cards.empty() && _cards.front().panel.buttons.empty() && progress() >= 1)
        close(_cards.front().number, 0, 0);
}

void Panels::press(int button, int choice)
{
    if (!_cards.empty() && progress() >= 1 && button >= 0 && button < int(_cards.front().panel.buttons.size()))
        close(_cards.front().number, button, choice);
}

void Panels::pressEscape(int choice)
{
    if (_cards.empty())
        return;
    if (progress() < 1)
        close(_cards.front().number, Closed, choice);
    else
        press(int(_cards.front().panel.buttons.size()) - 1, choice);
}

void Panels::close(int number, int button, int choice)
{
    auto card = std::find_if(_cards.begin(), _cards.end(), [&](const Card& one) { return one.number == number; });
    if (card == _cards.end())
        return;
    bool wasShown = card == _cards.begin();
    Callback<int, int> pressed = std::move(card->pressed);
    _cards.erase(card);
    if (wasShown) {
        if (!_cards.empty())
            _cards.front().shownAt = now();
        changed.dispatch();
    }
    // Answer later, not within the call of press(): the callback may show the next panel.
    mainLoop().post([pressed, button, choice] { pressed(button, choice); });
}

}
