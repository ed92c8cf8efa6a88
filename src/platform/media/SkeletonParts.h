#pragma once
#include "display/Painter.h"
#include "display/Texture.h"
#include "time/Ease.h"
#include <map>
#include <string>
#include <vector>

namespace media {

// What a skeleton file says. Places of other parts are counted in their lists; -1 is none.

// A value at a time. The ease shapes the way into it.
template <class T> struct KeyFrame {
    double time;
    T value;
    Ease ease = ease::linear;
    bool holds = false; // the value before stays until then
};
template <class T> using KeyFrames = std::vector<KeyFrame<T>>; // in order of time

struct BonePlace {
    double x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;
};

struct SlotLook {
    int attachment = -1; // the number of its name
    Color color = 0xFFFFFF;
    double alpha = 1;
};

struct SkeletonAnimation {
    struct Bone {
        int bone;
        KeyFrames<double> rotation;
        KeyFrames<Point> position, scale;
    };
    struct Slot {
        int slot;
        KeyFrames<int> attachment;
        KeyFrames<Color> color;
        KeyFrames<double> alpha;
    };

    std::string name;
    double seconds = 0;
    std::vector<Bone> bones = {};
    std::vector<Slot> slots = {};
    KeyFrames<std::vector<int>> order = {}; // the slots on top
};

struct SkeletonParts {
    struct Bone {
        std::string name;
        int parent; // stands before it
        BonePlace place;
    };
    struct Slot {
        std::string name;
        int bone;
        SlotLook look;
        display::BlendMode blendMode;
    };
    struct Attachment {
        Ref<display::Texture> picture;
        std::array<Point, 4> corners; // beside its bone
    };
    struct Skin {
        std::string name;
        std::map<std::pair<int, int>, Attachment> attachments; // by slot and name
    };

    std::optional<Rect> box;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins; // the first one is "default"
    std::vector<SkeletonAnimation> animations;
};

}
