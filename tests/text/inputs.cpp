#include "device/Clipboard.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "display/text/TextField.h"
#include "kit/ChangeEvent.h"
#include "kit/Label.h"
#include "kit/Services.h"
#include "kit/TextEditor.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "reflect/PropertyRef.h"
#include "support/Fonts.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"

using namespace kit;
using display::TextFormat;
using display::TextSettings;

namespace {

constexpr const char* condensed = "MyriadProCondensed";

class Texts : public testing::Test {
protected:
    void SetUp() override
    {
        addTestFonts(display::Fonts::current());
        screen.services->makeTextRenderer = [] {
            auto renderer = make<FieldTextRenderer>();
            renderer->setEmbedFonts(true);
            renderer->setTextFormat(make<TextFormat>(TextSettings{.font = condensed, .size = 18, .color = 0xFFFFFF}));
            return renderer;
        };
        form->setTabFocus(true);
        form->setSize(400, 300);
        screen.stage().addChild(form);
    }
    Ref<TextInput> addInput(double y, const char* prompt = "")
    {
        auto input = make<TextInput>();
        input->setPrompt(prompt);
        input->setBackgroundSkin(make<display::Quad>(10, 10, 0x305070));
        input->setBackgroundFocusedSkin(make<display::Quad>(10, 10, 0x406890));
        input->setPadding({6, 6, 6, 6});
        input->editor().setTextFormat(make<TextFormat>(TextSettings{.font = condensed, .size = 18, .color = 0xFFFFFF}));
        input->setX(10);
        input->setY(y);
        input->setSize(200, 32);
        form->addChild(input);
        for (const char* type : {"change", "enter", "focusIn", "focusOut"})
            _heard.push_back(input->on(
                type, _scope.bind([this, type, y] { events += std::string(type) + std::to_string(int(y / 40)) + " "; })));
        return input;
    }
    std::string heard() { return std::exchange(events, ""); }

    TestScreen screen{{420, 320}};
    Ref<Control> form = make<Control>();
    std::string events;

private:
    Scope _scope;
    std::vector<Connection> _heard;
};

}

TEST_F(Texts, AFormIsFilledByKeyboardAlone)
{
    auto name = addInput(0, "Name"), secret = addInput(40, "Password"), amount = addInput(80);
    secret->setDisplayAsPassword(true);
    amount->setRestrict("0-9");
    amount->setMaxChars(5);
    name->setFocus();
    screen.frames(1);
    EXPECT_EQ(heard(), "focusIn0 ");

    screen.hand.type("Ana");
    screen.hand.key(device::Key::Tab);
    EXPECT_EQ(heard(), "change0 change0 change0 focusOut0 focusIn1 ");
    screen.hand.type("s3 ret");
    screen.hand.key('A', {.ctrl = true});
    screen.hand.key('C', {.ctrl = true}); // passwords can't be copied
    EXPECT_EQ(screen.injector.get<device::Clipboard>().text(), "");
    screen.hand.key(device::Key::Enter);
    screen.hand.key(device::Key::Tab);
    heard();
    screen.injector.get<device::Clipboard>().set("12 345 678");
    screen.hand.key('V', {.ctrl = true});
    EXPECT_EQ(amount->text(), "12345");
    screen.hand.key('Z', {.ctrl = true});
    EXPECT_EQ(amount->text(), "");
    screen.hand.key(device::Key::Enter);
    EXPECT_EQ(heard(), "change2 change2 enter2 ") << "also in an empty input";
    screen.hand.key(device::Key::KeypadEnter);
    EXPECT_EQ(heard(), "enter2 ");
    EXPECT_EQ(name->text(), "Ana");
    EXPECT_EQ(secret->text(), "s3 ret");

    screen.hand.key(device::Key::Tab, {.shift = true});
    screen.hand.key(device::Key::Tab, {.shift = true});
    EXPECT_TRUE(name->hasFocus());
    screen.hand.type("Eva"); // replaces the text that the Tab key has selected
    EXPECT_EQ(name->text(), "Eva");
    screen.hand.key(device::Key::Escape);
    EXPECT_FALSE(name->hasFocus());
    EXPECT_FALSE(screen.injector.get<device::Input>().isTyping());
    screen.hand.type("x");
    EXPECT_EQ(name->text(), "Eva");
}

TEST_F(Texts, TheFocusGoesWhenNothingCanBeTyped)
{
    auto input = addInput(0), other = addInput(40);
    auto focus = [&] {
        screen.hand.tap({50, 15});
        EXPECT_TRUE(input->hasFocus());
        heard();
    };
    focus();
    screen.hand.tap({50, 55});
    EXPECT_EQ(heard(), "focusOut0 focusIn1 ");
    focus();
    screen.hand.tap({390, 290});
    EXPECT_EQ(heard(), "focusOut0 ");
    focus();
    input->setEnabled(false);
    EXPECT_EQ(heard(), "focusOut0 ");
    input->setEnabled(true);
    focus();
    form->setVisible(false);
    screen.frames(1);
    EXPECT_EQ(heard(), "focusOut0 ");
    form->setVisible(true);
    focus();
    input->setIsFocusEnabled(false);
    EXPECT_EQ(heard(), "focusOut0 ");
    input->setIsFocusEnabled(true);

    auto& fingers = screen.injector.get<device::Input>();
    fingers.touch(5, device::TouchPhase::Began, {50, 15});
    screen.frames(1);
    input->removeFromParent(); // under the finger
    form->addChild(input);
    fingers.touch(5, device::TouchPhase::Ended, {50, 15});
    screen.frames(1);
    focus();
    input->removeFromParent(true);
    EXPECT_EQ(heard(), "focusOut0 ");
    EXPECT_EQ(screen.stage().keyTarget(), nullptr);
    other->removeFromParent();
    other->setFocus();
    form->addChild(other);
    screen.frames(1);
    EXPECT_EQ(heard(), "focusIn1 ") << "asked for before the input came back";
    other->clearFocus();

    // The shortcut's letter must not be typed into the input that it opens.
    struct Shortcut : Scoped {
        Shortcut(display::Stage& stage, TextInput& input)
        {
            listen(stage, "keyDown", [&input](const display::KeyEvent& key) {
                if (key.code == 'T')
                    input.setFocus();
            });
        }
    };
    auto shortcut = make<Shortcut>(screen.stage(), *other);
    screen.hand.type("to");
    EXPECT_EQ(other->text(), "o");
}

TEST_F(Texts, AnInputMethodComposes)
{
    auto input = addInput(0, "Prompt");
    input->setText("ab");
    screen.hand.tap({190, 15});
    heard();
    device::Input& keyboard = screen.injector.get<device::Input>();
    keyboard.compose("にほ");
    screen.frames(1);
    EXPECT_EQ(input->text(), "ab");
    screen.hand.key(device::Key::Backspace); // this key belongs to the input method
    keyboard.compose("");
    keyboard.type("日本");
    screen.frames(1);
    EXPECT_EQ(input->text(), "ab日本");
    EXPECT_EQ(heard(), "change0 ");
    EXPECT_GT(keyboard.caret().x, 20);
    keyboard.compose("語");
    screen.hand.tap({390, 290}); // perhaps on the button that sends it
    EXPECT_EQ(input->text(), "ab日本語");
    EXPECT_EQ(heard(), "focusOut0 ");
    input->setText("");
    screen.hand.tap({190, 15});
    keyboard.type("語"); // some input methods send it themselves, a moment later
    EXPECT_EQ(input->text(), "");
    keyboard.compose("한");
    keyboard.type("한");
    keyboard.compose("글");
    screen.frames(1);
    EXPECT_FALSE(input->promptRenderer().visible());
    screen.hand.tap({17, 15});
    keyboard.type("글");
    keyboard.type("!");
    EXPECT_EQ(input->text(), "!한글");
    input->setDisplayAsPassword(true);
    keyboard.compose("요");
    screen.hand.tap({390, 290});
    EXPECT_EQ(input->text(), "!요한글");
}

TEST_F(Texts, AWordStaysSelectedUnderAnUnsteadyHand)
{
    auto input = addInput(0);
    input->setText("Captain Marlow");
    screen.hand.tap({30, 15});
    screen.hand.press({30, 15});
    screen.hand.move({32, 15});
    screen.hand.release({32, 15});
    screen.hand.type("Mr");
    EXPECT_EQ(input->text(), "Mr Marlow");
}

TEST_F(Texts, LabelsMeasureWhatTheyShow)
{
    auto label = make<Label>();
    label->setText("Some words that are longer");
    screen.stage().addChild(label);
    screen.frames(1);
    auto& renderer = static_cast<FieldTextRenderer&>(label->textRenderer());
    double width = label->width(), line = label->height();
    EXPECT_NEAR(width, renderer.field().textWidth(), 1e-6);
    EXPECT_GT(label->baseline(), line / 2);

    label->setMaxWidth(80);
    renderer.setWordWrap(true);
    label->invalidate(Dirty::Size);
    screen.frames(1);
    EXPECT_EQ(label->width(), 80);
    EXPECT_GT(label->height(), line * 1.5);
    label->setWidth(300);
    screen.frames(1);
    EXPECT_EQ(label->width(), 300);
    EXPECT_NEAR(label->height(), line, 1e-6);

    // A new colour or size reuses the renderer.
    renderer.textFormat()->size = 36;
    label->setWidth(unset);
    label->setMaxWidth(1000);
    label->invalidate(Dirty::TextRenderer);
    screen.frames(1);
    EXPECT_EQ(&label->textRenderer(), &renderer);
    EXPECT_NEAR(label->width(), 2 * width, 1e-6);

    PropertyRef(Class::of<Label>(), "textRendererProperties")
        .set(*label, Value::map({{"isHTML", true}, {"textFormat", Value::map({{"size", 18}})}}));
    label->setText("<b>Some</b> words");
    screen.frames(1);
    EXPECT_EQ(renderer.field().text(), "Some words");
}

TEST_F(Texts, LookAsTheyShould)
{
    screen.stage().setColor(0x203040);
    auto typed = addInput(10, "Prompt");
    typed->setText("Select two words here");
    addInput(50, "What to write here");
    auto secret = addInput(90);
    secret->setText("secret");
    secret->setDisplayAsPassword(true);
    auto lines = addInput(130);
    lines->setMultiline(true);
    lines->setHeight(80);
    lines->setText("Several lines that wrap where they must,\nand one more.");
    auto longer = addInput(220);
    longer->setText("A line that is much longer than the input that it stands in");
    auto label = make<Label>();
    label->setText("A label with a border");
    label->setX(230);
    label->setY(16);
    auto& renderer = static_cast<FieldTextRenderer&>(label->textRenderer());
    renderer.setBackground(true);
    renderer.setBackgroundColor(0x804020);
    renderer.setBorder(true);
    renderer.setBorderColor(0xFFC080);
    form->addChild(label);
    typed->setFocus();
    screen.frames(1);
    typed->selectRange(7, 16);
    screen.frames(1);
    expectPicture(screen.picture({.background = 0x203040}), "text/inputs");

    longer->setFocus();
    screen.frames(1);
    screen.hand.key(device::Key::Home);
    double start = longer->editor().childAt(1)->x();
    screen.hand.key(device::Key::End);
    EXPECT_EQ(start, 0);
    EXPECT_LT(longer->editor().childAt(1)->x(), -100) << "the end of the line is in view";
}
