#pragma once
#include "display/Touch.h"
#include <vector>

namespace display {

class Stage;

// Follows the fingers on one stage and tells the tree of them.
class Touches {
public:
    explicit Touches(Stage& stage)
        : _stage(stage)
    {
    }

    void take(const std::vector<device::Finger>&); // in points of the stage
    bool claim(int id, DisplayObject* by);
    bool isClaimed(int id);
    void leave(const DisplayObject& top, DisplayObject& parent); // it leaves the stage; the parent takes its touches over
    DisplayObject* hovered() const;

private:
    class Audience;
    struct Claim {
        int id;
        DisplayObject* by;
    };

    Touch* find(int id, bool isHover = false);
    void update(const std::vector<device::Finger>&);
    void tellOfBatch(DisplayObject* leftByPointer);
    void tell(TouchEvent&, Audience&);
    void give(Touch&, DisplayObject* to);

    Stage& _stage;
    std::vector<Touch> _touches;
    std::vector<Claim> _claims; // of touches that begin just now: first everybody hears that they do
    Audience* _audience = nullptr; // that is being told now
};

}
