#pragma once
#include "Task.h" // the packer's
#include "core/Serialization.h"
#include "data/Json.h"
#include "kit/Label.h"
#include "kit/TextInput.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/LoginModel.h"
#include "support/game/Shown.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "viewLayout/ILayoutDataModel.h"

// The game with the slot machines of the map and everything around their reels.
struct AtMachine : Shown {
    AtMachine()
    {
        for (features::Install* install : {features::installMachines, features::installFriends, features::installSharing,
                 features::installReels, features::installCelebrations, features::installSlots})
            install(*this);
        classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase>();
    }

    Ref<const dataModel::spec::SlotMachineSpec> machine(const std::string& theme, const Value& changes = Value::map())
    {
        Value data = json::read(pack::readFile("content/machines/" + theme + ".json").text());
        for (const auto& [key, value] : changes.entries())
            data.set(key, value);
        util::Serialization serializer{util::Serialization::Lenient};
        serializer.defaultPackages = {"dataModel", "dataModel.spec"};
        return serializer.fromObject<dataModel::spec::SlotMachineSpec>(data);
    }
    void load(const std::string& layout)
    {
        get<model::ILayoutDataModel>().addLayoutData(layout, json::read(pack::readFile("content/layouts/" + layout).text()));
    }
    model::ZAZSlotsPlayerModel& player = get<model::ZAZSlotsPlayerModel>();
};
