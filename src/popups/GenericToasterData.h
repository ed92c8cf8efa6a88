#pragma once
#include "doors/Celebrations.h"
#include "texts/Translation.h"

namespace dataModel {

// What a toaster puts into the controls of its layout.
struct ToasterIconData {
    std::string controlId; // an image
    std::string iconUrl; // an asset, or an address in the web
    std::string textureId = {}, resourceId = {}; // with an atlas to load
};
struct ToasterLabelData {
    std::string controlId;
    std::optional<util::i18n::Translation> translation = {}; // else the text, as it is
    std::string text = {};
    std::vector<Value> params = {};
};
struct ToasterButtonData {
    std::string controlId;
    std::optional<util::i18n::Translation> label = {}; // none: that of the layout
    Callback<> callback = {}; // before the toaster goes
};
struct ToasterTextureIconData {
    std::string controlId, url, textureId = {}, resourceId = {};
};
struct ToasterControlVisibility {
    std::string controlId;
    bool visibility = true;
};

// A card that slides in, stays a little, and goes again.
struct GenericToasterData {
    static constexpr int SHORT_TTL = 1, NORMAL_TTL = 2, LONG_TTL = 4; // seconds

    std::string viewLayoutUrl;
    view::ICelebrations::Rank rank = view::ICelebrations::Friends; // greater ones come first
    std::string news = {}; // what it tells, if nobody wants to hear that again within minutes
    int ttl = NORMAL_TTL;
    std::string alignment = "top"; // or "bottom"
    std::vector<ToasterIconData> icons = {};
    std::vector<ToasterLabelData> labels = {};
    std::vector<ToasterButtonData> buttons = {};
    std::vector<ToasterTextureIconData> textures = {};
    std::vector<ToasterControlVisibility> visibilities = {};
    Callback<> onShowCallback = {}; // it stands
    Callback<> onHideCallback = {}; // it begins to go
};

}
