#pragma once
#include "Dal/DAL/Settings.h"
#include "Engine/Engine.h"
#include "Engine/Interface/TextInput.h"

// What developers change of the player who is signed in, and of the
// day. An input that is no number, or no date, changes nothing.
class DevConsole_Tweaks : public Component {
public:
    void SetKeys();
    void SetCoins();
    void SetGems();
    void SetExp();
    void SetLevel();  // he begins it without experience for the next one
    void SetPlayerRating();
    void SetTestTime();  // the game's clock goes on from there, in this run
    void StartBooster();
    static void StartTraining();  // forgets all settings: he plays as if for the first time, with what he owns

private:
    struct TimeBlock {
        Ref<TextInput> inputDay, inputMonth, inputYear;

        DESCRIBE(TimeBlock, (), (inputDay, inputMonth, inputYear))
    };
    Ref<TextInput> inputKeys, inputCoins, inputGems, inputExp, inputLevel, inputRating;
    TimeBlock timeBlock;

    void OnFirstRun() override {
        if (DAL::Settings::HasWebHost()) Show();  // else it is only looked at
    }
    void Show();
    void Answer(bool isDone);

    DESCRIBE(DevConsole_Tweaks, (Component),
        (SetKeys, SetCoins, SetGems, SetExp, SetLevel, SetPlayerRating, SetTestTime, StartBooster, StartTraining),
        (inputKeys, inputCoins, inputGems, inputExp, inputLevel, inputRating, timeBlock))
};
