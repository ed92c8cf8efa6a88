#pragma once
#include "display/TextureAtlas.h"
#include "media/Skeleton.h"
#include "wiring/Inject.h"
#include <map>

namespace model {
class ILayoutDataModel;
}

namespace ui::controls::support {

// The value "layoutData" of a control: a skeleton of the layout store, with some pictures replaced.
//
//     {"name": "SlotThemes/{theme}/bigWin", "substitute": ["Mummy_coin", "{theme}_coin"]}
struct SkeletonChoice {
    std::string name;
    std::vector<std::string> substitute; // pairs of a text to find and its replacement

    // Replaces "{theme}" by the theme, and also every other word in braces in the same text.
    SkeletonChoice withTheme(std::string_view theme) const;
    Value applyTo(const Value& skeleton) const; // replaces the names of all pictures in it
    auto operator<=>(const SkeletonChoice&) const = default;
};

// Keeps skeletons that were read, as long as their atlas is loaded and the store isn't cleared.
class SkeletonStore : public Object {
public:
    // Null if the layout doesn't exist. Throws if it is invalid.
    Ref<media::SkeletonData> find(const std::string& layoutName, const Ref<display::TextureAtlas>&);
    // Also throws if it doesn't exist.
    Ref<media::SkeletonData> find(const SkeletonChoice&, const Ref<display::TextureAtlas>&);
    void clear() { _read.clear(); }

private:
    using Key = std::pair<const display::TextureAtlas*, SkeletonChoice>;
    struct Known {
        Weak<display::TextureAtlas> atlas; // another one may get its address
        Ref<media::SkeletonData> data;
    };
    template <class Load> Ref<media::SkeletonData> find(SkeletonChoice, const Ref<display::TextureAtlas>&, Load);

    Inject<model::ILayoutDataModel> _layouts;
    std::map<Key, Known> _read;
};

}
