#pragma once
#include "doors/Accounts.h"
#include "player/BasePlayerService.h"
#include "videoPoker/VideoPokerData.h"

namespace service {

// Requests of the video poker machines. The answers arrive through the three signals below.
class IVideoPokerService {
public:
    virtual ~IVideoPokerService() = default;
    virtual void deal(int32_t specId, int32_t lineBet, int32_t lines) = 0;
    // Replaces the cards at these places, counted from 0. With anticipation, the answer may contain anticipateAt.
    virtual void draw(int32_t specId, const std::vector<int32_t>& discard, bool anticipation) = 0;
};

struct VideoPokerDealt : Signal<const dataModel::DealResponse&> { }; // "VideoPokerDealResponse"
struct VideoPokerDrawn : Signal<const dataModel::DrawResponse&> { }; // "VideoPokerDrawResponse"
struct VideoPokerFailed : Signal<const std::string&> { }; // "VideoPokerFailureResponse": the server's message, may be empty

class VideoPokerService : public BasePlayerService, public IVideoPokerService {
public:
    VideoPokerService() { repeatsRequests = true; } // a lost answer must not cost a second bet
    void deal(int32_t specId, int32_t lineBet, int32_t lines) override;
    void draw(int32_t specId, const std::vector<int32_t>& discard, bool anticipation) override;

protected:
    virtual const char* dealPath() const { return "videopoker/deal"; }
    virtual const char* drawPath() const { return "videopoker/draw"; }

private:
    void onRefusal(const std::string&, const dataModel::Response&) override { } // the game tells it
    void dealt(const dataModel::DealResponse& answer);
    void drawn(const dataModel::DrawResponse& answer);
    template <class S, class R> void tell(S&, const R& answer);

    Inject<IPlayerService> _players;
    Inject<VideoPokerDealt> _dealt{"VideoPokerDealResponse"};
    Inject<VideoPokerDrawn> _drawn{"VideoPokerDrawResponse"};
    Inject<VideoPokerFailed> _failed{"VideoPokerFailureResponse"};
};

// For tests of the game at a developer's desk: bind it to IVideoPokerService instead.
class DesktopVideoPokerService : public VideoPokerService {
    const char* dealPath() const override { return "videopoker/testDeal"; }
    const char* drawPath() const override { return "videopoker/testDraw"; }
};

}
