/*
 * Builds small panels from a few lines of markup and checks that score panels, the bonus and
 * buttons do what they are told. Open writes the markup, copies it into the scene and lets two
 * frames pass; afterwards a test calls the components or presses the boxes and reads the labels by
 * name.
 */
#include "BattleScreenAids.h"

#include "GameWorld.h"

// What screens of battles may show and do besides.
struct BattleScreenAids : LoggedInWorld {
    Ref<SceneObject> panel;

    // The parts become children or components of one panel, so their attributes can name labels of
    // the same markup.
    void Open(const std::string& parts) {
        Write("Test/Aids.xml", "<panel>" + parts + "</panel>");
        panel = Copy("Test/Aids");
        RunFrames(2);
    }
    // The label has to be in the scene and found by its name, as the result is used without a
    // check.
    static std::string TextOf(const char* label) { return Scenes::Find(label)->Get<Label>()->Text(); }
};

TEST_F(BattleScreenAids, ShowTheFiguresOfAMatchAndABonus) {
    Open(
        R"(<DeathmatchPanel _kills="kills" _timer="time"/><TeamBattlePanel _bluePoints="ours" _redPoints="theirs" _timer="time"/>
        <RewardBonusItem _valueLabel="more" _mainTween="badge" _valueTween="more"/>
        <label name="kills"/><label name="time"/><label name="ours"/><label name="theirs"/><box name="badge"><ScaleTween enabled="false"/></box>
        <label name="more"><AlphaTween enabled="false" from="0"/></label>)");
    panel->Get<DeathmatchPanel>()->SetKills(7);
    panel->Get<TeamBattlePanel>()->SetMyPoints(12);
    panel->Get<TeamBattlePanel>()->SetEnemyPoints(9);
    // The three texts are read as one: "7", "12" and "9".
    EXPECT_EQ(TextOf("kills") + TextOf("ours") + TextOf("theirs"), "7129");
    EXPECT_EQ(panel->Get<DeathmatchPanel>()->GetTimer(), panel->Get<TeamBattlePanel>()->GetTimer());

    const Ref<RewardBonusItem> bonus = panel->Get<RewardBonusItem>();
    // Taken before Show hides the number, so that it can still be asked while it is switched off.
    const Ref<SceneObject> number = Scenes::Find("more");
    // Show keeps the number back; ShowValue brings it and starts its fading in.
    bonus->Show(5);
    EXPECT_FALSE(number->IsActive());
    bonus->ShowValue();
    EXPECT_TRUE(number->IsActive() && number->Get<AlphaTween>()->IsEnabled());
    EXPECT_EQ(TextOf("more"), "+5");
}

TEST_F(BattleScreenAids, AButtonDoesWhatItsKindSays) {
    Open(R"(<label name="heard" text="0"/>
        <Slider name="volume" _value="0.5" width="200" height="40"><box name="louder" width="40" height="40"><TS_MobileButton buttonType="slider_plus"/></box></Slider>
        <row top="0"><box name="Русский" width="40" height="40"><TS_MobileButton buttonType="switch_flags"/><box name="own"/></box>
            <box name="English" width="40" height="40"><TS_MobileButton buttonType="switch_flags"/><box name="other"/></box></row>
        <label name="told" text="0" bottom="0" width="80" height="40"><box width="40" height="40" name="word"><TS_MobileButton buttonType="send_string_name" MessageToMainMenu="SetText"/></box></label>)");
    // Each box finds its own task by its buttonType: the first moves the slider around it by 0.2,
    // the second takes its own name as the language, the third sends its name to SetText.
    for (const char* const button : {"louder", "Русский", "word"}) Touches::Press(*Scenes::Find(button), true);
    EXPECT_FLOAT_EQ(Scenes::Find("volume")->Get<Slider>()->Value(), 0.7f);
    EXPECT_EQ(Localization::Language(), "Русский");
    // What lies within the button of the chosen language is shown, and what lies within the other
    // one is hidden.
    EXPECT_TRUE(Scenes::Find("own") && !Scenes::Find("other"));
    EXPECT_EQ(TextOf("told"), "word");
}
