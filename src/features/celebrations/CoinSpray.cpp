#include "celebrations/CoinSpray.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/BaseView.h"

namespace view {

using ui::controls::ZAZParticleSystem;

namespace {

constexpr double sprayRatio = 2, plusRatio = 10; // the smallest wins for each emitter, in total bets
constexpr double soundTime = 3.5; // seconds
constexpr const char *sounds[] = {"coinSpraySmall", "coinSprayMedium", "coinSprayLarge"}, *plusEmitter = "coinSprayPlusEmitter";

}

CoinSpray::CoinSpray(BaseView& view)
    : _view(view)
{
}

FrameClock& CoinSpray::clock()
{
    return _view.clock();
}

ZAZParticleSystem* CoinSpray::emitter(const char* id) const
{
    return _view.getControl<ZAZParticleSystem>(id, true);
}

double CoinSpray::fallTime() const
{
    const auto* coins = emitter();
    return coins ? coins->lifespan : 0;
}

double CoinSpray::duration(double ratio)
{
    constexpr double shortest = 0.3, longest = 2;
    return std::clamp(std::pow(ratio / 0.33 * 3.3, 1.01) / 100, shortest, longest);
}

bool CoinSpray::isWorthIt(double amount, double totalBet) const
{
    return _view.isLoaded() && totalBet > 0 && amount >= sprayRatio * totalBet && emitter();
}

void CoinSpray::play(double amount, double totalBet)
{
    if (!isWorthIt(amount, totalBet))
        return;
    const double seconds = duration(amount / totalBet);
    if (auto* plus = amount >= plusRatio * totalBet ? emitter(plusEmitter) : nullptr)
        plus->start(seconds + fallTime());
    _sounds.clear();
    playSound(sounds[0]);
    emitter()->start(seconds);
}

void CoinSpray::playUntilStopped(double amount, double totalBet)
{
    if (!isWorthIt(amount, totalBet))
        return;
    if (auto* plus = amount >= plusRatio * totalBet ? emitter(plusEmitter) : nullptr)
        plus->start();
    start();
}

void CoinSpray::start()
{
    _sounds.clear();
    playSound(sounds[0]);
    _nextSound = every(soundTime, &CoinSpray::playNextSound);
    if (auto* coins = emitter())
        coins->start();
}

void CoinSpray::stop()
{
    stopSound();
    for (const char* id : {"coinSprayEmitter", plusEmitter}) {
        if (auto* coins = emitter(id))
            coins->stop();
    }
}

void CoinSpray::stopSound()
{
    _nextSound.cancel();
}

void CoinSpray::playSound(const char* id)
{
    _sounds.push_back(id);
    if (const auto& player = _view.localSoundManager())
        player->playSoundFromList(id);
}

// Plays at most two sounds at once.
void CoinSpray::playNextSound()
{
    const auto next
        = std::ranges::find_if(sounds, [this](const char* id) { return std::ranges::find(_sounds, id) == _sounds.end(); });
    if (_sounds.size() > 1) {
        if (const auto& player = _view.localSoundManager())
            player->stopSoundBySoundId(_sounds[0]);
        _sounds.erase(_sounds.begin());
    }
    playSound(*next);
}

}
