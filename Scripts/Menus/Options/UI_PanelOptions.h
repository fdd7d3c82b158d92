#pragma once
#include "MenuBase.h"
#include "Sharpness.h"

class Button;
class Label;
class Sprite;
class UserDeletionRequester;

// The options. Whatever stands in its panel with a `setting` works by itself: see PlayerSettings.
class UI_PanelOptions : public MenuBase {
public:
    static void SetResolution(int state) { Sharpness::Set(state); }

    void Close() override;
    void Back() override;  // from the keys or the buttons on the screen to the other options first

    void AskForUsualKeys();
    void GetGuid();
    void RemoveAccount();
    void ShowPrivacyOptions();
    void ArrangeButtons() { _layout = Copy("Interface/button-layout", Object()); }  // a question lies over it

private:
    Ref<Label> version, _labelScheme;
    Ref<Sprite> _toSiteButtonImage;
    Ref<SceneObject> _gdprButton, _options, _keys;
    // The page on which he arranges the buttons, while it lies over the options.
    Ref<SceneObject> _layout;
    std::vector<Ref<SceneObject>> _accountButtons;  // there once it is known where to delete the account
    std::shared_ptr<UserDeletionRequester> _userDeletionRequester;

    void OnActivated() override;
    void OnFrame() override;
    void OnShow() override;
    void OnHide() override;
    void ShowPrivacyButton();
    void DescribeScheme();
    void TellOfNewEffects();

    DESCRIBE(UI_PanelOptions, (MenuBase),
        (SetResolution, GetGuid, RemoveAccount, ShowPrivacyOptions, AskForUsualKeys, ArrangeButtons),
        (version, _labelScheme, _toSiteButtonImage, _gdprButton, _options, _keys, _accountButtons))
};
