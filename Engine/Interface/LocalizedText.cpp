/*
 * Keeps a label in step with the current language. Show looks the text up, remembers it in _shown
 * and writes it into the label. Renew does so only while the label still holds that very text,
 * which is how a text written by someone else survives.
 */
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
    Localization::onChanged.Add({this, &LocalizedText::Renew});
    // Changes of the language are not heard while inactive, so they are caught up with here.
    Renew();
}
void LocalizedText::OnDeactivated() { Localization::onChanged.Remove({this, &LocalizedText::Renew}); }

void LocalizedText::Renew() {
    const Ref<Label> label = Object()->Get<Label>();
    if (label && label->Text() == _shown) Show();
}

void LocalizedText::Show() {
    _shown = Localization::Text(_key, _argument);
    if (const Ref<Label> label = Object()->Get<Label>()) label->SetText(_shown);
}

// ---------------------------------------------------------------- texts as panels have them

static std::string KeyOf(const std::string& text) { return text.substr(1, text.find(' ') - 1); }
static std::string ArgumentOf(const std::string& text) {
    // Only the first blank divides: "@level 20 of 30" has the key "level" and the argument "20 of
    // 30".
    const size_t blank = text.find(' ');
    return blank == text.npos ? "" : text.substr(blank + 1);
}

void LocalizedText::Check(const std::string& text) {
    if (text.starts_with('@') && !Localization::Has(KeyOf(text)))
        throw BadValue("there is no text \"" + KeyOf(text) + "\"");
}

void LocalizedText::Write(Label& label, const std::string& text) {
    if (!text.starts_with('@')) return label.SetText(text);
    const Ref<LocalizedText> localized = label.Object()->GetOrAdd<LocalizedText>();
    // The fields are set directly, as SetKey and SetArgument show nothing while the object is
    // inactive, and the label is to be filled at once.
    localized->_key = KeyOf(text);
    localized->_argument = ArgumentOf(text);
    localized->Show();
}

std::string LocalizedText::Read(const std::string& text) {
    return text.starts_with('@') ? Localization::Text(KeyOf(text), ArgumentOf(text)) : text;
}
