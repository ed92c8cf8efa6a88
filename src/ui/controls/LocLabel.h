#pragma once
#include "display/text/TextFormat.h"
#include "kit/Label.h"
#include "ui/controls/TranslatedText.h"

namespace ui::controls {

// Shows a text in the player's language. "{UI.ok}" is translated, all other texts are shown as they are. text() returns what is
// shown.
class LocLabel : public kit::Label {
public:
    void setText(std::string_view) override; // without the data, which must be set again
    std::string plainText() const { return text(); }
    void setPlainText(std::string_view text) override { Label::setText(text); } // the translation is kept for later data
    const util::i18n::Translation& translation() const { return _content.translation; }
    void setTranslation(util::i18n::Translation); // an empty translation keeps the shown text
    const std::vector<Value>& data() const { return _content.data; }
    void setData(std::vector<Value>); // setData({chips, name})

    // Also shows a hidden label, a moment later.
    void setShowText(std::string_view text) { setText(text), show(); }
    void setShowPlainText(std::string_view text) { setPlainText(text), show(); }
    void setShowTranslation(util::i18n::Translation translation) { setTranslation(std::move(translation)), show(); }
    void setShowData(std::vector<Value> data) { setData(std::move(data)), show(); }

    // The label's own format. After changing it directly, invalidate the text renderer, as the next two functions do.
    display::TextFormat& textFormat();
    Color color() const;
    void setColor(Color);
    bool bold() const;
    void setBold(bool);

    bool unlocalizedWarning() const { return _content.unlocalizedWarning; }
    void setUnlocalizedWarning(bool warns) { _content.unlocalizedWarning = warns; }
    std::string id; // used in warnings
    static void describe(Describe<LocLabel>&);

protected:
    void layOut() override;
    void show();
    virtual void onShow() { setVisible(true); }

private:
    TranslatedText _content;
    Call _showing;
};

// Lets a translation replace a text by a picture: "image:logo ..." keeps the child "logo" and removes the label and all other
// children. Any other text keeps the label, which must be the first child, and removes the named pictures.
class LocLabelImage : public display::Container {
public:
    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;

private:
    std::string _imageName;
};

}
