#include "gifts/GiftDialog.h"
#include "kit/TextInput.h"
#include "player/PlayerModel.h"
#include "popups/OutgoingFloater.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

void GiftDialog::registerListeners()
{
    if (auto* input = getTextInput("customMessageInput", true))
        input->setPrompt(Translation::get("Social", "floater_custom_message_prompt"));
}

void GiftDialog::onDialogRemoveFromStage()
{
    endHelp();
}

void GiftDialog::say(const char* id, const std::string& text, Arguments arguments)
{
    auto* label = getLocLabel(id);
    if (!label)
        return;
    label->setText(text);
    if (!arguments.empty())
        label->setData(std::move(arguments));
}

void GiftDialog::setButton(const char* id, bool isShown, const std::string& label)
{
    auto* button = getButton(id, true);
    if (!button)
        return;
    button->setVisible(isShown);
    if (!label.empty())
        button->setLabel(label);
}

void GiftDialog::showPlayer(Ref<const dataModel::PlayerIdentity> player)
{
    if (auto* picture = getControl<ui::controls::ProfilePicBase>("profilePic"))
        picture->setPlayerId(std::move(player));
}

void GiftDialog::showGift(const std::string& picture)
{
    // Gifts name the shop's pictures with the prefix "Common/", but they are in the texture sheet "Shop".
    constexpr std::string_view sheet = "Common/", heap = "Common/BuyPage";
    _giftPicture = picture.starts_with(heap) ? "Shop/" + picture.substr(sheet.size()) : picture;
    auto* image = getZAZImage("giftPic");
    if (!image || picture.empty())
        return;
    if (model::Gifts::isTexture(picture))
        layout().skinControl("giftPic", _giftPicture);
    else
        image->setImageUrl(picture, bind([image] { image->setVisible(true); }));
}

void GiftDialog::showGift(const model::Gifts::Spec& gift)
{
    showGift(gift.iconName);
    write("giftLabel", gift.name.get());
}

void GiftDialog::makeRoom(const char* what, Callback<> done)
{
    setContextValue("mode", what);
    view().playAnimation(what, std::move(done));
}

std::string GiftDialog::message() const
{
    const auto* input = getTextInput("customMessageInput", true);
    return input ? input->text() : "";
}

void GiftDialog::explain(const char* help, const char* control)
{
    if (_player->showingTutorial || _player->hasSeenHelp(help))
        return;
    _help = make<view::BaseHelpView>("baseHelpLayout.json", std::vector{view::HelpPage(help, control)}, layout());
    listenOnce(_help->removeFromStageSignal, [this] {
        _help = nullptr;
        onHelp();
    });
    view().addChild(_help);
    _player->sawHelp(help);
    onHelp();
}

void GiftDialog::endHelp()
{
    if (const auto help = std::exchange(_help, nullptr))
        help->removeFromParent(true);
}

void GiftDialog::flyAway(const std::string& picture)
{
    if (auto* parent = view().parent())
        parent->addChild(make<view::OutgoingFloater>(picture));
}

void GiftDialog::shrink(double delay)
{
    constexpr double seconds = 0.3;
    for (const char* id : {"background", "content"}) {
        if (auto* part = getControl(id))
            Tween::to(*part, seconds, {{"scaleX", 0}, {"scaleY", 0}, {"x", part->x() + part->width()}}, {.delay = delay});
    }
    later(delay + seconds, [this] { onCloseClick(); });
}

}
