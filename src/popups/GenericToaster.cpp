#include "popups/GenericToaster.h"
#include "display/Touch.h"
#include "popups/GenericToasterModel.h"
#include "resources/resourceTypes/TextureResource.h"
#include "server/LoginModel.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "viewLayout/BaseViewUtil.h"

namespace view {

using display::EventType;
using util::BaseViewUtil::getParentByClass;

namespace {

constexpr double slideTime = 0.5, untilRead = 1.5; // seconds

std::vector<Value> translated(std::vector<Value> params)
{
    for (Value& each : params) {
        const util::i18n::Translation text(each.kind() == Value::Kind::Text ? each : Value());
        if (text.hasBundle() && text.source() == "{" + text.raw() + "}")
            each = text.get();
    }
    return params;
}

}

GenericToaster::GenericToaster(dataModel::GenericToasterData data, Stage stage)
    : BaseView(data.viewLayoutUrl)
    , _data(std::move(data))
    , _stage(std::move(stage))
{
    setAlpha(0);
    setTouchable(false);
    _showActivity = false;
}

// Controls

void GenericToaster::registerResources(resources::ResourceBundle& bundle)
{
    for (const auto& icon : _data.icons) {
        if (!icon.resourceId.empty())
            bundle.addTextureAtlas(icon.resourceId);
    }
    for (const auto& texture : _data.textures) {
        if (!texture.resourceId.empty())
            bundle.addTextureAtlas(texture.resourceId);
        else
            bundle.addResource<resources::resourceTypes::TextureResource>(texture.controlId, {texture.url});
    }
}

void GenericToaster::viewLoaded(resources::ResourceBundle&)
{
    fillPictures();
    fillLabels();
    fillButtons();
    for (const auto& each : _data.visibilities)
        setShownIfThere(each.controlId, each.visibility);
    listen(*this, EventType::Touch, &GenericToaster::touchedItself);
}

void GenericToaster::fillPictures()
{
    for (const auto& icon : _data.icons) {
        if (auto* image = icon.resourceId.empty() ? getZAZImage(icon.controlId) : nullptr) {
            if (!icon.iconUrl.empty()) // without a picture, the layout's default stays
                image->setImageUrl(icon.iconUrl);
            image->setVisible(true);
        }
    }
    for (const auto& texture : _data.textures) {
        auto* control = getControl(texture.controlId, true);
        if (!control)
            continue;
        layout().skinControl(texture.controlId, texture.textureId.empty() ? texture.controlId : texture.textureId);
        control->setScaleX(0.5);
        control->setScaleY(0.5);
        control->setVisible(true);
    }
}

void GenericToaster::fillLabels()
{
    for (const auto& entry : _data.labels) {
        auto* label = getLocLabel(entry.controlId);
        if (!label)
            continue;
        if (entry.translation) {
            label->setTranslation(*entry.translation);
            label->setData(translated(entry.params));
        } else if (!entry.text.empty()) {
            label->setUnlocalizedWarning(false);
            label->setPlainText(entry.text);
        }
    }
}

void GenericToaster::fillButtons()
{
    for (const auto& entry : _data.buttons) {
        auto* button = getButton(entry.controlId);
        if (!button)
            continue;
        if (entry.label)
            button->setTranslation(*entry.label);
        button->setVisible(true);
        listen(*button, EventType::Triggered, [this, callback = entry.callback] {
            callback();
            hide();
        });
    }
    if (auto* group = getLayoutGroup("buttonGroup", true))
        group->invalidate();
}

// Movement

void GenericToaster::layoutComplete()
{
    if (auto* container = getParentByClass<GenericToasterView>(*this)) {
        _allSounds->playSoundFromList("UI_Global_Message");
        container->onToasterLoaded.dispatch();
    }
    listen(_celebrations->makeWay, [this] {
        _isInTheWay = true;
        makeWay();
    });
    later(0, &GenericToaster::slideIn);
}

void GenericToaster::slideIn()
{
    setAlpha(1);
    Tween::from(*this, slideTime, {{"x", x() + width()}, {"alpha", 0}}, {.onComplete = bind([this](Animation&) { stand(); })});
}

void GenericToaster::stand()
{
    _phase = Phase::Standing;
    _standsSince = now();
    setTouchable(true);
    _hiding = later(_data.ttl, &GenericToaster::hide);
    _data.onShowCallback();
    if (_isInTheWay)
        makeWay();
}

// The player can read it first, even if the game goes on.
void GenericToaster::makeWay()
{
    if (_phase == Phase::Standing)
        _hiding = later(std::max(0.0, std::min<double>(_data.ttl, untilRead) - (now() - _standsSince)), &GenericToaster::hide);
}

void GenericToaster::touchedItself(const display::TouchEvent& event)
{
    if (_phase != Phase::Standing || !event.touch(this, display::TouchPhase::Ended))
        return;
    _allSounds->playSoundFromList(sounds::clickSound);
    hide();
}

// Without a layout it would fail again and again.
void GenericToaster::layoutFailed()
{
    _phase = Phase::Going;
    BaseView::layoutFailed();
}

// If the game loads its screen anew before the player has read it, it comes again.
void GenericToaster::removeFromStage()
{
    const bool isUnread = _phase == Phase::Coming || (_phase == Phase::Standing && now() - _standsSince < untilRead);
    if (isUnread && !_login->userId.empty())
        _toasters->queueToaster(_data);
}

// A tap on one of the buttons calls this twice.
void GenericToaster::hide()
{
    if (std::exchange(_phase, Phase::Going) == Phase::Going)
        return;
    _hiding.cancel();
    setTouchable(false);
    _data.onHideCallback();
    Tween::to(*this, slideTime, {{"x", x() + width()}, {"alpha", 0}}, {.onComplete = bind([this](Animation&) { remove(); })});
}

void GenericToaster::remove()
{
    const Ref<GenericToasterView> container = getParentByClass<GenericToasterView>(*this);
    removeFromParent(true);
    _stage = nullptr;
    if (container)
        container->onToasterRemoved.dispatch();
}

}
