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
class IMutedPlayers;
}

namespace view {

// Chat lines and events of a hold'em table, newest last. The list keeps scrolling to its end, except while the player touches it.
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

// The small panel with the last lines, beside the table.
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

// The full chat over the table, with an input field.
class PokerFullChatView : public PokerChatPanel {
public:
    PokerFullChatView()
        : PokerChatPanel("poker/frontend/pokerFullChatLayout.json", "chatList")
    {
    }
    void setVisibility(bool isShown); // also focuses the input field and hides parts of the HUD
    Signal<> dimQuadSignal; // the player closes the chat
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

// Fills a panel with all lines, only chat, or only events. Both panels follow the same choice.
class PokerChatPanelMediator : public ViewMediatorOf<view::PokerChatPanel> {
protected:
    using Line = dataModel::ExtendedChatData;
    enum { TABSTATE_ALL, TABSTATE_CHAT, TABSTATE_GAME };
    void registerListeners() override;
    virtual void setState(int state);

    Inject<model::ExtendedChatModel> _chat;

private:
    void add(const Line&, int state);
    void showLines();
    void forgetMuted();

    std::deque<std::pair<Ref<const Line>, int>> _lines; // with TABSTATE_CHAT or TABSTATE_GAME
    Ref<kit::ListCollection> _shown;
    int _state = TABSTATE_ALL;
    Inject<model::IMutedPlayers> _muted;
};

class PokerMiniChatViewMediator : public PokerChatPanelMediator { };

class PokerFullChatViewMediator : public PokerChatPanelMediator {
    void registerListeners() override;
    void setState(int state) override;
    view::PokerFullChatView& panel() const { return static_cast<view::PokerFullChatView&>(view()); }
    void send();

    std::string _prompt;
};

}
