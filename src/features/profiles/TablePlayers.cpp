#include "doors/Chat.h"
#include "doors/Profiles.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "profiles/PlayerCard.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/ReportPlayerService.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "time/Ease.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/offerDialog.h"

// Dialogs in which the player selects others at the table, to mute or to report them.
namespace {

using dataModel::PlayerIdentity;
using ui::listItem::MultiSelectListItem;

template <class M> class TablePlayersView : public view::DialogFor<M> {
public:
    TablePlayersView(std::string name, std::string layout, const PlayerIdentity* chosen)
        : view::DialogFor<M>(std::move(name), std::move(layout))
        , chosen(chosen)
    {
    }
    const Ref<const PlayerIdentity> chosen;
};

class TablePlayersMediator : public mediator::BaseDialog2ViewMediator {
protected:
    void registerListeners() override
    {
        if (auto* list = getList("playerList")) {
            fill(*list);
            listen(*list, display::EventType::Change, [this, list] { changed(*list); });
            changed(*list);
        }
    }
    virtual const PlayerIdentity* chosen() const = 0;
    virtual void changed(kit::List&) = 0; // the selection has changed
    static Ref<const PlayerIdentity> playerOf(const MultiSelectListItem& item)
    {
        return item.data["player"].as<const PlayerIdentity>();
    }

    model::BaseGameModel* table() const { return _injector->find<model::BaseGameModel>(_mcp->getCurrentGameType()); }
    void leave() { view().removeFromParent(true); }
    InjectOptional<model::IMutedPlayers> _muted;

private:
    void fill(ui::controls::ZAZList& list) const
    {
        std::vector<Value> rows;
        auto add = [&](const PlayerIdentity& player, bool isPicked) {
            rows.emplace_back(make<MultiSelectListItem>(
                Value::map({{"player", Value(Ref(&player))}, {"mute", _muted && _muted->isMuted(player.userId)}}), isPicked));
        };
        if (chosen())
            add(*chosen(), true);
        const std::string own = _player->identity() ? _player->identity()->userId : "";
        for (const auto& each : table() ? table()->company() : model::BaseGameModel::Company()) {
            if (each->userId != own && !(chosen() && chosen()->userId == each->userId))
                add(*each, false);
        }
        list.setDataProvider(make<kit::ListCollection>(std::move(rows)));
    }

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PlayerModel> _player;
};

class MutePlayerViewMediator : public TablePlayersMediator {
    using View = TablePlayersView<MutePlayerViewMediator>;
    const PlayerIdentity* chosen() const override { return static_cast<View&>(view()).chosen.get(); }
    void registerListeners() override
    {
        TablePlayersMediator::registerListeners();
        addButtonListeners("selectAllButton", [this] {
            auto* list = getList("playerList");
            const bool wereAll = MultiSelectListItem::isAllListItemsSelected(*list);
            wereAll ? MultiSelectListItem::unselectAllListItems(*list) : MultiSelectListItem::selectAllListItems(*list);
            setShown("selectAllCheckMark", !wereAll);
        });
        addButtonListeners("muteButton", [this] { setMuted(true); });
        addButtonListeners("unmuteButton", [this] { setMuted(false); });
    }
    void setMuted(bool isMuted)
    {
        for (const auto& item : MultiSelectListItem::getSelectedListItems(*getList("playerList"))) {
            const auto player = playerOf(*item);
            if (_muted && isMuted)
                _muted->mute(player->userId, player->abbreviatedName());
            else if (_muted)
                _muted->unmute(player->userId);
        }
        leave();
    }
    void changed(kit::List& list) override { setShown("selectAllCheckMark", MultiSelectListItem::isAllListItemsSelected(list)); }
};

class ReportPlayerViewMediator : public TablePlayersMediator {
    using View = TablePlayersView<ReportPlayerViewMediator>;
    const PlayerIdentity* chosen() const override { return static_cast<View&>(view()).chosen.get(); }
    void registerListeners() override
    {
        TablePlayersMediator::registerListeners();
        addButtonListeners("reportButton", [this] {
            const uint32_t tableId = table() ? toUint32(table()->id) : 0;
            for (const auto& item : MultiSelectListItem::getSelectedListItems(*getList("playerList")))
                _reports->reportPlayer(tableId, playerOf(*item)->userId);
            leave();
        });
    }
    void changed(kit::List& list) override
    {
        const auto picked = MultiSelectListItem::getSelectedListItems(list);
        if (auto* report = getButton("reportButton"))
            report->setEnabled(!picked.empty());
        if (auto* card = getControl<view::PlayerCard>("playerCard", true)) {
            card->setVisible(!picked.empty());
            if (!picked.empty())
                show(*playerOf(*picked.back()), *card);
        }
    }
    void show(const PlayerIdentity& player, view::PlayerCard& card)
    {
        constexpr double unknown = -1; // what a table tells of its players doesn't contain everything
        auto said = [&](const char* field) { return PropertyRef(player.exactClass(), field).get(player).numberOr(unknown); };
        card.setPlayerNameLabelText(player.abbreviatedName());
        card.setLevelValueLabelText(said("level") > 0 ? numberText(said("level")) : "");
        card.setTotalChipsLabelText(said("chips") >= 0 ? util::LocUtil::numberToCurrency(said("chips"), false, false, 9, 1) : "");
        using resources::resourceTypes::TextureResource;
        _picture = {};
        card.setProfilePicImageTexture(nullptr); // remove that of another player
        if (player.hasImageUrl())
            _picture = _resources->loadResource<TextureResource>(
                player.imageUrl, {.priority = net::Priority::Low}, bind([card = Weak(&card)](TextureResource& picture) {
                    if (card)
                        card->setProfilePicImageTexture(picture.texture());
                }));
    }

    resources::ResourceRef<resources::resourceTypes::TextureResource> _picture;
    Inject<resources::ResourceManager> _resources;
    Inject<service::ReportPlayerService> _reports;
};

}

namespace ui::listItemRenderer {

// A row with a player's name and picture that can be selected. Its data are {"player", "mute"}, or a MultiSelectListItem that
// contains them.
class PlayerListItemRenderer : public BaseListItemRenderer {
public:
    PlayerListItemRenderer()
        : BaseListItemRenderer("playerListItemLayout.json")
    {
    }
    static void describe(Describe<PlayerListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto item = data.as<const MultiSelectListItem>();
        const Value& shown = item ? item->data : data;
        const auto player = shown["player"].as<const PlayerIdentity>();
        auto* picture = getZAZImage("image");
        auto* name = getLocLabel("nameLabel");
        if (!picture || !name)
            return;
        name->setVisible(bool(player));
        setShown("muteIcon", shown["mute"].truth());
        showPicked(item ? item->selected : isSelected());
        if (player)
            name->setPlainText(player->firstName());
        picture->setVisible(bool(player));
        const std::string url = player ? player->imageUrl : std::string();
        if (!url.empty() && url == picture->imageUrl())
            return;
        processManager().tweens.kill(fading());
        picture->setImageUrl({}); // remove the picture of the previous player in this row
        layout().skinControl("image", "Common/GenericProfile"); // stays if the player has no picture, or it doesn't load
        picture->setAlpha(1);
        if (!url.empty())
            picture->setImageUrl(url, bind([this, picture] {
                picture->setAlpha(0);
                processManager().tweens.add(fading(), Tween::to(*picture, 1, {{"alpha", 1}}, {.ease = ease::quadOut}));
            }));
    }
    void drawSelectionChange(resources::ResourceBundle&) override
    {
        const auto item = data().as<const MultiSelectListItem>();
        showPicked(item ? item->selected : isSelected());
    }
    void showPicked(bool isPicked)
    {
        setShown("selected", isPicked);
        setShown("checkmark", isPicked);
        setShown("unselected", !isPicked);
    }
    std::string fading() const { return "PlayerListItemRenderer" + std::to_string(index()); }
};

}

void service::ReportPlayerService::postConstruct()
{
    queuesRequests = repeatsRequests = true;
    BaseService::postConstruct();
    listen(_login->onLogout, [this] { dropQueue(); }); // the reports belong to the previous player
}

void view::offerTablePlayers(Kernel& k)
{
    k.classes.add<ui::listItemRenderer::PlayerListItemRenderer, PlayerCard>();
    k.injector.singleton<service::ReportPlayerService>();
    auto offer = [&]<class M>(const char* name, const char* layout, M*) {
        k.mediators.map<TablePlayersView<M>, M>();
        k.injector.value(
            MakeTablePlayersView([=](const PlayerIdentity* chosen) { return make<TablePlayersView<M>>(name, layout, chosen); }),
            name);
    };
    offer("MutePlayerView", "mutePlayerViewLayout.json", static_cast<MutePlayerViewMediator*>(nullptr));
    offer("ReportPlayerView", "reportPlayerViewLayout.json", static_cast<ReportPlayerViewMediator*>(nullptr));
}
