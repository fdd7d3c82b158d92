#include "LocalizedText.h"

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Label.h"

void LocalizedText::SetKey(const std::string& key) {
    _key = key;
    if (IsActive()) Show();
}
void LocalizedText::SetArgument(const std::string& argument) {
    _argument = argument;
    if (IsActive()) Show();
}

void LocalizedText::OnActivated() {
    Localization::onChanged.Add({this, &LocalizedText::Show});
    Show();
}
void LocalizedText::OnDeactivated() { Localization::onChanged.Remove({this, &LocalizedText::Show}); }

void LocalizedText::Show() {
    if (const Ref<Label> label = Object()->Get<Label>()) label->SetText(Text::Format(Localization::Text(_key), _argument));
}
