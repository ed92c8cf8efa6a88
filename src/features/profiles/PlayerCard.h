#pragma once
#include "display/Texture.h"
#include "view/BaseView.h"

namespace view {

// A card with a player's picture, name, level and chips. The values can be set before the layout is loaded.
class PlayerCard : public BaseView {
public:
    PlayerCard()
        : BaseView("playerCardLayout.json")
    {
        _showActivity = false;
    }
    void setBackgroundImageTexture(Ref<display::Texture> texture) { set(_background, std::move(texture)); }
    void setProfilePicImageTexture(Ref<display::Texture> texture) { set(_picture, std::optional(std::move(texture))); }
    void setPlayerNameLabelText(std::string text) { set(_name, std::move(text)); }
    void setLevelValueLabelText(std::string text) { set(_level, std::move(text)); }
    void setTotalChipsLabelText(std::string text) { set(_chips, std::move(text)); }
    static void describe(Describe<PlayerCard>&);

protected:
    void layoutComplete() override { show(); }

private:
    template <class T> void set(T& member, T value)
    {
        member = std::move(value);
        if (isLoaded())
            show();
    }
    void show();

    Ref<display::Texture> _background;
    std::optional<Ref<display::Texture>> _picture; // null: the player has none
    std::string _name, _level, _chips;
};

}
