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
struct ActivityIndicatorSignal;
struct DisplayMessagePopupSignal;
}
namespace util::i18n {
class I18NManager;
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
    void disablePlayerUpdate(bool isDisabled) override;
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
    void start() override;

protected:
    // The options of a request.
    struct Manner {
        std::function<void(const Value& answer)> own = {}; // called after the player record in the answer was applied
        BaseSignal* end = nullptr; // dispatched instead of "PlayerDataLoadedSignal", unless the request is refused
        bool isSilent = false; // "PlayerDataLoadedSignal" isn't dispatched
        bool knowsUser = true; // the answer may contain the user's app associations
        bool isRefresh = false; // another request may replace this one; all others are always completed
        bool isSetting = false; // only the newest one counts
        bool isQuiet = false; // the player doesn't know of it
        bool mayFail = false; // the player sees no error message
        // The server executes it only once, even if it is sent again; false: only reads, and always needs the latest data.
        bool isAction = true;
    };
    void ask(const std::string& path, Fields, Manner);
    void ask(const std::string& path, Fields fields = {}) { ask(path, std::move(fields), Manner()); }
    virtual void recordApplied(const Value&) { } // called after the player model was updated with the record
    void onRefusal(const std::string& path, const dataModel::Response&) override;
    void postConstruct() override;

private:
    bool apply(const Value& answer); // returns false if the answer contains no player record
    void playerDataArrived();
    bool isFresh() const; // the server has answered within the last seconds
    void updateSince(double time);
    void sessionEnded();
    void saveSettings(Manner);
    void saveAgain(); // what the player has set while the session ended
    void giftSent(const Value& answer);
    double socialCount(const char* counter) const;
    void handle(const Value& answer, const Manner&);
    void localeChanged();
    void tellLocale();

    Inject<Time> _time;
    Inject<model::LoginModel> _login;
    Inject<model::IEncryptedStorage> _storage;
    Inject<StatsController> _stats;
    Inject<dataModel::User> _user;
    InjectOptional<signals::ActivityIndicatorSignal> _activityIndicator;
    InjectOptional<IAdjustService> _adjust;
    InjectOptional<view::SharedContext> _layouts;
    InjectOptional<util::i18n::I18NManager> _texts;
    InjectOptional<ITranslationService> _translations;
    InjectOptional<BaseSignal> _translationsLoaded{"TranslationsLoadedSignal"};
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::PlayerEventModel> _playerEvents;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<BaseSignal> _initializeSettings{"InitializePlayerSettingsSignal"}, _freeChipsToaster{"ClaimFreeChipsToasterSignal"},
        _playerDataLoaded{"PlayerDataLoadedSignal"}, _requestsLoaded{"viral_requests_loaded"},
        _appLinkProcessed{"AppLinkProcessedSignal"}, _settingsSaved{"SettingsSavedSignal"},
        _mapTicketNextStage{"MapTicketNextStageSignal"}, _keySuccess{"UseMysteryChestKeySuccess"},
        _keyFailed{"UseMysteryChestKeyFailed"};

    std::map<std::string, Value> _unsaved; // settings that the server hasn't answered yet, by path
    double _lastSave = 0; // the number of the last request that has saved all settings, see AnswerOrder
    std::optional<double> _lastUpdateTime; // time of the last answer, by the kernel's clock
    double _recordAskedAt = -1; // when the request for the latest record was sent
    double _recordOrder = 0; // the number of that request, see AnswerOrder
    bool _isUpdateDisabled = false, _isUpdateDue = false; // due: was requested while updates were disabled
    // _owesRefresh: a request for the record was replaced by another one, or the last record was outdated.
    bool _isRefreshing = false, _owesRefresh = false;
};

}
