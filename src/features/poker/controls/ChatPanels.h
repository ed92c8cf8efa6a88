#pragma once
#include "view/BaseViewMediator.h"

namespace dataModel {
struct ExtendedChatData;
}
namespace kit {
class List;
class ListCollection;
}
namespace model {
class ExtendedChatModel;
class ZAZSlotsPlayerModel;
}

namespace view {

// The last lines beside the player's picture.
class PokerMiniChatView : public BaseView {
public:
    PokerMiniChatView()
        : BaseView("poker/frontend/pokerMiniChatLayout.json")
    {
        _showActivity = false;
    }
    Signal<> openSignal; // he wants to read more, or to write
    static void describe(Describe<PokerMiniChatView>&);
};

// All lines, and a place to write.
class PokerFullChatView : public BaseView {
public:
    PokerFullChatView()
        : BaseView("poker/frontend/pokerFullChatLayout.json")
    {
        _showActivity = false;
    }
    void setVisibility(bool isShown) { visibilitySignal.dispatch(isShown); }
    Signal<bool> visibilitySignal;
    Signal<> dimQuadSignal; // he has had enough
    static void describe(Describe<PokerFullChatView>&);
};

}

namespace mediator {

class HudCurtain;

// Shows what is said and done at the table since it was opened, as far as the player wants to see it.
class PokerChatLines : public BaseViewMediator {
protected:
    void listenToLines(const char* list);
    void follow(bool isFollowing); // the newest line, as long as nobody reads older ones
    virtual void filterChanged(int) { } // one of ExtendedChatModel::View
    Inject<model::ExtendedChatModel> _chat;

private:
    struct Line {
        Ref<const dataModel::ExtendedChatData> line;
        bool isGame;
    };
    bool passes(const Line&) const;
    void add(const dataModel::ExtendedChatData&, bool isGame);
    void filter(int view);
    void showNewest();

    kit::List* _list = nullptr;
    Ref<kit::ListCollection> _shown;
    std::vector<Line> _lines;
    int _view = 0;
    Call _following;
};

class PokerMiniChatViewMediator : public PokerChatLines {
private:
    void registerListeners() override;
};

class PokerFullChatViewMediator : public PokerChatLines {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void filterChanged(int) override;
    void setVisibility(bool isShown);
    void send();

    Inject<HudCurtain> _hud;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
