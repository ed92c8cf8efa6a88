#pragma once
#include "device/Panels.h"
#include "display/Container.h"

namespace display {
class TextField;
}

namespace device {

// Draws the current panel as a card in the middle of the darkened stage. It gets all touches and keys.
class Card : public display::Container {
public:
    Card(Panels&, Size stage);

    int choice() const { return _choice; }
    void choose(int choice);
    void keyed(const display::KeyEvent&) override;

private:
    void addHead(const std::string& app);
    void addText(const std::string&, double size, bool bold);
    void addPicture(const Bytes&);
    void addViewfinder(const Rect&);
    void addQuote(const std::string&);
    void addPeople(const std::vector<std::string>&);
    void addChoices(const std::vector<std::string>&, bool arePeople);
    void addBar();
    void addButtons(const std::vector<std::string>&);
    void scroll(double distance);
    void advance();

    Panels& _panels;
    const Size _stage;
    const double _unit; // pixels per unit: 1 on a stage of 1280 x 720
    Ref<display::Container> _body;
    double _width = 0, _bottom = 0; // of the content that was added so far
    double _headHeight = 0;

    int _choice = 0;
    int _heldKey = 0;
    std::vector<Ref<display::DisplayObject>> _marks; // the highlight behind each choice
    Ref<display::Container> _list;
    double _listHeight = 0; // the visible part
    Ref<display::DisplayObject> _bar, _buttons;
};

}
