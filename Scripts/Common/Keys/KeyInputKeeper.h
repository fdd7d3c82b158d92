#pragma once
#include <map>

#include "Engine/Engine.h"
#include "Engine/Input/Key.h"

class KeyInputButton;

// The keys of a desktop player: one for each command, such as "Reload". Until Init has run there are none.
// As a component it shows a row for each command in the options, and
// waits there for its new key. What is chosen is a setting of the player.
class KeyInputKeeper : public Component {
public:
    static const char* const defaultConfig;  // all commands, each with its usual key

    static void Init(const std::string& input);  // command, key, command, key; an empty text gives the usual ones
    static std::string DictionaryToConfigString();
    static Key GetKeyCode(const std::string& command);  // None when it has no key
    // What stands on it, or "Left button" in the player's language.
    static std::string NameOfKey(const std::string& command);
    static std::string WithoutKey();  // the names of those that have none, with commas

    static void AddButton(const std::string& command, const Ref<KeyInputButton>& button);
    static void StartSettingInput(const std::string& command);
    static bool IsSetting() { return isSetting; }
    // Of the command that is being set: whether what was pressed for it can't be its key.
    static bool HasRefused() { return hasRefused; }
    static const std::string& CurrentCommand() { return currentCommand; }
    static void SetNewCode(Key key);  // another command loses it
    static bool HasUsualKeys();       // all commands
    static void TakeUsualKeys();      // for all commands, whatever the player has chosen

private:
    static inline std::map<std::string, Key> allInput;
    static inline std::vector<std::string> commands;  // in their order
    static inline std::map<std::string, Ref<KeyInputButton>> currentUIButtons;
    static inline std::string currentCommand;
    static inline bool isSetting = false, hasRefused = false;
    BEGINS_ANEW(allInput, commands, currentUIButtons, currentCommand, isSetting, hasRefused)

    Ref<SceneObject> _row;  // of which each command gets a copy

    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override { EndSetting(); }
    static void CheckKey();
    static void UseForWalking();
    static void EndSetting();
    static bool IsOnlyClick();
    static void Refuse();
    static void ShowButton(const std::string& command);
    static void Bind(const std::string& command, Key key);

    DESCRIBE(KeyInputKeeper, (Component), (GetKeyCode, IsSetting, TakeUsualKeys), (_row))
};
