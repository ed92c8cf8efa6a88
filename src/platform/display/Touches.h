#pragma once
#include "display/Touch.h"
#include <vector>

namespace display {

class Stage;

// Keeps track of the touches on one stage and sends touch events.
class Touches {
public:
    explicit Touches(Stage& stage)
        : _stage(stage)
    {
    }

    void take(const std::vector<device::Finger>&); // in points of the stage
    bool claim(int id, DisplayObject* by);
    bool isClaimed(int id);
    void leave(const DisplayObject& top, DisplayObject& parent); // `top` leaves the stage: its touches pass to the parent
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
    std::vector<Claim> _claims; // for touches that have just begun; they take effect after all objects got the beginning
    Audience* _audience = nullptr; // the receivers of the event that is being sent
};

}
