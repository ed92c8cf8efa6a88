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

// Base of the dialogs about one gift. They show a player, the gift, and possibly a message, all with the same layout. Its
// animations "write" and "read" make room for the message.
class GiftDialog : public BaseDialog2ViewMediator {
protected:
    using Translation = util::i18n::Translation;
    using Arguments = std::vector<Value>;
    void registerListeners() override;
    void onDialogRemoveFromStage() override;

    void say(const char* label, const std::string& text, Arguments = {}); // text: a reference like "{Social.…}"
    void setButton(const char* id, bool isShown, const std::string& label = {});
    void showPlayer(Ref<const dataModel::PlayerIdentity>);
    void showGift(const std::string& picture); // path of an asset, or the name of a texture
    const std::string& giftPicture() const { return _giftPicture; }
    void showGift(const model::Gifts::Spec&);
    void makeRoom(const char* what, Callback<> done = {});
    std::string message() const; // the message that the player has written

    void explain(const char* help, const char* control); // each help is shown once
    void endHelp();
    bool isExplaining() const { return bool(_help); }
    virtual void onHelp() { } // a help has opened or closed
    void flyAway(const std::string& picture); // shows the gift flying to its receiver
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
