#pragma once
#include "core/Dependency.h"
#include <cstdint>
#include <string>
#include <vector>

class Value;

namespace dataModel::social {
class SendGiftData;
}

namespace service {

// Requests about the player's own account. Any answer of the server may contain a new player record; "PlayerDataLoadedSignal"
// is dispatched when one has arrived, but not for saved settings ("SettingsSavedSignal") and bought items
// ("MapTicketNextStageSignal"). As a Dependency it lets views wait for the first record as they wait for a file.
class IPlayerService : public resources::Dependency {
public:
    // Asks for the player record, but not within three seconds after an answer to any of these requests.
    virtual void updatePlayerData(bool includeTimezoneOffset = false) = 0;
    virtual void forceUpdatePlayerData() = 0;
    virtual void updatePlayerDataWhenReady() = 0; // sent when no other request is running
    virtual void disablePlayerUpdate(bool) = 0; // stops automatic updates while the inbox is open
    virtual void setPlayerDataFromLogin(const Value& answer) = 0; // the login's answer contains the first record
    virtual void checkPlayerEvents() = 0; // asks for new player events, without the record

    virtual void savePlayerSettings() = 0;
    virtual void setLocale(const std::string& localeId) = 0; // reloads the game in that language
    virtual void updateCustomProfileFields(const std::string& location, const std::string& birthday, const std::string& status)
        = 0;
    virtual void getEmailOptout() = 0;
    virtual void setEmailOptout(bool optOut) = 0;

    virtual void claimFreeChips(bool asPending) = 0; // asPending: the chips go to the inbox
    virtual void redeemInventory(const std::string& inventory, int32_t specId, int32_t count, int32_t minInvent) = 0;
    virtual void buyInventory(const std::string& inventory, int32_t specId, const std::string& currencyType) = 0;

    // Requests about other players; kesId is a player's id at the game server.
    virtual void sendGift(const dataModel::social::SendGiftData&) = 0;
    virtual void sendInGameGift(const dataModel::social::SendGiftData&) = 0;
    virtual void blockUser(const std::string& kesId) = 0;
    virtual void followUser(const std::string& kesId, bool follow) = 0;
    virtual void directMessage(const std::string& kesId, const std::string& message = {}) = 0;
    virtual void useMysteryChestKey(const std::string& recipientId, const std::string& suit, uint32_t keyNumber) = 0;
    virtual void testBeg() = 0; // for developers: acts as if a friend had asked for chips

    // Tells the server what the player has already seen or done.
    virtual void updateViewedMOTDs(const std::vector<uint32_t>& ids) = 0;
    virtual void seenAutoPopInviteMFS() = 0;
    virtual void setAppRatingPromptElligibility(bool elligible) = 0;
    virtual void requestIpadDownloadLink() = 0;
    virtual void appLink(const std::string& appLink, const std::string& sig) = 0; // always ends in "AppLinkProcessedSignal"
};

// Requests that only this game has, beside those of IPlayerService.
class IQLVSlotsPlayerService {
public:
    virtual ~IQLVSlotsPlayerService() = default;
    virtual void claimBustOutChips() = 0;
    virtual void useTicket(int32_t themeId) = 0; // opens a city of blackjack tables
    virtual void buyTicket(int32_t themeId) = 0;
    virtual void buyUnlockChest(int32_t questId) = 0; // ends in "UnlockChestAcquiredSignal"

    // For servers that let developers give themselves something. This game's server doesn't, so nothing is sent.
    virtual void addXp(int32_t /*amount*/) { }
    virtual void addVip(int32_t /*amount*/) { }
    virtual void reUpChips(int32_t /*amount*/ = 100000) { }
    virtual void reUpZolts(int32_t /*amount*/ = 50) { }
    virtual void reUpVictoryTokens(int32_t /*amount*/ = 1) { }
    virtual void reUpTournamentEntryTokens(int32_t /*amount*/ = 1) { }
    virtual void reUpSNGEntry(int32_t /*amount*/ = 1) { }
};

}
