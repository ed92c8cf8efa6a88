#pragma once
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "ui/controls/ZAZImage.h"

namespace mediator {

// Loads and shows the picture of a campaign. `done` is called with false if there is none.
class CampaignPicture : public Scoped {
public:
    void show(Weak<ui::controls::ZAZImage> image, const std::string& file, Callback<bool> done)
    {
        using Resource = resources::resourceTypes::TextureResource;
        const Callback<> failed = bind([this, done] {
            if (!std::exchange(_isOver, true))
                done(false);
        });
        _picture = _resources->loadResource<Resource>("images2/Xpromos/" + file, {},
            bind([this, image, done, failed](Resource& picture) {
                if (!image || !picture.texture())
                    return failed();
                if (std::exchange(_isOver, true)) // after a failure this is only the placeholder
                    return;
                image->setTexture(picture.texture());
                image->setAlpha(1);
                done(true);
            }),
            bind([failed](Resource&) { failed(); }));
    }

private:
    resources::ResourceRef<resources::resourceTypes::TextureResource> _picture; // keeps the texture in memory
    bool _isOver = false;
    Inject<resources::ResourceManager> _resources;
};

}
