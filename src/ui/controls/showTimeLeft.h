#pragma once

namespace ui::controls {

class OdometerLabel;

// The counter as a clock that runs down, 4:05; at its end it hides.
void showTimeLeft(OdometerLabel&, double milliseconds);

}
