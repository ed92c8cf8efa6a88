#pragma once
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/BaseViewMediator.h"
#include <deque>

namespace dataModel {
struct ExtendedChatData;
}
namespace kit {
class ListCollection;
}
namespace model {
class ExtendedChatModel;
}

namespace view {

// What is said and done at a hold'em table, the newest line at the end. There it stays unless a finger is on the list.
class PokerChatPanel : public BaseView {
public:
    ui::controls::ZAZList* chatList() const { return getList(_list); }

protected:
    PokerChatPanel(std::string layout, const char* list);
    void layoutComplete() override;
    void follow(bool isFollowing);
    void scrollToEnd();

private:
    const char* const _list;
    Call _following;
};

// A few lines beside the table.
class PokerMiniChatView : public PokerChatPanel {
public:
    PokerMiniChatView()
        : PokerChatPanel("poker/frontend/pokerMiniChatLayout.json", "allChatList")
    {
    }
    ui::controls::ZAZButton* openFullChatButton() const { return getButton("openFullChatButton"); }
    static void describe(Describe<PokerMiniChatView>&);

protected:
    void layoutComplete() override;
};

// The whole talk, over the table, and a line to write.
class PokerFullChatView : public PokerChatPanel {
public:
    PokerFullChatView()
        : PokerChatPanel("poker/frontend/pokerFullChatLayout.json", "chatList")
    {
    }
    void setVisibility(bool isShown); // and what else the player needs then
    Signal<> dimQuadSignal; // the player has closed it
    static void describe(Describe<PokerFullChatView>&);

protected:
    void layoutComplete() override;
    void removeFromStage() override;

private:
    void showHud(bool isShown);
    InjectOptional<BaseSignal> _hideHud{"HideHudContentSignal"}, _showHud{"ShowHudContentSignal"};
};

}

namespace mediator {

// Fills a panel with all lines, or those of players or of the game alone, as the player has chosen for both panels.
class PokerChatPanelMediator : public ViewMediatorOf<view::PokerChatPanel> {
protected:
    using Line = dataModel::ExtendedChatData;
    enum { TABSTATE_ALL, TABSTATE_CHAT, TABSTATE_GAME };
    void registerListeners() override;
    virtual void setState(int state);

    Inject<model::ExtendedChatModel> _chat;

private:
    void add(const Line&, int state);

    std::deque<std::pair<Ref<const Line>, int>> _lines; // each with the state to which it belongs
    Ref<kit::ListCollection> _shown;
    int _state = TABSTATE_ALL;
};

class PokerMiniChatViewMediator : public PokerChatPanelMediator { };

class PokerFullChatViewMediator : public PokerChatPanelMediator {
    void registerListeners() override;
    void setState(int state) override;
    void onRemoveFromStage() override;
    view::PokerFullChatView& panel() const { return static_cast<view::PokerFullChatView&>(view()); }
    void send();

    std::string _prompt;
};

}
