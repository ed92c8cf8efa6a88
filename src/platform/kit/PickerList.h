#pragma once
#include "kit/Button.h"
#include "kit/List.h"

namespace kit {

// A button that shows what is chosen, and opens a list below it to choose something else.
class PickerList : public Control {
public:
    PickerList();
    Button& button() const { return *_button; }
    List& list() const { return *_list; }
    const std::string& prompt() const { return _prompt; } // while nothing is chosen
    void setPrompt(std::string);
    std::string labelField = "label"; // of an item that is no plain text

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
    const Ref<Control> _shield; // over the window while the list is open: a tap beside it closes it
    std::string _prompt;
};

}
