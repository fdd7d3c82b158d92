/*
 * Keeps the binding of commands to keys and lets the player change it. Init fills the map from the
 * saved text and completes it from defaultConfig; lookups then read the map. A click on a row
 * leads to StartSettingInput, after which OnFrame hands each press to CheckKey, and this ends the
 * waiting, refuses the key or binds it through SetNewCode. The state is static, so the rows, the
 * page and the game share one set of bindings.
 */
#include "KeyInputKeeper.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Device.h"
#include "Engine/Text/Text.h"
#include "KeyInputButton.h"
#include "PlayerSettings.h"

// The options show them in this order.
const char* const KeyInputKeeper::defaultConfig =
    "Up W Down S Left A Right D Jump Space Fire Mouse0 Scope Mouse1 Reload R Grenade G Health B "
    "Craft I Upgrade F Build E Map M Camera C Emotion J Chat T Send Return Menu Tab";

static constexpr const char* fixedCommand = "Send";  // fields of text know no other key for it than Return

static Key ReadKey(const std::string& name) {
    try {
        return Key(ReadMember(name, MembersOf(Key())));
    } catch (const BadValue&) {
        // An unknown name counts as no key instead of stopping the reading. Init still finds the
        // command in the map then, so it doesn't get its usual key back.
        return Key::None;
    }
}

static std::vector<std::pair<std::string, Key>> ReadKeys(const std::string& config) {
    std::vector<std::string> words = Text::Split(config, ' ');
    std::erase(words, "");
    std::vector<std::pair<std::string, Key>> keys;
    // Words are read in pairs, and a last command without a key is dropped: "Jump Space Fire"
    // gives only Jump.
    for (size_t i = 0; i + 1 < words.size(); i += 2) keys.emplace_back(words[i], ReadKey(words[i + 1]));
    return keys;
}

void KeyInputKeeper::Init(const std::string& input) {
    allInput.clear();
    commands.clear();
    for (const auto& [command, key] : ReadKeys(input)) {
        // A command that is named twice keeps its first place in the order but gets its last key.
        if (!allInput.contains(command)) commands.push_back(command);
        allInput[command] = key;
    }
    for (const auto& [command, key] : ReadKeys(defaultConfig)) {
        if (allInput.contains(command)) continue;
        // It is new since he chose his keys, and has its usual one, unless that is taken.
        const bool isTaken = std::ranges::count(commands, key, &KeyInputKeeper::GetKeyCode) > 0;
        // Added only after the check for a taken key. If the saved text has "Jump M" and lacks
        // Map, Map finds M in use and starts with none.
        commands.push_back(command);
        allInput[command] = isTaken ? Key::None : key;
    }
    // Needs no entry in commands here, because defaultConfig contains "Send" and the loop above
    // has added it if the saved text had not.
    allInput[fixedCommand] = Key::Return;  // whatever he had chosen
    UseForWalking();
}
void KeyInputKeeper::UseForWalking() {
    // Input gets the four keys as they are now, so this has to run again after a binding changes.
    // The order is left, right, down, up.
    Input::SetWalkingKeys(GetKeyCode("Left"), GetKeyCode("Right"), GetKeyCode("Down"), GetKeyCode("Up"));
}

std::string KeyInputKeeper::DictionaryToConfigString() {
    std::string config;
    // Walks commands and not the map, to keep their order. The space left at the end does no harm,
    // since ReadKeys erases empty words.
    for (const std::string& command : commands)
        config += command + " " + PrintMember(int64_t(allInput[command]), MembersOf(Key())) + " ";
    return config;
}

Key KeyInputKeeper::GetKeyCode(const std::string& command) {
    const auto found = allInput.find(command);
    return found == allInput.end() ? Key::None : found->second;
}

std::string KeyInputKeeper::NameOfKey(const std::string& command) {
    const Key key = GetKeyCode(command);
    if (key == Key::None) return "—";  // another command has taken it
    // What the device reports for the key comes first, then the translated name, and last the
    // plain member name.
    if (const std::string written = Device::WrittenWith(key); !written.empty()) return written;
    const std::string name = PrintMember(int64_t(key), MembersOf(key)), text = "key." + name;
    return Localization::Has(text) ? Localization::Text(text) : name;
}

std::string KeyInputKeeper::WithoutKey() {
    std::string names;
    // A command without a translated name is left out, even when it has no key.
    for (const std::string& command : commands)
        if (const std::string name = "keys." + command; GetKeyCode(command) == Key::None && Localization::Has(name))
            names += (names.empty() ? "" : ", ") + Localization::Text(name);
    return names;
}

void KeyInputKeeper::AddButton(const std::string& command, const Ref<KeyInputButton>& button) {
    currentUIButtons[command] = button;
}
void KeyInputKeeper::ShowButton(const std::string& command) {
    if (const Ref<KeyInputButton> button = currentUIButtons[command]) button->Show();
}

void KeyInputKeeper::StartSettingInput(const std::string& command) {
    // Must come before currentCommand changes: it redraws the row that was waiting until now,
    // which would otherwise go on asking for a press.
    EndSetting();
    currentCommand = command;
    isSetting = true;
    ShowButton(command);
}
void KeyInputKeeper::EndSetting() {
    hasRefused = false;
    // The flag is cleared before the redraw because KeyInputButton::Show asks IsSetting. When
    // nothing was waiting, no row is redrawn.
    if (std::exchange(isSetting, false)) ShowButton(currentCommand);
}

void KeyInputKeeper::OnCreated() {
    if (!_row) return;
    for (const auto& [command, key] : ReadKeys(defaultConfig)) {
        if (command == fixedCommand) continue;
        At before(_row->Parent());
        // The command is handed over in prepare because KeyInputButton::OnFirstRun registers the
        // row under it.
        before.prepare = [&](SceneObject& row) { row.Get<KeyInputButton>()->command = command; };
        const Ref<SceneObject> row = Copy(_row, before);
        // Each copy goes in at the place of the pattern row, so the rows follow the order of
        // defaultConfig.
        row->SetSiblingIndex(_row->SiblingIndex());
        LocalizedText::Write(*row->GetBelow<Label>(), "@keys." + command);
    }
    // The pattern has served its purpose and stands for no command, so it must not remain among
    // the rows.
    _row->DestroyNow();
}
void KeyInputKeeper::OnFrame() {
    if (isSetting && (Input::AnyWentDown() || Input::UnknownWentDown())) CheckKey();
}

// The left button can be chosen on the command's own row, but not for "Menu": each click would close the menu that it
// opens, the options too. Anywhere else it is a click like any other, and ends the waiting.
bool KeyInputKeeper::IsOnlyClick() {
    if (!Input::WentDown(Key::Mouse0)) return false;
    const Ref<KeyInputButton> button = currentUIButtons[currentCommand];
    return currentCommand == "Menu" || (button && Touches::Selected() != button->Object());
}
void KeyInputKeeper::CheckKey() {
    using enum Key;
    static constexpr Key correctKeyCodes[] = {
        A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, Y, Z, Space, Mouse0, Mouse1};
    // Comes before the search, because Mouse0 is also in the list and a click elsewhere would be
    // bound as the key.
    if (IsOnlyClick()) return EndSetting();
    if (Input::WentDown(Escape)) {
        Input::Take(Escape);
        return EndSetting();
    }
    Input::Take(GetKeyCode("Menu"));  // it closes nothing now
    const auto pressed = std::ranges::find_if(correctKeyCodes, &Input::WentDown);
    // A key outside the list, such as X, is refused, but isSetting stays true and the player can
    // try another. If several go down in one frame, the first in the list wins.
    if (pressed == std::end(correctKeyCodes)) return Refuse();
    Input::Take(*pressed);
    SetNewCode(*pressed);
}

void KeyInputKeeper::Refuse() {
    // Stays set until EndSetting, so MissingKeys can go on showing the refusal.
    hasRefused = true;
    Sounds::Play(Sound::Find("interface/refused"));
}

void KeyInputKeeper::SetNewCode(Key key) {
    EndSetting();
    if (key == GetKeyCode(currentCommand)) return;
    // The holder is sought before the new binding is made, or the search could find currentCommand
    // itself. If Reload has R and Jump is given R, Reload ends with None and Jump with R.
    const auto holder = std::ranges::find(commands, key, &KeyInputKeeper::GetKeyCode);
    if (holder != commands.end()) Bind(*holder, Key::None);
    Bind(currentCommand, key);
    UseForWalking();
    // Saved last, so that the text contains both the new binding and the loss of the old holder.
    PlayerSettings::KeyBindings = DictionaryToConfigString();
}
bool KeyInputKeeper::HasUsualKeys() {
    const auto isUsual = [](const auto& binding) { return GetKeyCode(binding.first) == binding.second; };
    return std::ranges::all_of(ReadKeys(defaultConfig), isUsual);
}
void KeyInputKeeper::TakeUsualKeys() {
    EndSetting();
    PlayerSettings::KeyBindings = "";
    std::ranges::for_each(commands, &ShowButton);
}
void KeyInputKeeper::Bind(const std::string& command, Key key) {
    // A command that Init never saw is added to the list, since DictionaryToConfigString saves
    // only what is listed there.
    if (!std::ranges::count(commands, command)) commands.push_back(command);
    allInput[command] = key;
    ShowButton(command);
}
