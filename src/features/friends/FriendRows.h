#pragma once
#include "resources/ResourceRef.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

class Animation;
namespace ui::controls {
class ZAZImage;
}

namespace ui::listItemRenderer {

// Base of the rows with the picture of a friend. The picture fades in when it is loaded.
class FriendListItemRenderer : public BaseListItemRenderer {
protected:
    FriendListItemRenderer(std::string viewLayoutUrl, const char* imageId, const char* defaultPicture = "")
        : BaseListItemRenderer(std::move(viewLayoutUrl))
        , _imageId(imageId)
        , _defaultPicture(defaultPicture)
    {
    }
    void showPicture(const std::string& url); // empty: no picture
    void removeFromStage() override { showPicture(""); }

private:
    using Picture = resources::resourceTypes::TextureResource;
    void loaded(Picture&);
    void fadeIn(Ref<display::Texture>);

    const char* const _imageId;
    const char* const _defaultPicture; // the texture to use if the friend's own picture can't be loaded
    std::string _url;
    resources::ResourceRef<Picture> _picture;
    Ref<Animation> _fade;
    Inject<resources::ResourceManager> _resources;
};

// A friend who can be selected. The data are a MultiSelectListItem with a PlayerSummary.
class MFSFriendListItemRenderer : public FriendListItemRenderer {
public:
    MFSFriendListItemRenderer()
        : FriendListItemRenderer("mfsFriendListItemLayout.json", "profilePic")
    {
    }
    static void describe(Describe<MFSFriendListItemRenderer>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
    void drawSelectionChange(resources::ResourceBundle&) override { showSelection(); }

private:
    void showSelection();
};

// A friend's picture and name. The data are a PlayerSummary.
class FriendShareListItemRenderer : public FriendListItemRenderer {
public:
    FriendShareListItemRenderer()
        : FriendListItemRenderer("friendShareListItemLayout.json", "profileImage", "Common/GenericProfile")
    {
    }
    static void describe(Describe<FriendShareListItemRenderer>&);

protected:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
};

}
