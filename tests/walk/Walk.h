#pragma once
#include "support/game/Application.h"
#include <random>

// The whole game, in which the player, the server and the device do random things in any order. Each feature offers its possible
// steps in tests/<feature>/steps.cpp.
class Walk : public Application {
public:
    explicit Walk(unsigned seed);

    // For the steps of features.
    void may(std::string what, std::function<void()> act) { _offered.push_back({std::move(what), std::move(act)}); }
    int pick(int count) { return int(_random() % unsigned(count)); }
    bool isIn(); // the player is logged in
    bool isInLobby(); // the lobby is open, and nothing covers it
    template <class V> V* find(const char* layer) { return dynamic_cast<V*>(findAny(layer, isA<V>)); }
    template <class V> int count(const char* layer) { return countAny(layer, isA<V>); }
    bool pressButton(display::Container& view, const char* name); // false if there is no enabled button with this name

    void next(); // carries out a random step and lets some time pass
    bool comeToRest(); // ends all errors and presses what leads on, until the player can play
    std::string where();

    std::string path; // all steps so far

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

// Registers the steps of a feature: const Steps steps([](Walk& walk) { if (...) walk.may("sits down", ...); });
struct Steps {
    using Offer = void (*)(Walk&);
    explicit Steps(Offer offer) { all().push_back(offer); }
    static std::vector<Offer>& all();
};
