#include "gifts/GiftLogView.h"
#include "core/ProcessManager.h"
#include "doors/Chat.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "popups/BaseHelpView.h"
#include "profiles/StatsService.h"
#include "reflect/Describe.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTiledList.h"
#include "viewLayout/LayoutGroup.h"

namespace view {

using namespace dataModel;

namespace {

constexpr const char* logTabs[] = {"received", "sent"};

const std::string& otherOf(const social::SocialGiftReceive& gift)
{
    return gift.sender;
}

const std::string& otherOf(const social::SocialGiftSend& gift)
{
    return gift.receiver;
}

}

void GiftLogView::fill()
{
    for (const char* tab : logTabs) {
        listen(getButton(std::string(tab) + "InactiveSubTab"), display::EventType::Triggered, [this, tab] { showSubTab(tab); });
        if (auto* gifts = getTiledRowsList(std::string(tab) + "TabContent")) {
            gifts->setItemRendererTypeName("ui.listItemRenderer.SocialGiftListItemRenderer");
            listen(*gifts, display::EventType::Change, [this, gifts] { // a tap opens the other player's profile
                const int row = gifts->selectedIndex();
                if (row < 0)
                    return;
                gifts->setSelectedIndex(-1);
                _profiles->getPlayerProfile(gifts->dataProvider()->at(row)["player"].toText(), true, "profile");
                closeAll.dispatch(); // the other profile replaces this one
            });
        }
    }
    showSubTab(logTabs[0]);
    if (summary().isBot())
        return;
    listen(*_socialState, &GiftLogView::stateArrived);
    askForState();
}

void GiftLogView::askForState()
{
    _profiles->getSocialState(isOwn() ? "" : summary().userId);
}

// Other views request social states too, so ignore answers about other players.
void GiftLogView::stateArrived(const SocialStateResponse& answer)
{
    const auto& state = answer.socialState;
    if (_isFilled || !state || state->kesId != summary().userId)
        return;
    _isFilled = true;
    for (auto& [list, rows] : {std::pair{"receivedTabContent", rows(*state, state->recentGiftsReceived)},
             {"sentTabContent", rows(*state, state->recentGiftsSent)}}) {
        if (auto* shown = getTiledRowsList(list))
            shown->setDataProvider(make<kit::ListCollection>(rows));
    }
    const auto* sent = getControl("sentTabContent");
    showSubTab(logTabs[sent && sent->visible()]); // the player may have chosen it before the answer
}

// Amounts of money are private, so only some kinds of gifts are shown with their names.
model::Gifts::Look GiftLogView::lookOf(const GrantableGeneric& reward) const
{
    using G = GrantableGeneric;
    constexpr std::string_view known[] = {G::DRINK_CLASS, G::SOCIAL_SPIN_CLASS, G::TOURNAMENT_ENTRY_CLASS};
    const auto look
        = std::ranges::find(known, reward.grantType()) != std::end(known) ? _gifts->lookOf(&reward) : model::Gifts::Look();
    return look.name.empty() ? model::Gifts::Look() : look;
}

template <class T> std::vector<Value> GiftLogView::rows(const SocialState& state, std::vector<Ref<const T>> gifts) const
{
    std::erase_if(gifts, [](const auto& gift) {
        return !gift || gift->rewards.empty() || !gift->rewards[0] || gift->rewards[0]->grantType().empty();
    });
    std::ranges::stable_sort(gifts, std::greater(), [](const auto& gift) { return gift->timestamp.milliseconds; });
    constexpr bool isSent = std::is_same_v<T, social::SocialGiftSend>;
    std::vector<Value> rows;
    for (const auto& gift : gifts) {
        const auto* relationship = state.relationshipTo(otherOf(*gift));
        const auto other = relationship ? relationship->identity : nullptr;
        const auto look = lookOf(*gift->rewards[0]);
        const bool isTexture = model::Gifts::isTexture(look.picture);
        const std::string name = look.name.empty() ? util::i18n::Translation::get("UI", "inbox_category") : look.name;
        rows.push_back(Value::map({{"isSent", isSent},
            {"message",
                _muted ? _muted->readable(isSent ? summary().userId : otherOf(*gift), gift->customMessage) : gift->customMessage},
            {"time", util::i18n::formatAge(gift->timestamp, _time->serverNow())}, {"player", otherOf(*gift)},
            {"name", other ? other->abbreviatedName() : ""}, {"face", other ? other->imageUrl : ""}, {"gift", name},
            {"picture", isTexture ? "" : look.picture}, {"icon", isTexture ? look.picture : ""}}));
    }
    return rows;
}

void GiftLogView::showSubTab(const std::string& name)
{
    for (const std::string tab : logTabs) {
        const bool isChosen = tab == name;
        for (const auto& [part, isVisible] :
            {std::pair{"ActiveSubTab", isChosen}, {"InactiveSubTab", !isChosen}, {"TabContent", isChosen}}) {
            setShown(tab + part, isVisible);
        }
    }
    if (auto* buttons = getLayoutGroup("subTabGroup", true))
        buttons->invalidate();
    const auto* gifts = _isFilled ? getTiledRowsList(name + "TabContent") : nullptr;
    setContextValue("isEmpty", gifts && gifts->dataProvider()->length() == 0);
}

void GiftLogView::showFTUE(BaseView& dialog)
{
    if (std::exchange(_isFilled, false)) { // the profile may have led to another gift meanwhile
        showSubTab(logTabs[0]);
        askForState();
    }
    constexpr const char* help = "giftTab";
    if (_player->hasSeenHelp(help) || _player->showingTutorial || !isLoaded())
        return;
    auto overlay
        = make<BaseHelpView>("baseHelpLayout.json", std::vector{HelpPage("giftLogMain", "tabFrameBackground")}, layout());
    overlay->overHUD = true;
    dialog.addChild(overlay);
    _player->sawHelp(help);
}

void GiftLogView::describe(Describe<GiftLogView>& c)
{
    c.base<BaseView>();
    c.alias("ui.controls.GiftLogView"); // the name in layouts
}

}
