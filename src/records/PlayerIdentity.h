#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "records/IDataModel.h"
#include "records/Login.h"

namespace dataModel::spec {
struct SpecReference;
}

namespace dataModel {

struct Drink;

// A player as others see him.
struct PlayerIdentity : Record, IDataModel {
    static constexpr std::string_view HOUSE_SUIT[] = {"HEARTS", "DIAMONDS", "CLUBS", "SPADES"};

    std::string userId = "0"; // a bot's begins with "-"
    std::string lastName, imageUrl;
    std::string network, platform, networkUserId; // one of enums::Network; his id there
    std::string locale, houseSuit;
    Date lastLogin;
    Ref<const Login> currentLogin;
    bool _online = false;
    int32_t hoursSinceLogin = 0;

    // Guests are "Guest", whatever name they were given.
    std::string firstName() const { return shown(_firstName); }
    std::string fullName() const { return shown(_fullName); }
    std::string abbreviatedName() const; // "Max P."
    void setFirstName(std::string name) { _firstName = std::move(name); }
    void setFullName(std::string name) { _fullName = std::move(name); }

    bool isLoggedInAsGuest() const;
    bool isBot() const { return userId.starts_with('-'); }
    bool hasImageUrl() const { return !imageUrl.empty(); }
    std::string getHouseSuit() const; // bots have one too
    void computeHoursSinceLogin(double serverTime); // epoch milliseconds
    // The picture that belongs to an e-mail address, at the avatar service with that address.
    static std::string getGravatarImage(std::string_view service, std::string_view email);

    Ref<PlayerIdentity> clone() const; // without what changes from hour to hour
    virtual std::string toString() const { return firstName() + ":" + userId; }
    static void describe(Describe<PlayerIdentity>&);

private:
    std::string shown(const std::string& name) const { return isLoggedInAsGuest() ? "Guest" : name; }
    std::string _firstName, _fullName;
};

// A friend, or whoever's profile is open.
struct PlayerSummary : PlayerIdentity {
    static constexpr const char *ONLINE = "online", *OFFLINE = "offline", *INVITE = "invite"; // the last doesn't play yet
    static constexpr const char *PROFILE_CUSTOM_TEXT_BIRTHDAY = "BIRTHDAY", *PROFILE_CUSTOM_TEXT_LOCATION = "LOCATION",
                                *PROFILE_CUSTOM_TEXT_STATUS = "STATUS";

    std::string status; // one of the three
    bool suggestedBuddy = false;
    double chips = 0, xp = 0;
    uint32_t level = 0;
    int32_t vipPoints = 0;
    Dictionary<int32_t, Date> viralsSent; // the last request of each kind to this friend
    int32_t tableSpecId = -1; // the game that the friend is at
    std::string gameSpecClass;
    bool profileIsPrivate = false;
    std::vector<std::string> availableGifts; // "chipGift", "socialSpin", "drink" ...
    std::string availableGiftName; // the first of them
    double inboundViralCTR = unset, outboundViralCTR = unset; // how often requests are answered
    int32_t unopenedMysteryChests = 0;
    Dictionary<std::string, std::string> profileCustomFields;
    Dictionary<std::string, double> balances; // by currency

    // Empty when the player has not said.
    std::string locationText() const { return profileText(PROFILE_CUSTOM_TEXT_LOCATION); }
    std::string birthdayText() const { return profileText(PROFILE_CUSTOM_TEXT_BIRTHDAY); }
    std::string statusText() const { return profileText(PROFILE_CUSTOM_TEXT_STATUS); }
    Date getViralSentTime(int32_t requestSpecId) const;

    // -1, 0 or 1: who may be invited, fewest chips first, then who is offline, then who is online. Two equal invitations give -1
    // both ways, so this is nothing to sort with.
    static int compare(const PlayerSummary&, const PlayerSummary&);
    static void sortForLists(std::vector<Ref<PlayerSummary>>&); // the other way round: who is online first
    static void describe(Describe<PlayerSummary>&);

private:
    std::string profileText(std::string_view name) const;
};

// Who sits at a blackjack table.
struct TablePlayer : PlayerIdentity {
    std::string tournamentClass; // "FREE", "PREMIUM", "TOKEN" or "BOT": how he got into the tournament
    int32_t tournamentEntryId = 0; // which premium entry he bought
    int32_t vipSpecId = 0;
    bool botsAllowed = true;
    std::vector<Ref<Drink>> activeDrinks;
    void removeDrink(int32_t instanceId, const spec::SpecReference&);
    static void describe(Describe<TablePlayer>&);
};

// Who sits at a table, as the lobby shows it.
struct GamePlayerIdentity : PlayerIdentity {
    double tableBalance = unset, seatNum = unset;
    std::string toString() const override;
    static void describe(Describe<GamePlayerIdentity>&);
};

// The game room that a player is in or was in.
struct GameReference : Record {
    static constexpr const char *POKER_TABLE_SPEC = "com.vuviruzuvoruz.poker.data.PokerTableSpec",
                                *TABLE_SPEC = "com.vuviruzuvoruz.rnx.data.TableSpec", // blackjack
                                    *SLOTS_SPEC = "com.vuviruzuvoruz.slots.data.SlotMachineSpec",
                                *BINGO_SPEC = "com.vuviruzuvoruz.bingo.data.BingoLocationSpec";
    std::string gameSpecClass;
    uint32_t gameSpecId = 0, gameId = 0;
    static void describe(Describe<GameReference>&);
};

}
