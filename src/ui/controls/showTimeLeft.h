#pragma once

namespace ui::controls {

class OdometerLabel;

// Shows a countdown, such as 4:05, in the counter and hides it at the end.
void showTimeLeft(OdometerLabel&, double milliseconds);

}
