#pragma once
#include "gifts/Gifts.h"
#include "popups/BaseHelpView.h"
#include "view/offerDialog.h"

namespace model {
class PlayerModel;
}

namespace view {

constexpr const char* giftDialogLayout = "floaterPopupViewLayout.json";

}

namespace mediator {

// What the dialogs around one gift have in common: a player, the gift, and maybe a message. Their layout knows them all, and
// moves its parts to make room for the message: "write" or "read".
class GiftDialog : public BaseDialog2ViewMediator {
protected:
    using Translation = util::i18n::Translation;
    using Arguments = std::vector<Value>;
    void registerListeners() override;
    void onDialogRemoveFromStage() override;

    void say(const char* label, const std::string& text, Arguments = {}); // "{Social.…}"
    void setButton(const char* id, bool isShown, const std::string& label = {});
    void showPlayer(Ref<const dataModel::PlayerIdentity>);
    void showGift(const std::string& picture); // an asset, or the name of a texture
    const std::string& giftPicture() const { return _giftPicture; }
    void showGift(const model::Gifts::Spec&);
    void makeRoom(const char* what, Callback<> done = {});
    std::string message() const; // that the player has written

    void explain(const char* help, const char* control); // once
    void endHelp();
    void flyAway(const std::string& picture); // to whoever gets it
    void shrink(double delay);

    Inject<model::Gifts> _gifts;
    Inject<model::PlayerModel> _player;

private:
    std::string _giftPicture;
    Ref<view::BaseHelpView> _help;
};

template <class V> class GiftDialogOf : public GiftDialog {
public:
    V& view() const { return static_cast<V&>(BaseViewMediator::view()); }
};

}
