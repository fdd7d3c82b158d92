/*
 * Answers what the game asks about its machine, mostly from SDL, while settings given for this run
 * go before what SDL finds. Whether SDL's video part is running decides where the clipboard lives:
 * on the desktop, or in a text of this process that both clipboard methods share. Web addresses
 * are checked here before SDL gets them.
 */
#include "Device.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <unordered_map>

#include "Engine/Input/Input.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/RunState.h"
#include "Setting.h"

namespace {
    const Setting<int> memory("Memory", 0);
    const Setting<std::string> language("SystemLanguage", "");
    const Setting<std::string> version("Version", "1.0.0");

    std::string clipboard;  // without a window
    BEGINS_ANEW(clipboard)

    bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO); }
}

Platform Device::RunningPlatform() { return Input::IsPhoneLike() ? Platform::Android : Platform::Desktop; }
int Device::Memory() { return memory ? memory : SDL_GetSystemRAM(); }
std::string Device::Version() { return version; }

std::string Device::Language() {
    // clang-format off
    static const std::unordered_map<std::string, std::string> names{
        {"ru", "Russian"}, {"uk", "Ukrainian"}, {"be", "Byelorussian"}, {"de", "German"}, {"fr", "French"},
        {"es", "Spanish"}, {"it", "Italian"}, {"pt", "Portuguese"}, {"pl", "Polish"}, {"tr", "Turkish"},
        {"zh", "Chinese"}, {"ja", "Japanese"}, {"ko", "Korean"}};
    // clang-format on
    const std::string& given = language;
    if (!given.empty()) return given;
    // SDL allocates the list, best choice first, and its owner frees it. Only the first entry
    // counts; its country is a field of its own, so Portuguese of Brazil is found as "pt", too.
    const std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
    const auto name = names.find(preferred && preferred->language ? preferred->language : "");
    return name == names.end() ? "English" : name->second;
}

std::string Device::WrittenWith(Key key) {
    constexpr SDL_Keycode firstSeen = '!', firstOfOthers = 0x250;
    if (key < Key::A || key > Key::Z) return "";
    // Letters follow each other without gaps in both enumerations. Key::Q is 16 after Key::A, and
    // so is its scan code, which stands for a place on the keyboard; a French layout has 'a'
    // there, which becomes "A".
    const SDL_Keycode character = SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + int(key) - int(Key::A)));
    std::string written;
    // The lower bound drops 0, which is SDL's unknown key, and the space. The upper one drops
    // other scripts, such as the Cyrillic 0x439 on a Russian Q, and SDL's codes for keys without a
    // character, which are far larger.
    if (character >= firstSeen && character < firstOfOthers) Text::Add(written, char32_t(character));
    return Text::ToUpper(written);
}

// SDL hands the address to this program, and is content where there is none.
static bool CanOpenWebPages() {
    const char* const path = std::getenv("PATH");
    return std::ranges::any_of(Text::Split(path ? path : "", ':'),
        [](const std::string& folder) { return access((folder + "/xdg-open").c_str(), X_OK) == 0; });
}
bool Device::OpenWebPage(const std::string& address) {
    // Other schemes, such as file:, are refused before anything is started.
    if ((!address.starts_with("https://") && !address.starts_with("http://")) || !CanOpenWebPages()) return false;
    return SDL_OpenURL(address.c_str()) == 0;  // as one argument, past any shell
}

std::string Device::Clipboard() {
    if (!HasWindow()) return clipboard;
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}
void Device::SetClipboard(const std::string& text) {
    if (HasWindow()) SDL_SetClipboardText(text.c_str());
    else clipboard = text;
}

void Device::KeepAwake(bool awake) {
    if (awake) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
}
