#pragma once
#include "display/text/TextFormat.h"
#include "kit/Label.h"
#include "ui/controls/TranslatedText.h"

namespace ui::controls {

// Shows a text in the player's language. "{UI.ok}" is translated, all other texts are shown as they are. text() returns what is
// shown.
class LocLabel : public kit::Label {
public:
    void setText(std::string_view) override; // without data, until they are set again
    std::string plainText() const { return text(); }
    void setPlainText(std::string_view text) { Label::setText(text); } // never translated; the translation stays for later data
    const util::i18n::Translation& translation() const { return _content.translation; }
    void setTranslation(util::i18n::Translation); // an empty one leaves the text as it is
    const std::vector<Value>& data() const { return _content.data; }
    void setData(std::vector<Value>); // setData({chips, name})

    // The same for a hidden label, which then comes to light a moment later, all at once with what belongs to it.
    void setShowPlainText(std::string_view text) { setPlainText(text), show(); }
    void setShowData(std::vector<Value> data) { setData(std::move(data)), show(); }

    // Its own. Whoever changes it in place invalidates the text renderer, as the next two do.
    display::TextFormat& textFormat();
    Color color() const;
    void setColor(Color);
    bool bold() const;
    void setBold(bool);

    bool unlocalizedWarning() const { return _content.unlocalizedWarning; }
    void setUnlocalizedWarning(bool warns) { _content.unlocalizedWarning = warns; }
    std::string id; // for the warning
    static void describe(Describe<LocLabel>&);

protected:
    void layOut() override;
    void show();
    virtual void onShow() { setVisible(true); }

private:
    TranslatedText _content;
    Call _showing;
};

// Lets a translation put a picture in place of a text: "image:logo ..." keeps the child "logo" and drops the label and all
// others. The label comes first. Any other text keeps the label and drops the pictures that have names.
class LocLabelImage : public display::Container {
public:
    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;

private:
    std::string _imageName;
};

}
