/*
 * Asks for a name, keeps the window open while the name is refused, and hands a good one to the
 * callback in the parameters.
 */
#include "NameOfMap.h"

#include "BadWordsHandler.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Text/Text.h"
#include "Messages.h"

void NameOfMap::OnShow() {
    _input->SetValue(Params().At<std::string>(0));
    _input->SetFocus(true);
}

void NameOfMap::Refuse(const std::string& reason) {
    Messages::Show(Localization::Text(reason), 3);
    _input->SetFocus(true);
}

void NameOfMap::NameOfMapEntered() {
    constexpr size_t shortest = 4;
    // Spaces at the ends don't count: " abc " has a length of 3 and is refused.
    const std::string name = Text::Trim(_input->Value());
    if (Text::Length(name) < shortest) return Refuse("0865");
    if (BadWordsHandler::CheckForBadWords(name)) return Refuse("1049");
    const auto then = Params().At<Callback<const std::string&>>(1);
    Close();
    then(name);
}
