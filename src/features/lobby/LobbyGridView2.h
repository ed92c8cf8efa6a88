#pragma once
#include "view/BaseView.h"

class Kernel;

namespace view {

// A lobby whose games stand on pages of tiles.
class LobbyGridView2 : public BaseView {
public:
    static constexpr const char* NAME = "LobbyGridView2"; // of the clock that its layout's animations may run on
    explicit LobbyGridView2(std::string viewLayoutUrl);

protected:
    void addedToStage() override;
    void removeFromStage() override;

private:
    Ref<processes::MiniProcessManager> _clock;
    Inject<processes::ProcessManager> _processes;
};

// The slot machines that stand on no map.
class LobbySlotsView2 : public LobbyGridView2 {
public:
    static constexpr const char* OFFERED = "LobbySlotsView2";
    LobbySlotsView2();
};

// The lobby above all others, where the player chooses a game.
class LobbyMainView : public BaseView {
public:
    static constexpr const char* OFFERED = "LobbyMainView";
    LobbyMainView();
};

}

namespace features {

void installGameChooser(Kernel&);

}
