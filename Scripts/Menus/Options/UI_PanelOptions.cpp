/*
 * Runs the options menu: shows the version, describes the control scheme, and leads to the keys,
 * the button layout, the privacy form and the deletion of the account. OnActivated subscribes to
 * the language and the settings that its texts depend on, and OnShow writes those texts for the
 * first time. Back leaves one page at a time: the layout, then the keys, then the menu itself.
 */
#include "UI_PanelOptions.h"

#include "ButtonsPositionController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "GameSettings.h"
#include "GdprController.h"
#include "KeyInputKeeper.h"
#include "Messages.h"
#include "ModeController.h"
#include "PlayerSettings.h"
#include "QuestionPanel.h"
#include "UserData.h"
#include "UserDeletionRequester.h"
#include "Utils.h"

void UI_PanelOptions::OnActivated() {
    // Made once, and only when the settings are ready. Until then the pointer is null and OnFrame
    // keeps the account buttons hidden.
    if (DAL::Settings::IsInited() && !_userDeletionRequester)
        _userDeletionRequester = std::make_shared<UserDeletionRequester>();
    Localization::onChanged.Add({this, &UI_PanelOptions::DescribeScheme});
    PlayerSettings::TypeControl.onChange.Add({this, &UI_PanelOptions::DescribeScheme});
    PlayerSettings::HideJoystick.onChange.Add({this, &UI_PanelOptions::DescribeScheme});
    PlayerSettings::EffectsQuality.onChange.Add({this, &UI_PanelOptions::TellOfNewEffects});
}

void UI_PanelOptions::OnShow() {
    const std::string number = GameSettings::Instance().Settings().gameVersion;
    LocalizedText::Write(*version, Text::Format("@options.version {0} ({1})", number, GameSettings::Version().Title()));
    if (UserData::Rogue) _toSiteButtonImage->SetColor(Color::Black);
    ShowPrivacyButton();
    DescribeScheme();
}
void UI_PanelOptions::OnFrame() {
    // Looked at in each frame, because the link may become known while the options are open.
    const bool isKnown = _userDeletionRequester && _userDeletionRequester->GetRequestLink();
    for (const Ref<SceneObject>& button : _accountButtons) button->SetActive(isKnown);
}

void UI_PanelOptions::Close() {
    // Raised at each closing, whether or not a control was changed.
    Events::OnChangeControl();
    MenuBase::Close();
}
void UI_PanelOptions::OnHide() {
    // A layout left behind would still lie there when the options open again, and Back would turn
    // to it first.
    if (_layout) _layout->Destroy();
}
void UI_PanelOptions::Back() {
    // While the layout is there its own controller decides how it is left, and the pages below
    // stay as they are.
    if (_layout) return _layout->Get<ButtonsPositionController>()->Leave();
    if (!_keys->IsActive()) return Close();
    _keys->SetActive(false);
    _options->SetActive(true);
}

void UI_PanelOptions::ShowPrivacyButton() { _gdprButton->SetActive(GdprController::IsPrivacyOptionsFormRequired()); }
void UI_PanelOptions::ShowPrivacyOptions() {
    // The panel may be gone when the form ends, hence the test. The button is looked at anew, as
    // the form may no longer be required.
    GdprController::ShowPrivacyOptionsForm([panel = Ref(this)] {
        if (panel) panel->ShowPrivacyButton();
    });
}

void UI_PanelOptions::AskForUsualKeys() {
    // Nothing would change, so he isn't asked.
    if (KeyInputKeeper::HasUsualKeys()) return;
    QuestionPanel::Show({.text = Localization::Text("keys.usual.sure"), .onYes = &KeyInputKeeper::TakeUsualKeys});
}

void UI_PanelOptions::GetGuid() {
    Messages::Show(Localization::Text("ui/copyGuid"), 2);
    // Needs _userDeletionRequester to exist, which OnActivated sees to once the settings are
    // ready.
    Utils::CopyToClipboard(_userDeletionRequester->GetDeletionId());
}
void UI_PanelOptions::RemoveAccount() {
    if (const auto& link = _userDeletionRequester->GetRequestLink()) Utils::OpenURL(*link);
}

// A hidden stick shows only below the thumb.
void UI_PanelOptions::DescribeScheme() {
    // Either condition is enough: TypeControl 1 with a visible stick gives 0510, and so does
    // another type with a hidden one. Only another type with a visible stick gives 0511.
    const bool comesToThumb = PlayerSettings::TypeControl == 1 || PlayerSettings::HideJoystick;
    _labelScheme->SetText(Localization::Text(comesToThumb ? "0510" : "0511"));
}
void UI_PanelOptions::TellOfNewEffects() {
    // Outside a battle the change passes without a message.
    if (ModeController::IsInBattle) Messages::Show(Localization::Text("0806"), 3);
}
