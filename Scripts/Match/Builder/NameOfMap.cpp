#include "NameOfMap.h"

#include "BadWordsHandler.h"
#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Text/Text.h"
#include "Messages.h"

void NameOfMap::OnShow() {
    _input->SetValue(BuilderController::Instance->CurrentMapName());
    _input->SetFocus(true);
}

void NameOfMap::NameOfMapEntered() {
    constexpr size_t shortest = 4;
    const std::string name = Text::Trim(_input->Value());
    if (Text::Length(name) < shortest) return Messages::Show(Localization::Text("0865"), 3);
    if (BadWordsHandler::CheckForBadWords(name)) return Messages::Show(Localization::Text("1049"), 3);
    BuilderController::Instance->SetCurrentMapName(name);
    const Callback<> then = Params().At<Callback<>>(0);
    Close();
    then();
}
