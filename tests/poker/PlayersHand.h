#pragma once
#include "AtPokerTable.h"
#include "device/Input.h"
#include "display/Display.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "poker/controls/ActionControls.h"
#include "poker/controls/InfoControls.h"
#include "poker/controls/TableControls.h"
#include "records/IGameSpecs.h"
#include "ui/controls/ZAZButton.h"

// The same, with real touches of the buttons.
struct PlayersHand : AtPokerTable {
    using AtPokerTable::AtPokerTable;

    template <class P> P* panel()
    {
        std::function<P*(display::Container&)> find = [&](display::Container& parent) -> P* {
            for (int i = 0; i < parent.numChildren(); ++i) {
                display::DisplayObject* child = parent.childAt(i);
                if (auto* found = dynamic_cast<P*>(child))
                    return found;
                auto* inner = dynamic_cast<display::Container*>(child);
                if (P* found = inner ? find(*inner) : nullptr)
                    return found;
            }
            return nullptr;
        };
        return view() ? find(*view()) : nullptr;
    }
    view::ActionControlsView& actions() { return *panel<view::ActionControlsView>(); }

    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        seconds(0.2);
    }
    void tapAction(const char* button) { tap(actions().getButton(button)); }
    bool isShown(display::DisplayObject* object)
    {
        for (; object; object = object->parent()) {
            if (!object->visible())
                return false;
        }
        return true;
    }
    bool isMyTurn()
    {
        auto* button = actions().getButton("callButton");
        return isShown(button) && button->isEnabled();
    }
    void awaitTurn(double most = 60)
    {
        ASSERT_TRUE(waitFor([&] { return isMyTurn(); }, most)) << "the hand is in " << table().state();
    }
};
