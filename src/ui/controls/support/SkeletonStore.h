#pragma once
#include "display/TextureAtlas.h"
#include "media/Skeleton.h"
#include "wiring/Inject.h"
#include <map>

namespace model {
class ILayoutDataModel;
}

namespace ui::controls::support {

// What a control's "layoutData" says: a skeleton of the layout store, made over for other pictures.
//
//     {"name": "SlotThemes/{theme}/bigWin", "substitute": ["Mummy_coin", "{theme}_coin"]}
struct SkeletonChoice {
    std::string name;
    std::vector<std::string> substitute; // what is looked for, and what takes its place, in turn

    // "{theme}" becomes the theme, and so does every other word in braces beside it.
    SkeletonChoice withTheme(std::string_view theme) const;
    Value applyTo(const Value& skeleton) const; // every name of a picture in it
    auto operator<=>(const SkeletonChoice&) const = default;
};

// Skeletons that have been read once stay, with the pictures of their atlas, until somebody clears the store.
class SkeletonStore : public Object {
public:
    // None for a layout that is not there. Throws for a broken one.
    Ref<media::SkeletonData> find(const std::string& layoutName, const Ref<display::TextureAtlas>&);
    // Throws for one that is not there, too.
    Ref<media::SkeletonData> find(const SkeletonChoice&, const Ref<display::TextureAtlas>&);
    void clear() { _read.clear(); }

private:
    using Key = std::pair<const display::TextureAtlas*, SkeletonChoice>;
    struct Known {
        Ref<display::TextureAtlas> atlas; // held, so that no other one gets its address
        Ref<media::SkeletonData> data;
    };
    template <class Load> Ref<media::SkeletonData> find(SkeletonChoice, const Ref<display::TextureAtlas>&, Load);

    Inject<model::ILayoutDataModel> _layouts;
    std::map<Key, Known> _read;
};

}
