#pragma once
#include "view/BaseView.h"

namespace view {

// Covers the screen with a progress bar while a lobby or a game loads.
class LoadingView : public BaseView {
public:
    static constexpr const char* NAME = "LoadingView";
    LoadingView();

    double progress() const { return _progress; }
    void setProgress(double share); // 1 and above: full; negative or NaN: no bar

protected:
    void layoutComplete() override;
    bool ownsItsArea() const override { return true; } // what it covers can't be pressed

private:
    struct Bar { // null: the layout leaves it out
        display::DisplayObject *rail, *leftEnd, *fill, *rightEnd, *shadow;
    };
    static void hideFill(const Bar&);
    static void showEnd(display::DisplayObject*, bool isShown);
    void drawBar(const Bar&, double share);

    double _progress = 0;
    std::optional<Bar> _bar; // set when the layout is loaded
};

}
