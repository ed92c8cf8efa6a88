#pragma once
#include "media/SkeletonParts.h"

namespace media {

// How a skeleton stands at one moment. What an animation has no key frames for stays as it was.
class SkeletonPose {
public:
    SkeletonPose() = default;
    explicit SkeletonPose(const SkeletonParts&); // the setup pose, in the skin "default"

    void reset();
    void resetSlots();
    void setSkin(const SkeletonParts::Skin&);
    void apply(const SkeletonAnimation&, double time);

    const display::Transform& bone(size_t i) const { return _bones[i]; } // to the skeleton's coordinates
    const SlotLook& slot(size_t i) const { return _slots[i].look; }
    std::span<const int> order() const { return _order; } // of slots, the topmost last
    // Where the slot's picture lies, its corners without colours. None: it shows nothing.
    const display::Texture* picture(size_t slot, std::span<display::Vertex, 4> corners) const;

private:
    struct Slot {
        SlotLook look;
        const SkeletonParts::Attachment* shown;
    };

    void place();
    void attach(size_t slot, int attachment);
    void bringToTop(const std::vector<int>*);

    const SkeletonParts* _parts = nullptr;
    const SkeletonParts::Skin* _skin = nullptr;
    std::vector<BonePlace> _places;
    std::vector<display::Transform> _bones;
    std::vector<Slot> _slots;
    std::vector<int> _order;
    const std::vector<int>* _top = nullptr; // that the order was made for
};

}
