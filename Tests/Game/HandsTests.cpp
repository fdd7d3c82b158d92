/*
 * Asks whether the controls still answer after random pressing, once with keys and once with
 * touches. HandsOnField builds a battle on flat ground, and WhatIsWrong then lets go of
 * everything, closes what is open and tries the controls that show something. Answers does one
 * such try: it compares the control's reading before the press with those in the frames after it.
 * The first silent control ends the questioning and is named with what he was doing.
 */
#include "Battle.h"
#include "CarriedConsumables.h"
#include "EmotionController.h"
#include "GameMode.h"
#include "Hands.h"
#include "WeaponData.h"

// He stands on a plain field, where blocks cost nothing.
struct HandsOnField : Hands {
    explicit HandsOnField(bool isPhone) : Hands(isPhone) {
        for (const int item : {1, 2}) CarriedConsumables::Instance().PickUp(item, 99);
        // The ground is 1 high around y = -0.5, so its top is y = 0, where he is put below.
        Write("Scenes/Field.xml", R"(<scene><object position="0 -0.5 0"><BoxCollider _size="400 1 400"/></object>
            <object name="Things"><NetworkView id="2" calls="CreateOnOthers DestroyOnOthers"/><SceneObjectInstantiater _view="."/><BuildInGameController/></object>
            <object template="Battle"/></scene>)");
        Battle::Begin(GameMode::Arena);
        Scenes::Load("Field");
        RunFrames(5);
        Me().Object()->SetPosition({});
        Life::Mine().mostHealth = 1e6f;  // he may stand in his own fire
        Life::Mine().SetHealth(1e6f);
        Run(1);
    }

    bool Answers(const Control& control) {
        _free.x += 10;
        Me().Object()->SetPosition(_free);
        RunFrames(5);
        // The limit of 300 frames turns a weapon that never gets ready into a failed answer
        // instead of an endless wait.
        for (int i = 0; i < 300 && (InHand().IsReload() || Me().trigger.MustWait()); i++) RunFrames(1);
        const Vector3 before = control.shows();
        bool answers = false;
        Press(control);
        // A change is remembered even if it passes: the trigger's reading goes from 1 to 0 and
        // back after the release in the sixth round. The loop ends early only when the control has
        // both answered and been let go of.
        for (int i = 0; i < 25 && !(answers && _held.empty()); i++) {
            if (i == 5) LetGo(control);
            RunFrames(1);
            answers |= Vector3::Distance(control.shows(), before) > 0.2f;
        }
        return answers;
    }
    std::string WhatIsWrong() {
        LetGoOfAll();
        MenuController::Instance->CloseAll();
        EmotionController::instance->CloseList();
        RunFrames(5);
        // What he is left with is asked first: whoever puts it away before that hears of nothing.
        const Control &fire = controls[0], &build = controls[1];
        // Build switches the mode, so Fire is tried with a weapon as well as with blocks, and the
        // second Build brings back the mode he was left in.
        for (const Control* const one : {&fire, &build, &fire, &build})
            if (!Answers(*one)) return Silent(*one);
        if (Builds()) Answers(build);
        WeaponData::onSelect(2);  // each slot is another one than that before it
        SetRounds(WeaponData::Instance().currentWeapons[2], 1, 60);
        // Controls that show nothing must be skipped, for Answers calls shows. The pause is last
        // in the table, so its menu covers none of the others.
        for (const Control& one : controls)
            if (one.shows && &one != &fire && &one != &build && !Answers(one)) return Silent(one);
        // The last control has opened the pause; now the key must close it, on a phone too.
        InputFeed::Press(Key::Escape);
        RunFrames(5);
        InputFeed::Release(Key::Escape);
        RunFrames(5);
        return MenuController::IsAnyOpened() ? "The pause stays open" : "";
    }
    static std::string Silent(const Control& control) {
        const std::string with = Builds() ? "he builds" : "he holds " + InHand().Object()->Name();
        return std::string(control.name) + " does nothing while " + with;
    }

private:
    // One round of questions makes at most 17 tries, 10 apart, so he gets no farther than x = -20
    // on a field that ends at 200.
    Vector3 _free{-190, 0, 60};  // where he hasn't built
};

TEST(StillAnswers, EachKey) {
    AskAfterRandomDeeds(40, [] { return HandsOnField(false); });
}
TEST(StillAnswers, EachButtonOfAPhone) {
    AskAfterRandomDeeds(40, [] { return HandsOnField(true); });
}
