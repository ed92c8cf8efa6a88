#pragma once
#include "display/Painter.h"
#include "display/Texture.h"
#include "time/Ease.h"
#include <map>
#include <string>
#include <vector>

namespace media {

// The content of a skeleton file. Parts refer to each other by index; -1 is none.

// A value at a certain time. The ease applies to the change from the value before.
template <class T> struct KeyFrame {
    double time;
    T value;
    Ease ease = ease::linear;
    bool holds = false; // the value before stays until this time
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
    KeyFrames<std::vector<int>> order = {}; // the slots that are drawn on top
};

struct SkeletonParts {
    struct Bone {
        std::string name;
        int parent; // comes earlier in the list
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
        std::array<Point, 4> corners; // in the coordinates of its bone
    };
    struct Skin {
        std::string name;
        std::map<std::pair<int, int>, Attachment> attachments; // by slot and number of the name
    };

    std::optional<Rect> box;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins; // the first one is "default"
    std::vector<SkeletonAnimation> animations;
};

}
