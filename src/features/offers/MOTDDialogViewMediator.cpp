#include "offers/MOTDDialogViewMediator.h"
#include "device/Browser.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "games/Travel.h"
#include "offers/MOTDModel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

using dataModel::spec::MOTD;
using display::Gestures;
using util::i18n::Translation;

void MOTDDialogViewMediator::viewLoaded()
{
    _messages = _model->motds();
    const int indicators = _messages.size() > 1 ? std::min(int(_messages.size()), getControlGroupLength("piButton")) : 0;
    for (int page = 0; page < indicators; ++page) {
        auto* button = getFromGroup<kit::Button>("piButton", page);
        if (!button)
            continue;
        button->setVisible(true);
        listen(*button, display::EventType::Triggered, [this, page] { showPage(page); });
    }
    showPage(0);
}

void MOTDDialogViewMediator::registerListeners()
{
    if (getButton("moreButton", true))
        addButtonListeners("moreButton", &MOTDDialogViewMediator::follow);
    addButtonListeners("leftPageButton", [this] { turn(-1); });
    addButtonListeners("rightPageButton", [this] { turn(1); });
    if (display::Stage* stage = view().stage())
        stage->gestures().swipe(
            view(), 1, Gestures::Left | Gestures::Right, bind([this](Point way) { turn(way.x > 0 ? -1 : 1); }));
}

// Pages

void MOTDDialogViewMediator::turn(int pages)
{
    playSound("UI_Global_Slots_PageChange");
    showPage(_page + pages);
}

void MOTDDialogViewMediator::select(int page, bool isSelected)
{
    if (auto* button = getFromGroup<kit::Button>("piButton", page, true))
        button->setSelected(isSelected);
}

void MOTDDialogViewMediator::showPage(int page)
{
    if (page < 0 || page >= int(_messages.size()))
        return;
    const MOTD& message = *_messages[size_t(page)];
    select(_page, false);
    _page = page;
    select(page, true);
    if (std::ranges::find(_seen, uint32_t(message.id)) == _seen.end())
        _seen.push_back(uint32_t(message.id));

    showButton(message);
    write("motdTitle", message.title.get());
    write("motdSubTitle", message.subTitle.get());
    showPicture(message.imageUrl);
    if (auto* left = getButton("leftPageButton"))
        left->setEnabled(page > 0);
    if (auto* right = getButton("rightPageButton"))
        right->setEnabled(page + 1 < int(_messages.size()));
}

// On a slow line the player sees that a picture is coming, and not the one of another page.
void MOTDDialogViewMediator::showPicture(const std::string& url)
{
    constexpr double soon = 0.3, longest = 10; // seconds
    auto* picture = getControl<ui::controls::ZAZImage>("previewImage");
    if (!picture || picture->imageUrl() == url)
        return;
    auto arrived = [this] {
        _slow.cancel();
        showWaiting(false);
    };
    arrived();
    picture->setImageUrl(url, bind(arrived));
    if (url.empty())
        return;
    _slow = later(soon, [this, picture, arrived] {
        picture->setTexture(nullptr);
        showWaiting(true);
        _slow = later(longest, arrived);
    });
}

void MOTDDialogViewMediator::showWaiting(bool isWaiting)
{
    if (std::exchange(_isWaiting, isWaiting) == isWaiting)
        return;
    const Size size = view().stage() ? view().stage()->size() : Size();
    _activityIndicator->dispatch(isWaiting, {size.width / 2, size.height / 2});
}

// Button

void MOTDDialogViewMediator::showButton(const MOTD& message)
{
    auto* button = getButton("moreButton", true);
    if (!button)
        return;
    const bool isForMachine = !message.slotsSpecIds.empty();
    _machine = isForMachine ? playableMachine(message) : 0;
    button->setTranslation(Translation(isForMachine ? "{MOTD.motdPlayNow}" : "{MOTD.motdButton}"));
    button->setVisible(isForMachine ? _machine != 0 : !message.moreButtonUrl.empty());
}

int32_t MOTDDialogViewMediator::playableMachine(const MOTD& message) const
{
    if (!_mcp->isCurrentStateLobby() || !_playSlots->hasListeners())
        return 0;
    for (int32_t specId : message.slotsSpecIds) {
        const auto machine = _machines->getStartupDataSlotsSpec(specId);
        if (machine && _machines->isAvailable(*machine) && !_machines->isLocked(*machine))
            return specId;
    }
    return 0;
}

void MOTDDialogViewMediator::follow()
{
    if (_machine) {
        _sounds->stopBackgroundFx();
        _sounds->stopMusic();
        using model::MasterControlProgram;
        const bool isOnMap = _mcp->isCurrentStateMap();
        _travel->go(isOnMap ? MasterControlProgram::STATE_MAP_SLOTS_GAME : MasterControlProgram::STATE_SLOTS_GAME,
            bind([this] { _playSlots->dispatch(_machine); }));
    } else
        _browser->open(_messages[size_t(_page)]->moreButtonUrl);
    onCloseClick();
}

void MOTDDialogViewMediator::onCloseClick()
{
    if (!_seen.empty())
        _players->updateViewedMOTDs(std::exchange(_seen, {}));
    BaseDialog2ViewMediator::onCloseClick();
}

}
