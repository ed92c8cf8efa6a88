#pragma once
#include "doors/Accounts.h"
#include "player/BasePlayerService.h"

class Time;

namespace dataModel {
struct User;
}
namespace model {
class DelayedEventsModel;
class IEncryptedStorage;
class LoginModel;
class PlayerEventModel;
class PreloaderProgressTracker;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace view {
class SharedContext;
}

namespace service {

class IAdjustService;
class ITranslationService;
class StatsController;

class PlayerService : public BasePlayerService, public IPlayerService {
public:
    void updatePlayerData(bool includeTimezoneOffset = false) override;
    void forceUpdatePlayerData() override;
    void updatePlayerDataWhenReady() override;
    void disablePlayerUpdate(bool isDisabled) override { _isUpdateDisabled = isDisabled; }
    void setPlayerDataFromLogin(const Value& answer) override;
    void checkPlayerEvents() override;

    void savePlayerSettings() override;
    void setLocale(const std::string& localeId) override;
    void updateCustomProfileFields(const std::string& location, const std::string& birthday, const std::string& status) override;
    void getEmailOptout() override;
    void setEmailOptout(bool optOut) override;

    void claimFreeChips(bool asPending) override;
    void redeemInventory(const std::string& inventory, int32_t specId, int32_t count, int32_t minInvent) override;
    void buyInventory(const std::string& inventory, int32_t specId, const std::string& currencyType) override;

    void sendGift(const dataModel::social::SendGiftData&) override;
    void sendInGameGift(const dataModel::social::SendGiftData&) override;
    void blockUser(const std::string& kesId) override;
    void followUser(const std::string& kesId, bool follow) override;
    void directMessage(const std::string& kesId, const std::string& message) override;
    void useMysteryChestKey(const std::string& recipientId, const std::string& suit, uint32_t keyNumber) override;
    void testBeg() override;

    void updateViewedMOTDs(const std::vector<uint32_t>& ids) override;
    void seenAutoPopInviteMFS() override;
    void setAppRatingPromptElligibility(bool elligible) override;
    void requestIpadDownloadLink() override;
    void appLink(const std::string& appLink, const std::string& sig) override;

    bool isReady() const override { return _lastUpdateTime.has_value(); }
    BaseSignal& onReady() override { return *_playerDataLoaded; }

protected:
    // What is special about one request.
    struct Manner {
        std::function<void(const Value& answer)> own = {}; // once the record is applied
        BaseSignal* end = nullptr; // in place of "PlayerDataLoadedSignal", unless the request is refused
        bool isSilent = false; // nothing is told at the end
        bool knowsUser = true; // the answer may tell about the user's apps
        bool isRefresh = false; // another request may take its place; all others are carried through
        bool isQuiet = false;
        bool mayFail = false; // then the player is not bothered
        bool isAction = true; // done once, however often it is sent; what only reads always wants the latest
    };
    void ask(const std::string& path, Fields, Manner);
    void ask(const std::string& path, Fields fields = {}) { ask(path, std::move(fields), Manner()); }
    virtual void recordApplied(const Value&) { } // the player's record, after the model has taken it
    void postConstruct() override;

private:
    bool apply(const Value& answer); // false: it brings no record
    void playerDataArrived();
    bool isFresh() const; // the record: nobody needs to ask again
    void giftSent(const Value& answer);
    void showRefusal(const char* title, const std::string& message);
    double socialCount(const char* counter) const;
    void handle(const Value& answer, const Manner&);
    void localeChanged();
    void tellLocale();

    Inject<Time> _time;
    Inject<model::LoginModel> _login;
    Inject<model::IEncryptedStorage> _storage;
    Inject<StatsController> _stats;
    Inject<dataModel::User> _user;
    InjectOptional<IAdjustService> _adjust;
    InjectOptional<view::SharedContext> _layouts;
    InjectOptional<ITranslationService> _translations;
    InjectOptional<BaseSignal> _translationsLoaded{"TranslationsLoadedSignal"};
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::PlayerEventModel> _playerEvents;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<signals::DisplayMessagePopupSignal> _displayMessagePopup;
    Inject<BaseSignal> _initializeSettings{"InitializePlayerSettingsSignal"}, _freeChipsToaster{"ClaimFreeChipsToasterSignal"},
        _playerDataLoaded{"PlayerDataLoadedSignal"}, _requestsLoaded{"viral_requests_loaded"},
        _appLinkProcessed{"AppLinkProcessedSignal"}, _mapTicketNextStage{"MapTicketNextStageSignal"},
        _keySuccess{"UseMysteryChestKeySuccess"}, _keyFailed{"UseMysteryChestKeyFailed"};

    std::optional<double> _lastUpdateTime; // seconds of the running game
    bool _isUpdateDisabled = false;
    bool _isRefreshing = false, _owesRefresh = false; // the whole record
};

}
