#pragma once
#include <cstdint>

// Codes that the parts of the poker table exchange, and names that the server uses.
namespace constants::poker {

namespace PokerEnums {

// Categories of stakes, for the lobby's filter.
constexpr uint32_t STAKECAT_MICRO = 0, STAKECAT_SMALL = 1, STAKECAT_MEDIUM = 2, STAKECAT_HIGH = 3, STAKECAT_NOSEBLEED = 4;

// Actions chosen before the player's turn, one bit per button.
constexpr uint32_t ACT_NONE = 0, ACT_CHECK = 1, ACT_CHECKFOLD = 2, ACT_FOLD = 4, ACT_CALL = 8, ACT_CALLANY = 16;

// The last action of a seat. The label is the text of the same name.
constexpr uint32_t SEATACT_NONE = 0, SEATACT_CHECK = 1, SEATACT_FOLD = 2, SEATACT_CALL = 4, SEATACT_BET = 8,
                   SEATACT_BLINDBIG = 16, SEATACT_BLINDSMALL = 32, SEATACT_RAISE = 64, SEATACT_ALLIN = 128,
                   SEATACT_JUSTJOINED = 256;

constexpr uint32_t GAMESTATUS_NONE = 0, GAMESTATUS_DEALING = 1, GAMESTATUS_SHUFFLING = 2, GAMESTATUS_WAITINGNXTRND = 4,
                   GAMESTATUS_WAITINGNXTRNDTOURNAMENT = 8, GAMESTATUS_OBSERVING = 16, GAMESTATUS_LEAVING = 32;

// States of the player's action buttons.
constexpr int32_t ACTSTATE_IDLE = 0, ACTSTATE_PREACTION = 1, ACTSTATE_ACTION = 2, ACTSTATE_RAISE = 4, ACTSTATE_RETURNED = 8,
                  ACTSTATE_SHOWDOWN = 16, ACTSTATE_SHOWDOWN_LOCAL = 32;

constexpr int32_t RAISE_INITIATE = 0, RAISE_CONFIRM = 1, RAISE_INCREMENT = 2, RAISE_DECREMENT = 4, RAISE_HALFPOT = 8,
                  RAISE_THREEQUARTERPOT = 16, RAISE_POT = 32, RAISE_MAX = 64, RAISE_0_LEVEL = 128, RAISE_1_LEVEL = 256,
                  RAISE_2_LEVEL = 512, RAISE_3_LEVEL = 1024;

// States of a seat's two cards. Some are animations that end in another state.
constexpr int32_t POCKETCARDS_NONE = 0, POCKETCARDS_INSTANT_DEALT_NOPEEK = 1, POCKETCARDS_INSTANT_DEALT_PEEKED = 2,
                  POCKETCARDS_INSTANT_REVEALED = 4, POCKETCARDS_INSTANT_FOLD = 8, POCKETCARDS_DEAL = 16, POCKETCARDS_PEEK = 32,
                  POCKETCARDS_PEEKED = 64, POCKETCARDS_REVEAL_BOTH = 128, POCKETCARDS_REVEAL_LEFT = 256,
                  POCKETCARDS_REVEAL_RIGHT = 512, POCKETCARDS_REVEAL_NONE = 1024, POCKETCARDS_FOLD = 2048,
                  POCKETCARDS_FOLD_PEEKED = 4096, POCKETCARDS_CLEANUP = 8192;

// States of a hand, as the server names them.
constexpr const char *STATE_WAITING = "WAITING", *STATE_SHUFFLING = "SHUFFLING", *STATE_START_ROUND = "START_ROUND",
                     *STATE_SMALL_BLIND = "SMALL_BLIND", *STATE_BIG_BLIND = "BIG_BLIND",
                     *STATE_DEAL_PLAYER_CARDS = "DEAL_PLAYER_CARDS", *STATE_NORMAL_BETTING_ROUND = "NORMAL_BETTING_ROUND",
                     *STATE_RAISE_BETTING_ROUND = "RAISE_BETTING_ROUND", *STATE_PLAYER_TURN = "PLAYER_TURN",
                     *STATE_END_BETTING_ROUND = "END_BETTING_ROUND", *STATE_END_ROUND = "END_ROUND";

// Whether the player has looked at their cards. "revealed": yes, and the server has sent the hand's strength.
constexpr const char *NO_PEEK = "no_peek", *PEEKED = "peeked", *REVEALED = "revealed";

// Which cards the player shows at the end of a hand.
constexpr const char *REVEAL_BOTH = "REVEAL_BOTH", *REVEAL_LEFT = "REVEAL_LEFT", *REVEAL_RIGHT = "REVEAL_RIGHT",
                     *REVEAL_NONE = "REVEAL_NONE";

}

namespace TournamentState {
constexpr const char *TOURNAMENTSTATE_STARTING = "STARTING", *TOURNAMENTSTATE_INPROGRESS = "IN_PROGRESS",
                     *TOURNAMENTSTATE_COMPLETE = "COMPLETE";
}

}
