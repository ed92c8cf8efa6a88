#pragma once
#include "doors/Celebrations.h"
#include "texts/Translation.h"

namespace dataModel {

// Content for the controls of a toaster's layout.
struct ToasterIconData {
    std::string controlId; // id of an image control
    std::string iconUrl; // path of an asset, or a web address
    std::string textureId = {}, resourceId = {}; // an atlas that is only loaded, for the pictures in `textures`
};
struct ToasterLabelData {
    std::string controlId;
    std::optional<util::i18n::Translation> translation = {}; // unset: `text` is shown
    std::string text = {};
    std::vector<Value> params = {}; // "{Quest.1_name}" is translated when the toaster is shown, which may be much later
};
struct ToasterButtonData {
    std::string controlId;
    std::optional<util::i18n::Translation> label = {}; // unset: the layout's own label
    Callback<> callback = {}; // called before the toaster closes
};
struct ToasterTextureIconData {
    std::string controlId, url, textureId = {}, resourceId = {};
};
struct ToasterControlVisibility {
    std::string controlId;
    bool visibility = true;
};

// The content of a toaster. Queue it with GenericToasterModel.
struct GenericToasterData {
    static constexpr int SHORT_TTL = 1, NORMAL_TTL = 2, LONG_TTL = 4; // seconds

    std::string viewLayoutUrl;
    view::ICelebrations::Rank rank = view::ICelebrations::Friends; // place in the queue of celebrations
    std::string news = {}; // names the message, so that it isn't shown twice within minutes; empty: always shown
    int ttl = NORMAL_TTL;
    std::string alignment = "top"; // or "bottom"
    std::vector<ToasterIconData> icons = {};
    std::vector<ToasterLabelData> labels = {};
    std::vector<ToasterButtonData> buttons = {};
    std::vector<ToasterTextureIconData> textures = {};
    std::vector<ToasterControlVisibility> visibilities = {};
    Callback<> onShowCallback = {}; // called when the toaster has slid in
    Callback<> onHideCallback = {}; // called when it starts to slide out, or isn't shown at all
};

}
