#pragma once
#include "poker/table/PokerTablePart.h"
#include <set>

namespace mediator {

// Describes the actions in the table's chat, and the important ones also in large messages over the table.
class PokerNarrator : public PokerTablePart {
public:
    explicit PokerNarrator(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    void humanReadableLog(const Action&);
    void arrives(int32_t seat) { _arriving.insert(seat); } // the first chips of this player are told as an arrival
    bool isArriving(int32_t seat) const { return _arriving.contains(seat); }
    void tableDrawn(double toMatch); // the highest bet so far, if the player arrives during a hand
    bool wonAtShowdown = false; // true if the last pot was won at a showdown
    static std::string addFontTag(int32_t seat, const std::string& name); // in the seat's colour; -1: without colour

private:
    using Line = Ref<dataModel::ExtendedChatData>;
    Line lineOf(const Action&, const std::string& name) const;
    void tellBlinds(const dataModel::action::poker::BlindsNow&);
    void tellPot(const dataModel::action::poker::PotResult&);

    double _toMatch = 0; // the highest bet of this round of betting
    std::set<int32_t> _arriving; // seats whose players have no chips yet
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _blindTimer{"BlindTimerStartSignal"};
};

}
