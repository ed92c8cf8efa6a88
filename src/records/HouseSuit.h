#pragma once
#include "texts/Translation.h"
#include <array>

namespace dataModel {

// The four suits. Each player, mystery chest and key belongs to one.
struct HouseSuit {
    std::string_view id; // "HEARTS"
    int number; // used in the keys of texts
    std::string_view house; // used in the names of pictures
    std::string_view keyPicture, chestPicture;
    std::string_view chestSkin; // skin of the chest's skeleton

    static const HouseSuit* find(std::string_view id);
    static std::string friendlyName(std::string_view id) // empty if there is no such suit
    {
        const HouseSuit* suit = find(id);
        return suit ? util::i18n::Translation::get("UI", "HouseSuit_" + std::to_string(suit->number)) : std::string();
    }
};

inline constexpr std::array houseSuits{
    HouseSuit{"HEARTS", 1, "Hearts", "suitkeyheart", "suitchestheart", "red"},
    HouseSuit{"DIAMONDS", 2, "Diamonds", "suitkeydiamond", "suitchestdiamond", "blue"},
    HouseSuit{"CLUBS", 3, "Clubs", "suitkeyclubs", "suitchestclubs", "green"},
    HouseSuit{"SPADES", 4, "Spades", "suitkeyspade", "suitchestspade", "black"},
};

inline const HouseSuit* HouseSuit::find(std::string_view id)
{
    const auto found = std::ranges::find(houseSuits, id, &HouseSuit::id);
    return found == houseSuits.end() ? nullptr : &*found;
}

}
