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

// The player's own data at the game server. Any answer may bring a new record of the player; "PlayerDataLoadedSignal" tells it.
// Views may wait for the first one, as for a file.
class IPlayerService : public resources::Dependency {
public:
    // The record. Asked for again within three seconds of any answer it does not go out.
    virtual void updatePlayerData(bool includeTimezoneOffset = false) = 0;
    virtual void forceUpdatePlayerData() = 0;
    virtual void updatePlayerDataWhenReady() = 0; // once nothing else is under way
    virtual void disablePlayerUpdate(bool) = 0; // while the inbox is open
    virtual void setPlayerDataFromLogin(const Value& answer) = 0; // it came with the login
    virtual void checkPlayerEvents() = 0; // only whether something has happened

    virtual void savePlayerSettings() = 0;
    virtual void setLocale(const std::string& localeId) = 0; // the game then starts again in that language
    virtual void updateCustomProfileFields(const std::string& location, const std::string& birthday, const std::string& status)
        = 0;
    virtual void getEmailOptout() = 0;
    virtual void setEmailOptout(bool optOut) = 0;

    virtual void claimFreeChips(bool asPending) = 0; // into the inbox
    virtual void redeemInventory(const std::string& inventory, int32_t specId, int32_t count, int32_t minInvent) = 0;
    virtual void buyInventory(const std::string& inventory, int32_t specId, const std::string& currencyType) = 0;

    // Other players, by their ids.
    virtual void sendGift(const dataModel::social::SendGiftData&) = 0;
    virtual void sendInGameGift(const dataModel::social::SendGiftData&) = 0;
    virtual void blockUser(const std::string& kesId) = 0;
    virtual void followUser(const std::string& kesId, bool follow) = 0;
    virtual void directMessage(const std::string& kesId, const std::string& message = {}) = 0;
    virtual void useMysteryChestKey(const std::string& recipientId, const std::string& suit, uint32_t keyNumber) = 0;
    virtual void testBeg() = 0; // as if a friend had asked for chips

    // What has been shown.
    virtual void updateViewedMOTDs(const std::vector<uint32_t>& ids) = 0;
    virtual void seenAutoPopInviteMFS() = 0;
    virtual void setAppRatingPromptElligibility(bool elligible) = 0;
    virtual void requestIpadDownloadLink() = 0;
    virtual void appLink(const std::string& appLink, const std::string& sig) = 0; // always ends in "AppLinkProcessedSignal"
};

// And what only this casino has.
class IQLVSlotsPlayerService {
public:
    virtual ~IQLVSlotsPlayerService() = default;
    virtual void claimBustOutChips() = 0;
    virtual void useTicket(int32_t themeId) = 0; // to a city of blackjack tables
    virtual void buyTicket(int32_t themeId) = 0;
    virtual void buyUnlockChest(int32_t questId) = 0; // ends in "UnlockChestAcquiredSignal"
};

}
