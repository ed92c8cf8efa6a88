#pragma once
#include "support/game/Application.h"
#include <random>

// The whole game, and a player, a server and a world that do anything that can happen next, in any order. What can happen is
// known to the features: each offers its steps in tests/<feature>/steps.cpp.
class Walk : public Application {
public:
    explicit Walk(unsigned seed);

    // For steps.
    void may(std::string what, std::function<void()> act) { _offered.push_back({std::move(what), std::move(act)}); }
    int pick(int count) { return int(_random() % unsigned(count)); }
    bool isIn(); // the player is logged in
    bool isInLobby(); // and can play
    template <class V> V* find(const char* layer) { return dynamic_cast<V*>(findAny(layer, isA<V>)); }
    template <class V> int count(const char* layer) { return countAny(layer, isA<V>); }
    bool pressButton(display::Container& view, const char* name); // false when there is none that can be pressed

    void next(); // something happens, and some time goes by
    bool comeToRest(); // all is well again, and the player presses what there is until he can play
    std::string where();

    std::string path; // all that has happened

private:
    using Test = bool(const display::DisplayObject*);
    template <class V> static bool isA(const display::DisplayObject* object) { return dynamic_cast<const V*>(object); }
    display::DisplayObject* findAny(const char* layer, Test*);
    int countAny(const char* layer, Test*);
    bool pressOn();

    struct Offer {
        std::string what;
        std::function<void()> act;
    };
    std::vector<Offer> _offered;
    std::mt19937 _random;
};

// One for each steps.cpp: const Steps steps([](Walk& walk) { if (...) walk.may("sits down", ...); });
struct Steps {
    using Offer = void (*)(Walk&);
    explicit Steps(Offer offer) { all().push_back(offer); }
    static std::vector<Offer>& all();
};
