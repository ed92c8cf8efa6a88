#pragma once
#include "media/SkeletonParts.h"

namespace media {

// The pose of a skeleton at one moment. Values for which an animation has no key frames stay as they were.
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
    // The slot's texture and its corners, without their colours. Null if the slot shows nothing.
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
    const std::vector<int>* _top = nullptr; // the list from which _order was made
};

}
