#pragma once
#include <string>
#include <string_view>

namespace enums {

// The server's names of all statistics about a player.
struct ProfileStat {
    static std::string getTitle(std::string_view key); // in the player's language

    static constexpr const char *HANDS_PLAYED = "HANDS_PLAYED", *WIN_LOSS_PERCENTAGE_50_HANDS = "WIN_LOSS_PERCENTAGE_50_HANDS",
                                *LOSSES_OVER_50_HANDS = "LOSSES_OVER_50_HANDS", *WINS_OVER_50_HANDS = "WINS_OVER_50_HANDS",
                                *HIGHEST_CHIP_BALANCE = "HIGHEST_CHIP_BALANCE", *WIN_RATIO = "WIN_RATIO",
                                *HAND_WIN_RATIO = "HAND_WIN_RATIO", *WINNINGS = "WINNINGS", *DAYS_PLAYED = "DAYS_PLAYED",
                                *QUESTS_COMPLETED = "QUESTS_COMPLETED", *TOTAL_QUESTS = "TOTAL_QUESTS",
                                *CASINOS_UNLOCKED = "CASINOS_UNLOCKED", *FAVORITE_CASINO_BY_HANDS = "FAVORITE_CASINO_BY_HANDS",
                                *ACHIEVEMENTS_COMPLETED = "ACHIEVEMENTS_COMPLETED", *TOTAL_ACHIEVEMENTS = "TOTAL_ACHIEVEMENTS",
                                *TOTAL_CASINOS = "TOTAL_CASINOS",
                                *COLLECTIONS_COLLECTIBLE_EARNED = "COLLECTIONS_COLLECTIBLE_EARNED",
                                *COLLECTIONS_COLLECTION_EARNED = "COLLECTIONS_COLLECTION_EARNED";

    // Friends and free chips
    static constexpr const char *FREE_CHIPS = "FREE_CHIPS", *CHIPS_FROM_FRIENDS = "CHIPS_FROM_FRIENDS",
                                *NUMBER_OF_FRIENDS = "NUMBER_OF_FRIENDS", *NUMBER_OF_INVITES = "NUMBER_OF_INVITES",
                                *CHIPS_FROM_FEEDS = "CHIPS_FROM_FEEDS", *CHIPS_FROM_MYSTERY_BOXES = "CHIPS_FROM_MYSTERY_BOXES",
                                *MYSTERY_BOXES_OPENED = "MYSTERY_BOXES_OPENED", *TOTAL_FRIEND_CHIPS = "TOTAL_FRIEND_CHIPS",
                                *CHIPS_FROM_FOUR_HOUR = "CHIPS_FROM_FOUR_HOUR", *CHIPS_FROM_EMAIL = "CHIPS_FROM_EMAIL",
                                *CHIPS_FROM_DAILY_SPIN = "CHIPS_FROM_DAILY_SPIN";

    // Blackjack
    static constexpr const char *HANDS_DEALT = "HANDS_DEALT", *TOTAL_BLACKJACKS = "TOTAL_BLACKJACKS", *TOTAL_WINS = "TOTAL_WINS",
                                *TOTAL_LOSSES = "TOTAL_LOSSES", *TOTAL_PUSHES = "TOTAL_PUSHES", *TOTAL_BUSTS = "TOTAL_BUSTS",
                                *TOTAL_SURRENDERS = "TOTAL_SURRENDERS", *TOTAL_DOUBLE_DOWNS = "TOTAL_DOUBLE_DOWNS",
                                *DOUBLE_DOWN_WINS = "DOUBLE_DOWN_WINS", *TOTAL_SPLITS = "TOTAL_SPLITS",
                                *ON_STRATEGY_RATIO = "ON_STRATEGY_RATIO", *BJ_LARGEST_PAYOUT = "BJ_LARGEST_PAYOUT";

    // Poker
    static constexpr const char *TOTAL_ALLINS = "TOTAL_ALLINS", *TOTAL_FOLDS = "TOTAL_FOLDS", *TOTAL_CALLS = "TOTAL_CALLS",
                                *TOTAL_CHECKS = "TOTAL_CHECKS", *TOTAL_BETS = "TOTAL_BETS", *TOTAL_RAISES = "TOTAL_RAISES",
                                *TOTAL_SNG_WINS = "TOTAL_SNG_WINS";
    static constexpr const char *POKER_ROUNDS_PLAYED
        = "POKER_ROUNDS_PLAYED",
        *POKER_WINS_OVER_50_HANDS = "POKER_WINS_OVER_50_HANDS", *POKER_LOSSES_OVER_50_HANDS = "POKER_LOSSES_OVER_50_HANDS",
        *POKER_WIN_LOSS_PERCENTAGE_50_HANDS = "POKER_WIN_LOSS_PERCENTAGE_50_HANDS", *POKER_WIN_RATIO = "POKER_WIN_RATIO",
        *POKER_TOTAL_WINS = "POKER_TOTAL_WINS", *POKER_TOTAL_LOSSES = "POKER_TOTAL_LOSSES", *POKER_ALLINS = "POKER_ALLINS",
        *POKER_BET = "POKER_BET", *POKER_CALL = "POKER_CALL", *POKER_CHECK = "POKER_CHECK", *POKER_FOLD = "POKER_FOLD",
        *POKER_FUND = "POKER_FUND", *POKER_RAISE = "POKER_RAISE", *POKER_TOURNAMENT_1ST_PLACE = "POKER_TOURNAMENT_1ST_PLACE";

    // Slot machines
    static constexpr const char *SLOTS_SPINS = "SLOTS_SPINS", *SLOTS_PAYOUT = "SLOTS_PAYOUT",
                                *SLOTS_FREE_SPINS = "SLOTS_FREE_SPINS", *SLOTS_SOCIAL_SPINS = "SLOTS_SOCIAL_SPINS",
                                *SLOTS_BONUS_GAMES = "SLOTS_BONUS_GAMES", *SLOTS_MATCH_5 = "SLOTS_MATCH_5",
                                *SLOTS_MATCH_4 = "SLOTS_MATCH_4", *SLOTS_MATCH_3 = "SLOTS_MATCH_3",
                                *SLOTS_WIN_10X = "SLOTS_WIN_10X", *SLOTS_WIN_5X = "SLOTS_WIN_5X", *SLOTS_WIN_2X = "SLOTS_WIN_2X",
                                *SLOTS_WINS = "SLOTS_WINS", *SLOTS_LARGEST_PAYOUT = "SLOTS_LARGEST_PAYOUT",
                                *SLOTS_PROGRESSIVE_WIN = "SLOTS_PROGRESSIVE_WIN";

    // Leaderboards
    static constexpr const char *DAYS_IN_TOP_TEN = "DAYS_IN_TOP_TEN", *DAYS_IN_FIRST_PLACE = "DAYS_IN_FIRST_PLACE",
                                *DAYS_IN_SECOND_PLACE = "DAYS_IN_SECOND_PLACE", *DAYS_IN_THIRD_PLACE = "DAYS_IN_THIRD_PLACE",
                                *SLOTS_DAYS_IN_TOP_TEN = "SLOTS_DAYS_IN_TOP_TEN",
                                *SLOTS_DAYS_IN_FIRST_PLACE = "SLOTS_DAYS_IN_FIRST_PLACE",
                                *SLOTS_DAYS_IN_SECOND_PLACE = "SLOTS_DAYS_IN_SECOND_PLACE",
                                *SLOTS_DAYS_IN_THIRD_PLACE = "SLOTS_DAYS_IN_THIRD_PLACE";
};

}
