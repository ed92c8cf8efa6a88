#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace service {
class IStatsService;
}

namespace ui::listItemRenderer {

// A player in a list: online or not, with or without unopened chests. A tap opens the profile. The item is a PlayerSummary.
class ProfileListItemRenderer : public BaseListItemRenderer {
public:
    ProfileListItemRenderer();
    static void describe(Describe<ProfileListItemRenderer>&);

protected:
    void addedToStage() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

private:
    void openProfile();

    InjectOptional<service::IStatsService> _profiles;
};

}
