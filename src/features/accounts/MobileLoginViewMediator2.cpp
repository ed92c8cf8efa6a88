#include "accounts/MobileLoginViewMediator2.h"
#include "accounts/IQLVService.h"
#include "accounts/ImageEditorView.h"
#include "base/Error.h"
#include "base/Text.h"
#include "core/ConsoleModel.h"
#include "core/ElapsedTimer.h"
#include "device/Pictures.h"
#include "display/ImageFiles.h"
#include "display/Stage.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "popups/BaseHelpView.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTextInput.h"

namespace mediator {

using util::i18n::Translation;

const char* AccountForm::complaint() const
{
    const size_t length = utf16Length(password);
    const bool hasPassword = length >= PASSWORD_MIN_LENGTH && length <= PASSWORD_MAX_LENGTH;
    if (name.empty())
        return "mobileLogin_username_required";
    if (email.empty() && password.empty())
        return nullptr;
    if (password.empty())
        return "mobileLogin_password_required";
    if (!hasPassword)
        return "mobileLogin_password_toshort_error";
    return email.empty() ? "mobileLogin_email_required" : nullptr;
}

void MobileLoginViewMediator2::registerListeners()
{
    using M = MobileLoginViewMediator2;
    addButtonListeners("mainFacebookButton", &M::loginWithNetwork);
    addButtonListeners("facebookAccountButton", &M::loginWithNetwork);
    addButtonListeners("mainCreateAccountButton", [this] { showCreateAccount("mainToCreateAccount"); });
    addButtonListeners("existingCreateAccountButton", [this] { showCreateAccount("existingAccountToCreateAccount"); });
    addButtonListeners("mainExistingAccountButton", [this] { turnPage("mainToExistingAccount"); });
    addButtonListeners("goBackButton", [this] { turnPage("existingAccountToMain"); });
    addButtonListeners("createAccountBackButton", [this] {
        hideTutorial();
        turnPage("createAccountToMain");
    });
    addButtonListeners("createAccountButton", &M::createAccount);
    addButtonListeners("guestLoginButton", &M::playAsGuest);
    addButtonListeners("loginAccountButton", &M::loginExisting);
    addButtonListeners("forgotPasswordButton", &M::forgotPassword);
    addButtonListeners("choosePictureButton", &M::choosePicture);
    addButtonListeners("optInEmailButton", &M::optInPressed);
    // Many a finger lands on the portrait, or on the words beside the tick.
    for (const auto& [name, beside] :
        {std::pair("choosePictureButton", "choosePictureImage"), {"optInEmailButton", "optInText"}}) {
        view().whenTouched(getControl(beside, true), bind([this, name] {
            if (auto* button = getButton(name); button && button->isEnabled())
                button->dispatch(display::EventType::Triggered);
        }));
    }
    for (const char* name : {"email", "pw"})
        listen(getTextInput(name), display::EventType::Change, &M::emailChanged);
    auto whenEntered = [this](std::initializer_list<const char*> inputs, void (M::*send)()) {
        for (const char* name : inputs)
            listen(getTextInput(name), display::EventType::Enter, [this, name, send] {
                if (_isBusy)
                    return;
                getTextInput(name)->clearFocus(); // who presses Enter once more means the notice that follows a mistake
                (this->*send)();
            });
    };
    whenEntered({"username", "email", "pw"}, &M::createAccount);
    whenEntered({"existingEmail", "existingPw"}, &M::loginExisting);

    listen(*_networkSuccess, &M::networkLoggedIn);
    listen(*_networkFail, [this] { setBusy(false); });
    listen(*_networkRefused, [this] { setBusy(false); });
    listen(*_loginSuccess, &M::loginSucceeded);
    listen(*_loginFailed, &M::loginFailed);
    listen(*_hideLogin, &M::leave);
    listen(*_showLogin, &M::begin);
}

// This screen follows a logout or an expired session, which have stopped all services. The login needs them.
void MobileLoginViewMediator2::begin()
{
    ignore(*_loadingShown);
    _closing.cancel();
    _services->startAllServices();
    setBusy(false);
}

// Keep this screen visible until the loading view covers it.
void MobileLoginViewMediator2::leave()
{
    constexpr double longest = 1;
    listenOnce(*_loadingShown, &MobileLoginViewMediator2::close);
    _closing = later(longest, &MobileLoginViewMediator2::close);
}

void MobileLoginViewMediator2::layoutComplete()
{
    if (!_login->userId.empty()) { // the player was logged in before this screen was ready, so no signal will close it
        leave();
        return;
    }
    begin();
    if (display::Container* layer = view().parent()) {
        if (const int below = layer->childIndex(view()); below > 0) // remove the screens that were visible until now
            layer->removeChildren(0, below - 1, true);
    }
    if (_loadTimer)
        _loadTimer->stop(); // the time that the player spends here isn't loading time
    fillIn();
    if (std::exchange(_login->continuesWithNetwork, false))
        loginWithNetwork();
}

void MobileLoginViewMediator2::onRemoveFromStage()
{
    hideTutorial();
    setBusy(false); // after a successful login the screen closes while it is still busy
}

void MobileLoginViewMediator2::setBonus(const char* label, double chips)
{
    if (auto* shown = getLocLabel(label))
        shown->setData({chips});
}

namespace {

double amount(const Dictionary<std::string, double>& amounts, const char* name)
{
    const double* found = amounts.find(name);
    return found ? *found : 0;
}

}

void MobileLoginViewMediator2::fillIn()
{
    const auto& settings = _specs->settings();
    setBonus("pictureChips", amount(settings.profileBonuses, "PROFILE_PIC"));
    setBonus("emailChips", amount(settings.profileBonuses, "EMAIL_ADDRESS"));
    setBonus("emailOptInChips", amount(settings.profileBonuses, "EMAIL_OPT_IN"));
    setBonus("facebookChips", amount(settings.startingChips, "FACEBOOK"));
    showAccountChips();
    if (auto* button = getButton("choosePictureButton"))
        button->setEnabled(_pictures->hasLibrary());

    if (auto* button = getButton("guestLoginButton")) {
        const std::string name = _store->textOf(model::LocalStorage::GUEST_NAME_KEY);
        button->setEnabled(!name.empty());
        if (!name.empty()) {
            button->setTranslation(Translation("{UI.mobileLogin_guest_login_with_name}"));
            button->setData({name});
        }
    }
    const std::string email = _store->textOf(model::LocalStorage::EMAIL_KEY);
    if (auto* input = getTextInput("existingEmail"); input && !email.empty())
        input->setText(email);
}

std::string MobileLoginViewMediator2::textOf(const char* name) const
{
    const auto* input = getTextInput(name);
    return input ? input->text() : std::string();
}

void MobileLoginViewMediator2::alert(const char* message, const char* title)
{
    _showPopup->tell({.title = Translation::get("UI", title), .message = Translation::get("UI", message)});
}

void MobileLoginViewMediator2::setBusy(bool isBusy)
{
    const Size stage = view().stage() ? view().stage()->size() : Size();
    if (isBusy != std::exchange(_isBusy, isBusy)) // the indicator counts these signals
        _activityIndicator->dispatch(isBusy, {stage.width / 2, stage.height / 2});
    for (const char* name : {"mainFacebookButton", "mainCreateAccountButton", "mainExistingAccountButton", "createAccountButton",
             "facebookAccountButton", "choosePictureButton", "optInEmailButton", "loginAccountButton", "forgotPasswordButton",
             "goBackButton", "createAccountBackButton"}) {
        if (auto* button = getButton(name))
            button->setEnabled(!isBusy && (name != std::string_view("choosePictureButton") || _pictures->hasLibrary()));
    }
}

// Pages

void MobileLoginViewMediator2::turnPage(const char* animation, Callback<> arrived)
{
    if (auto* pages = getControl<ui::controls::AnimatedDisplayObjectContainer>("mainContainer"))
        pages->play(animation, true, std::move(arrived));
}

void MobileLoginViewMediator2::showCreateAccount(const char* animation)
{
    turnPage(animation, bind(&MobileLoginViewMediator2::showTutorial));
}

void MobileLoginViewMediator2::showTutorial()
{
    constexpr const char* seenKey = "createAccountHelpSeen"; // shown once on each device
    if (_store->getInt(seenKey))
        return;
    _store->setInt(seenKey, 1);
    std::vector<view::HelpPage> pages{{"createAccountName", "nameGroup"}, {"createAccountEmailPassword", "emailGroup"},
        {"createAccountProfilePic", "pictureGroup"}, {"createAccountChoice", "createAccountButtonsGroup"}};
    for (view::HelpPage& page : pages)
        page.controlClick = true; // a tap on the explained control closes the help
    _helpView = make<view::BaseHelpView>("baseHelpLayout.json", std::move(pages), layout());
    _helpView->overHUD = true;
    if (auto* keeper = getControl("keeper", true)) { // hide the mascot, because the help shows the same one
        constexpr double fade = 0.3; // seconds
        Tween::to(*keeper, fade, {{"alpha", 0}});
        listenOnce(*_helpView, display::EventType::RemovedFromStage, [keeper = Weak(keeper)] {
            if (keeper)
                Tween::to(*keeper, fade, {{"alpha", 1}});
        });
    }
    view().addChild(_helpView);
}

void MobileLoginViewMediator2::hideTutorial()
{
    if (_helpView)
        std::exchange(_helpView, nullptr)->removeFromParent(true);
}

// New account

AccountForm MobileLoginViewMediator2::form() const
{
    return {textOf("username"), textOf("email"), textOf("pw")};
}

void MobileLoginViewMediator2::createAccount()
{
    if (const char* complaint = form().complaint())
        alert(complaint);
    else {
        const auto* optIn = getButton("optInEmailButton");
        requestAccount(form(), optIn && optIn->isSelected());
    }
}

void MobileLoginViewMediator2::playAsGuest()
{
    if (_isBusy) // a login is under way
        return;
    for (const char* name : {"email", "pw"}) {
        if (auto* input = getTextInput(name))
            input->setPrompt("");
    }
    if (auto* button = getButton("optInEmailButton"))
        button->setEnabled(false);
    // What the form for new accounts may still hold belongs to somebody else.
    requestAccount({_store->textOf(model::LocalStorage::GUEST_NAME_KEY)}, false);
}

void MobileLoginViewMediator2::requestAccount(const AccountForm& form, bool optsIn)
{
    dropNetwork();
    ignore(*_creationToken); // of an earlier attempt that got no answer
    listenOnce(*_creationToken, [this, form, optsIn](const std::string& token) {
        _accounts->createUserAccount(token, form.name, form.email, form.password, optsIn);
    });
    _accounts->requestCreationToken();
    setBusy(true);
}

void MobileLoginViewMediator2::emailChanged()
{
    if (auto* password = getTextInput("pw"))
        password->setEnabled(!textOf("email").empty() || !textOf("pw").empty()); // without an address it can still be removed
    showAccountChips();
}

void MobileLoginViewMediator2::optInPressed()
{
    if (auto* button = getButton("optInEmailButton"))
        button->setSelected(!button->isSelected());
    showAccountChips();
}

void MobileLoginViewMediator2::showAccountChips()
{
    const auto& settings = _specs->settings();
    const auto* optIn = getButton("optInEmailButton");
    double chips = amount(settings.startingChips, "KESTRIMO_GAMES");
    if (!textOf("email").empty())
        chips += amount(settings.profileBonuses, "EMAIL_ADDRESS");
    if (optIn && optIn->isSelected())
        chips += amount(settings.profileBonuses, "EMAIL_OPT_IN");
    if (_hasPicture)
        chips += amount(settings.profileBonuses, "PROFILE_PIC");
    setBonus("accountChips", chips);
}

// Other logins

void MobileLoginViewMediator2::loginExisting()
{
    const std::string email = textOf("existingEmail"), password = textOf("existingPw");
    if (email.empty() || password.empty()) {
        alert("mobileLogin_existing_login_error");
        return;
    }
    dropNetwork();
    _accountActive->dispatch();
    _accounts->login(email, password);
    setBusy(true);
}

void MobileLoginViewMediator2::forgotPassword()
{
    const std::string email = textOf("existingEmail");
    if (email.empty()) {
        alert("mobileLogin_forgot_password_email_required");
        return;
    }
    _accounts->forgotPassword(email);
    turnPage("existingAccountToMain");
    alert("mobileLogin_forgot_password_popup_message", "mobileLogin_forgot_password_popup_title");
}

void MobileLoginViewMediator2::loginWithNetwork()
{
    if (!_network)
        return;
    _network->login();
    setBusy(true);
}

// The network may have been logged in since the last game, and need some time to say so. Two logins at once would mix up two
// players.
void MobileLoginViewMediator2::dropNetwork()
{
    if (_network)
        _network->logout();
}

void MobileLoginViewMediator2::networkLoggedIn()
{
    setBusy(true);
    if (_loadTimer)
        _loadTimer->start();
    _networkLogin->dispatch();
}

void MobileLoginViewMediator2::loginSucceeded()
{
    if (_picture && _upload)
        _upload->uploadProfilePic(*_picture);
    _picture.reset();
}

void MobileLoginViewMediator2::loginFailed()
{
    alert("mobileLogin_existing_login_error");
    _accounts->clearStoredLogin();
    setBusy(false);
}

// Picture

void MobileLoginViewMediator2::choosePicture()
{
    if (!_pictures->hasCamera()) {
        if (_pictures->hasLibrary())
            _pictures->pickFromLibrary(bind(&MobileLoginViewMediator2::pictureChosen));
        return;
    }
    using util::i18n::Translation;
    _showPopup->ask({.title = Translation::get("UI", "mobileLogin_updatePictureSelection"),
        .message = Translation::get("UI", "mobileLogin_updatePictureMessage"),
        .yes = "{UI.mobileLogin_selectCameraRoll}",
        .no = "{UI.mobileLogin_selectCamera}",
        .whenYes = bind(&MobileLoginViewMediator2::openLibrary),
        .whenNo = bind(&MobileLoginViewMediator2::openCamera)});
}

void MobileLoginViewMediator2::openLibrary()
{
    _pictures->pickFromLibrary(bind(&MobileLoginViewMediator2::pictureChosen));
}

void MobileLoginViewMediator2::openCamera()
{
    _pictures->takePhoto(bind(&MobileLoginViewMediator2::pictureChosen));
}

void MobileLoginViewMediator2::pictureChosen(const std::string& status, const Bytes& file)
{
    try {
        if (!file.isEmpty()) {
            auto editor = make<view::ImageEditorView>(
                "baseImageEditorViewLayout.json", display::readImage(file), bind(&MobileLoginViewMediator2::pictureEdited));
            if (_editor) // the player has chosen another picture meanwhile
                _editor->removeFromParent(true);
            _editor = editor;
            view().addChild(editor);
            return;
        }
    } catch (const DataError&) {
        // the file is no readable picture
    }
    _console->logError("Could not load bitmap into ImageEditorView  -- " + status);
}

void MobileLoginViewMediator2::pictureEdited(const display::Bitmap& picture)
{
    _picture = picture.clone();
    _hasPicture = true;
    showAccountChips();
    if (auto* image = getZAZImage("choosePictureImage"))
        image->setTexture(display::Texture::fromBitmap(picture));
    else
        _console->logError("Could update user image with bitmap data.");
}

}
