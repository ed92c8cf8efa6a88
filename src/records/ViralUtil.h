#pragma once
#include <cstdint>
#include <string_view>

// The spec ids of requests between friends.
namespace util::ViralUtil {

constexpr int32_t INVITE_REQUEST_ID = 1, CHIP_GIFT_REQUEST_ID = 2, POKE_LAPSED_REQUEST_ID = 3, GIFT_BACK_REQUEST_ID = 4,
                  FREE_CHIPS_FOR_BUY_REQUEST_ID = 9, ASK_TICKET_REQUEST_ID = 11, INVITE_FOR_TICKET_REQUEST_ID = 12,
                  SEND_TICKET_REQUEST_ID = 13, ASK_KEY_REQUEST_ID = 14, INVITE_FOR_KEY_REQUEST_ID = 15, SEND_KEY_REQUEST_ID = 16,
                  SOCIAL_SPIN_REQUEST_ID = 19, SOCIAL_BET_REQUEST_ID = 20, FREE_DRINK_REQUEST_ID = 21,
                  FREE_TOURNAMENT_ENTRY_REQUEST_ID = 22, REQUEST_CHIPS_ID = 23, REQUEST_MAP_TICKET_ID = 24,
                  SENT_MAP_TICKET_ID = 25;

// The names of gifts and requests that dialogs use.
constexpr const char *CHIP_GIFT = "chipGift", *SOCIAL_SPIN_GIFT = "socialSpin", *BLACKJACK_HAND_GIFT = "blackjackHand",
                     *DRINK_GIFT = "drink", *TOURNAMENT_ENTRY_GIFT = "tournamentEntry", *REQUEST_CHIPS = "requestChips",
                     *REQUEST_MAP_TICKET = "requestMapTicket";

constexpr int32_t requestIdOf(std::string_view giftKey) // 0 for an unknown name
{
    constexpr struct {
        std::string_view key;
        int32_t request;
    } all[] = {{CHIP_GIFT, CHIP_GIFT_REQUEST_ID}, {SOCIAL_SPIN_GIFT, SOCIAL_SPIN_REQUEST_ID},
        {BLACKJACK_HAND_GIFT, SOCIAL_BET_REQUEST_ID}, {DRINK_GIFT, FREE_DRINK_REQUEST_ID},
        {TOURNAMENT_ENTRY_GIFT, FREE_TOURNAMENT_ENTRY_REQUEST_ID}, {REQUEST_CHIPS, REQUEST_CHIPS_ID},
        {REQUEST_MAP_TICKET, REQUEST_MAP_TICKET_ID}};
    for (const auto& [key, request] : all) {
        if (key == giftKey)
            return request;
    }
    return 0;
}

}
