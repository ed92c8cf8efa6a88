#pragma once
#include "poker/table/PokerTablePart.h"

namespace model {
class ExtendedChatModel;
}

namespace mediator {

// Tells in the table's chat, and in large letters, what happens.
class PokerNarrator : public PokerTablePart {
public:
    explicit PokerNarrator(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    void humanReadableLog(const Action&);
    void tableDrawn(double toMatch) { _toMatch = toMatch; } // for who comes in the middle
    bool wonAtShowdown = false; // the last pot
    static std::string addFontTag(int32_t seat, const std::string& name); // in the seat's colour; -1: plain

private:
    using Line = Ref<dataModel::ExtendedChatData>;
    Line lineOf(const Action&, const std::string& name) const;
    void tellBlinds(const dataModel::action::poker::BlindsNow&);
    void tellPot(const dataModel::action::poker::PotResult&);

    double _toMatch = 0; // the highest bet of this round of betting
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _blindTimer{"BlindTimerStartSignal"};
};

}
