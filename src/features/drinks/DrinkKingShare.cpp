#include "drinks/DrinkKingShare.h"
#include "Kernel.h"
#include "base/Numbers.h"
#include "doors/Drinks.h"
#include "kit/TextInput.h"
#include "player/CTRLimiterModel.h"
#include "player/PlayerModel.h"
#include "records/PublishFeedData.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/BaseDialog2ViewMediator.h"

namespace {

// Shown when the player has won more with a drink than anybody before, to share it with friends.
class DrinkKingShareView : public view::BaseDialog2View {
public:
    DrinkKingShareView(double winnings, const dataModel::spec::DrinkSpec& drink)
        : BaseDialog2View("kotdFacebookShareLayout.json")
        , winnings(winnings)
        , drinkSpec(&drink)
    {
    }
    std::string viewName() const override { return "DrinkKingShareView"; }
    const double winnings;
    const Ref<const dataModel::spec::DrinkSpec> drinkSpec;
};

class DrinkKingShareViewMediator : public mediator::DialogMediatorOf<DrinkKingShareView> {
    void registerListeners() override
    {
        const auto& drink = *view().drinkSpec;
        const bool canShare = _limiter->allowOGPublish();
        for (const auto& [id, isShown] : {std::pair{"openGraphShare", canShare}, {"noShare", !canShare}})
            setShown(id, isShown);
        if (auto* message = getLocLabel("kingMessage"))
            message->setData({drink.name.get(), view().winnings});
        if (auto* picture = getControl<ui::controls::ZAZImage>("drinkImage"))
            picture->setImageUrl(drink.iconName);
        if (auto* input = getTextInput("messageTextInput"))
            input->setPrompt(util::i18n::Translation::get("UI", "drink_king_prompt"));
        for (const char* id : {"continueButton", "dismissFeedButton"})
            addButtonListeners(id, [this] { onCloseClick(); });
        addButtonListeners("shareOnFacebook", [this] { share(); });
        _keys = player->enteringChatText.hold(canShare);
    }

    void share()
    {
        constexpr int32_t kingFeed = 600;
        if (!_limiter->allowOGPublish())
            return;
        const auto& drink = *view().drinkSpec;
        const auto news = make<dataModel::PublishFeedData>();
        news->feedSpecId = kingFeed;
        news->appData = toInt32(view().winnings);
        news->customData = Value::map({{"amount", view().winnings}, {"machinename", drink.name.get()}});
        news->imageUrl = drink.feedIcon.empty() ? drink.iconName : drink.feedIcon;
        if (const auto* input = getTextInput("messageTextInput"))
            news->message = input->text();
        _publish->dispatch(*news);
        onCloseClick();
    }

    model::KeyGuard::Hold _keys;
    Inject<model::CTRLimiterModel> _limiter;
    Inject<signals::PublishFeedSignal> _publish;
};

}

void features::installDrinkKing(Kernel& k)
{
    k.mediators.map<DrinkKingShareView, DrinkKingShareViewMediator>();
    k.injector.value(view::MakeDrinkKingView([](double winnings, const dataModel::spec::DrinkSpec& drink) {
        return make<DrinkKingShareView>(winnings, drink);
    }),
        "DrinkKingShareView");
}
