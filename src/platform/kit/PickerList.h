#pragma once
#include "kit/Button.h"
#include "kit/List.h"

namespace kit {

// A button that shows the selected item. It opens a list to select another one.
class PickerList : public Control {
public:
    PickerList();
    Button& button() const { return *_button; }
    List& list() const { return *_list; }
    const std::string& prompt() const { return _prompt; } // shown while nothing is selected
    void setPrompt(std::string);
    std::string labelField = "label"; // the key of the label in items that are maps

    void openList();
    void closeList();
    bool isOpen() const;

    void setEnabled(bool) override;
    static void describe(Describe<PickerList>&);

protected:
    void disposing() override;
    void draw() override;
    void interrupted() override { closeList(); }

private:
    const Ref<Button> _button;
    const Ref<List> _list;
    const Ref<Control> _shield; // covers the window while the list is open: a tap beside the list closes it
    std::string _prompt;
};

}
