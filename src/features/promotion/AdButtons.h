#pragma once
#include "promotion/LobbyAdButton.h"

namespace model {
class IDailyChallenge;
class ExperimentModel;
class IGameSpecs;
class IMasterControlProgram;
class IMFSModel;
class LoginModel;
class MOTDModel;
class ZAZSlotsPlayerModel;
}
namespace resources::resourceTypes {
class TextureResource;
}
namespace service {
class ICrossPromoService;
class IOfferWallService;
class IProductStoreService;
class StatsService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

class Injector;

// The ad buttons of the lobby. An OfferAdButton opens one of the game's own offers, given by its name.
namespace ui::controls::lobbyAdButtons {

class OfferAdButton : public LobbyAdButton {
protected:
    OfferAdButton(std::string layout, const char* offer)
        : LobbyAdButton(std::move(layout))
        , _offer(offer)
    {
    }
    void onClickMainButton() override { show(_offer); }
    void show(const char* offer);
    InjectOptional<view::IInterstitialManager> _offers;

private:
    const char* const _offer;
};

class BuyChipsAdButton : public OfferAdButton {
public:
    BuyChipsAdButton()
        : OfferAdButton("lobby/buyChipsAdButtonLayout.json", "buyChips")
    {
    }
};

class BuyDrinksAdButton : public OfferAdButton {
public:
    BuyDrinksAdButton()
        : OfferAdButton("lobby/buyDrinksAdButtonLayout.json", "buyDrinks")
    {
    }
};

// Friends

class FriendsAdButton : public OfferAdButton {
protected:
    using OfferAdButton::OfferAdButton;
    bool mayInvite() const;
    bool hasGiftableFriends() const;
    bool hasRequestableFriends() const;

private:
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    InjectOptional<model::IMFSModel> _friends;
};

class InviteFriendsAdButton : public FriendsAdButton {
public:
    InviteFriendsAdButton()
        : FriendsAdButton("lobby/inviteFriendsAdButtonLayout.json", "inviteFriends")
    {
    }
    bool canBeDisplayed() override { return mayInvite(); }
};

class SendGiftsAdButton : public FriendsAdButton {
public:
    SendGiftsAdButton()
        : FriendsAdButton("lobby/sendGiftsAdButtonLayout.json", "sendGifts")
    {
    }
    bool canBeDisplayed() override { return hasGiftableFriends() || hasRequestableFriends(); }
};

// Dialogs

class CrossPromoAdButton : public LobbyAdButton {
public:
    CrossPromoAdButton()
        : LobbyAdButton("lobby/freeChipsAdButtonLayout.json")
    {
    }
    bool canBeDisplayed() override;

private:
    void onClickMainButton() override;
    InjectOptional<service::ICrossPromoService> _campaigns;
    InjectOptional<service::IOfferWallService> _wall;
    Inject<view::PopupManager> _popups;
};

class MOTDAdButton : public LobbyAdButton {
public:
    MOTDAdButton()
        : LobbyAdButton("lobby/motdsAdButtonLayout.json")
    {
    }

private:
    void onClickMainButton() override;
    Inject<model::MOTDModel> _messages;
    Inject<view::PopupManager> _popups;
};

class TournamentAdButton : public LobbyAdButton {
public:
    bool canBeDisplayed() override;

private:
    void postConstruct() override;
    void addCustomLayoutComplete() override { setUp(); }
    void setUp();
    void showTokens();
    void onClickMainButton() override;

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
    InjectOptional<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

class DailyChallengeAdButton : public OfferAdButton {
public:
    DailyChallengeAdButton()
        : OfferAdButton("lobby/dailyChallengeAdButtonLayout.json", "dailyChallenge")
    {
    }
    bool canBeDisplayed() override;
    void displayButton() override;

private:
    void addCustomLayoutComplete() override { showProgress(); }
    void showProgress();

    Inject<model::ExperimentModel> _experiments;
    InjectOptional<model::IDailyChallenge> _challenge;
};

class MysteryBoxAdButton : public LobbyAdButton {
public:
    MysteryBoxAdButton()
        : LobbyAdButton("lobby/mysteryBoxAdButtonLayout.json")
    {
    }
};

// Free chips

class FreeChipsCollectAdButton : public LobbyAdButton {
public:
    FreeChipsCollectAdButton()
        : LobbyAdButton("lobby/freeChipsCollectAdButtonLayout.json")
    {
    }
    bool canBeDisplayed() override;

private:
    void onClickMainButton() override;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _claim{"ClaimFreeChipsCommandSignal"};
};

// Shows a countdown, and disappears when the time is over.
class CountdownAdButton : public LobbyAdButton {
public:
    void displayButton() override;

protected:
    static constexpr double shortest = 500; // milliseconds; with less time left, the countdown has ended
    CountdownAdButton(std::string layout, const char* label)
        : LobbyAdButton(std::move(layout))
        , _label(label)
    {
    }
    virtual std::optional<double> timeLeft() const = 0; // milliseconds; unset: there is no countdown
    virtual void ended() { }
    bool hasPlayer() const;
    Inject<model::ZAZSlotsPlayerModel> _player;

private:
    void addCustomLayoutComplete() override;
    void update();

    const char* const _label;
    Call _clock;
    bool _isRunning = false;
    InjectOptional<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

class FreeChipsCountdownAdButton : public CountdownAdButton {
public:
    FreeChipsCountdownAdButton()
        : CountdownAdButton("lobby/freeChipsCountdownAdButtonLayout.json", "availableInTime")
    {
    }
    bool canBeDisplayed() override;

private:
    std::optional<double> timeLeft() const override;
    void onClickMainButton() override;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

// Sales. The player's package bonuses contain their end.
class SaleAdButton : public CountdownAdButton {
protected:
    SaleAdButton(std::string layout, const char* dialog)
        : CountdownAdButton(std::move(layout), "availableForTime")
        , _dialog(dialog)
    {
    }
    bool isLive() const; // there is enough time left to show the button
    void hold(Date expiration); // keeps the latest expiration
    void openDialog();
    std::optional<double> timeLeft() const override;

private:
    void onClickMainButton() override { openDialog(); }
    Date _discountExpiration;
    const char* const _dialog;
    Inject<Injector> _injector;
    Inject<processes::ProcessManager> _time;
};

class OneProductSaleAdButton : public SaleAdButton {
public:
    OneProductSaleAdButton()
        : SaleAdButton("lobby/OneProductSaleAdButtonLayout.json", "DisplayOneProductSaleDialog")
    {
    }
    bool canBeDisplayed() override;

private:
    void ended() override;
    InjectOptional<service::IProductStoreService> _store;
    InjectOptional<view::IInterstitialManager> _offers;
};

}

namespace ui::controls {

class BustOutSaleAdButton : public lobbyAdButtons::SaleAdButton {
public:
    BustOutSaleAdButton()
        : SaleAdButton("bustOutSaleAdButtonLayout.json", "DisplayBustOutDialog")
    {
    }
    bool canBeDisplayed() override;

private:
    void ended() override;
};

class HotDealAdButton : public lobbyAdButtons::OfferAdButton {
public:
    HotDealAdButton()
        : OfferAdButton("hotDealAdButtonLayout.json", "holidaySale")
    {
    }
    bool canBeDisplayed() override;
};

class BiggestWinsAdButton : public lobbyAdButtons::LobbyAdButton {
public:
    BiggestWinsAdButton()
        : LobbyAdButton("biggestWinsAdButtonLayout.json")
    {
    }
};

class PlayersClubAdButton : public lobbyAdButtons::LobbyAdButton {
public:
    PlayersClubAdButton()
        : LobbyAdButton("playersClubAdButtonLayout.json")
    {
    }
    void displayButton() override;

private:
    void registerResources(resources::ResourceBundle&) override { addTextureAtlasReferences({"Vip/PC_Badge_Bronze"}); }
    void addCustomLayoutComplete() override { showBadge(); }
    void showBadge();
    void onClickMainButton() override;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

// Shows one of the players with the highest winnings of the last hour.
class LeaderBoardAdButton : public lobbyAdButtons::LobbyAdButton {
public:
    LeaderBoardAdButton()
        : LobbyAdButton("leaderBoardAdButtonLayout.json")
    {
    }
    bool canBeDisplayed() override;

private:
    void addCustomLayoutComplete() override { showMover(); }
    void displayButton() override;
    void onClickMainButton() override;
    std::string gameType() const;
    void showMover();

    bool _isFilled = false;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::StatsService> _profiles;
};

// A button whose type is set in the layout, one of six.
class BasicLobbyAdButton : public lobbyAdButtons::FriendsAdButton {
public:
    static constexpr const char *SEND_GIFTS_BUTTON = "sendGifts", *INVITE_FRIENDS_BUTTON = "inviteFriends",
                                *BUY_DRINKS_BUTTON = "buyDrinks", *MOTD_BUTTON = "motd", *BUY_CHIPS_BUTTON = "buyChips",
                                *ONE_PRODUCT_SALE_BUTTON = "oneProductSale";
    BasicLobbyAdButton()
        : FriendsAdButton("", "")
    {
    }
    const std::string& buttonType() const { return _buttonType; }
    void setButtonType(const std::string&);
    bool canBeDisplayed() override;
    static void describe(Describe<BasicLobbyAdButton>&);

private:
    void onClickMainButton() override;
    std::string _buttonType;
    Inject<model::MOTDModel> _messages;
    Inject<view::PopupManager> _popups;
};

}
