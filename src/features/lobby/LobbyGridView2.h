#pragma once
#include "view/BaseView.h"

class Kernel;

namespace view {

// A lobby with pages of tiles.
class LobbyGridView2 : public BaseView {
public:
    static constexpr const char* NAME = "LobbyGridView2"; // also of the process manager for the layout's animations
    explicit LobbyGridView2(std::string viewLayoutUrl);

protected:
    void addedToStage() override;
    void removeFromStage() override;

private:
    Ref<processes::MiniProcessManager> _clock;
    Inject<processes::ProcessManager> _processes;
};

// The lobby of the slot machines that aren't on a map.
class LobbySlotsView2 : public LobbyGridView2 {
public:
    static constexpr const char* OFFERED = "LobbySlotsView2";
    LobbySlotsView2();
};

// The top lobby, where the player chooses a game.
class LobbyMainView : public BaseView {
public:
    static constexpr const char* OFFERED = "LobbyMainView";
    LobbyMainView();
};

}

namespace features {

void installGameChooser(Kernel&);

}
