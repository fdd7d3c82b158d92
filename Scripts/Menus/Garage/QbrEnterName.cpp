/*
 * Lets a player enter his name and lets him through only with one that can be shown. OnFrame
 * enables the button while the cleaned text isn't blank, and a click checks it again before
 * ChangeName stores it, sends it on and tells QBRgarageManager to open the menu.
 */
#include "QbrEnterName.h"

#include "BadWordsHandler.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "Messages.h"
#include "QBRgarageManager.h"
#include "ServerCopy.h"
#include "UserData.h"

// What others will read: without colors and blanks around it.
static std::string Cleaned(const std::string& typed) {
    const std::string plain = StringExtender::CleanBBCode(typed);
    // "  Max  " gives from = 2 and a last letter at 4, so 3 characters remain. Blanks alone give
    // an empty name.
    const size_t from = plain.find_first_not_of(' ');
    return from == plain.npos ? "" : plain.substr(from, plain.find_last_not_of(' ') + 1 - from);
}

void QbrEnterName::OnActivated() { AskAnew(); }
void QbrEnterName::OnFrame() {
    const bool hasName = !Text::IsBlank(Cleaned(nameField->Value()));
    if (hasName != _done->IsEnabled()) _done->SetState(hasName ? ButtonState::Normal : ButtonState::Disabled);
}

void QbrEnterName::ResetInputField() { nameField->SetValue(Cleaned(UserData::Name)); }

// The player types at once, also after a name that was refused.
void QbrEnterName::AskAnew() {
    ResetInputField();
    nameField->SetFocus(true);
}

void QbrEnterName::OnChangeNameClick() {
    const std::string name = Cleaned(nameField->Value());
    if (Text::IsBlank(name)) return AskAnew();
    if (!BadWordsHandler::CheckForBadWords(name)) return ChangeName(name);
    Messages::Show(Localization::Text("1049"), 3);
    AskAnew();
}

void QbrEnterName::ChangeName(const std::string& value) {
    // Set before ResetInputField, which fills the field from UserData::Name.
    UserData::Name = Cleaned(value);
    DAL::Legacy::UserAPI::SetName(UserData::Name);
    UserData::Profile.WhenLoaded([name = UserData::Name] { UserData::Name = name; });  // it may be from before
    ResetInputField();
    QBRgarageManager::Instance->NameEntered();
}
