/*
 * Whole panels are opened as a player would see them and searched for texts and parts that don't
 * fit. The first test goes through the samples in each language and screen shape and gathers what
 * PanelFaults finds. The second shows that the search itself finds each kind of fault and reports
 * none in a sound panel. The last one runs the example menu from its file to the click that
 * chooses a map.
 */
#include <gmock/gmock.h>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "Folders.h"
#include "GameWorld.h"
#include "MapMenu.h"
#include "MenuController.h"
#include "Tools/Panels/PanelFaults.h"
#include "Tools/Panels/PanelSample.h"

using testing::ElementsAre;
using testing::HasSubstr;

// The build does this for the headers in Scripts.
static const OwnEntry<MapMenu, true> entry;

struct Panels : LoggedInWorld {};

// On a desktop each panel stays open while its window is dragged wider or narrower.
TEST_F(Panels, AllTextsHaveRoomInEachLanguageAndOnEachScreen) {
    using Shapes = std::vector<std::pair<int, int>>;
    // Neighbors in this list are steps of one drag, so their order matters: each shape is reached
    // from the one before.
    Shapes desktops{{1280, 720}, {1152, 720}, {1080, 720}, {960, 720}, {540, 960}, {1600, 720}};
    const Shapes phones{{1600, 720}, {1152, 720}, {1080, 720}};
    // Faults are gathered and not checked one by one, so a single run names them all.
    std::string faults;
    for (const std::string& language : Localization::Languages()) {
        Localization::SetLanguage(language);
        for (const bool isPhone : {false, true}) {
            Input::SetPhoneLike(isPhone);
            for (const PanelSample& sample : PanelSample::All()) {
                if (!isPhone && sample.Name().find("-phone") != std::string::npos) continue;
                bool isOpen = false;
                for (const auto& [width, height] : isPhone ? phones : desktops) {
                    Screen::SetSize(width, height);
                    // On a desktop the exchange yields false once and true from then on, so the
                    // sample is shown at the first size and merely gets three frames to adapt at
                    // the others. On a phone isOpen stays false and the sample is shown anew for
                    // each size.
                    if (!std::exchange(isOpen, !isPhone)) sample.Show();
                    else RunFrames(3);
                    const std::string screen =
                        std::to_string(width) + "x" + std::to_string(height) + (isPhone ? " as a phone" : "");
                    for (const std::string& error : TakeErrors()) faults += sample.Name() + ": " + error + "\n";
                    for (const std::string& fault : PanelFaults::Find())
                        faults += sample.Name() + ", " + language + ", " + screen + ": " + fault + "\n";
                }
            }
        }
        // Some faults may depend on the size before, so the next language goes from 1600 back to
        // 1280.
        std::ranges::reverse(desktops);  // in the next language the other way round
    }
    RecordProperty("log", "none");
    EXPECT_TRUE(faults.empty()) << faults << "./panels WORD shows them.";
}

TEST_F(Panels, FaultsAreFound) {
    // The amounts follow from the numbers in the XML. The box ends at 1270 + 100 = 1370, which is
    // 90 past a width of 1280, and two buttons 90 wide that stand 80 apart overlap by 10.
    const struct {
        std::string panel, fault;
    } cases[] = {
        {R"(<label text="Far too long for this" width="60"/>)", "is cut by"},
        {R"(<label text="Out there" left="-30"/>)", "leaves the screen"},
        {R"(<box back="panel" left="1270" width="100" height="100"/>)", "leaves the screen by 90"},
        {R"(<box back="pad" width="200" height="40"><label text="one two three four five six seven" width="120" lines="3"/></box>)",
            "sticks out of its frame"},
        {R"(<label text="One"/><label text="Two"/>)", "lies over \"One\""},
        {R"(<label text="Hidden"/><icon of="coins" size="24"/>)", "is covered by"},
        {R"(<Button name="back" width="90"/><Button width="90" x="80"/>)", "lies over back by 10"},
    };
    for (const auto& [panel, fault] : cases) {
        const std::string path = "Test/" + std::to_string(&fault - &cases[0].fault);
        Write(path + ".xml", "<panel>" + panel + "</panel>");
        const Ref<SceneObject> shown = Copy(path);
        RunFrames(1);
        EXPECT_THAT(PanelFaults::Find(), testing::Contains(HasSubstr(fault))) << panel;
        // The panel goes before the next one opens, or its faults would be found there too.
        shown->DestroyNow();
    }
    Write("Test/fine.xml",
        R"(<panel><view name="list" width="300" height="100"><column><Line text="1" width="200"/><Line text="2" width="200"/></column></view></panel>)");
    Copy("Test/fine");
    RunFrames(1);
    EXPECT_THAT(PanelFaults::Find(), ElementsAre());
}

TEST_F(Panels, TheMenuOfTheirPageWorksAsItStandsThere) {
    Write("UI/Menu/MapMenu.xml", Resources::ReadFile(EXAMPLES "/MapMenu.xml"));
    std::string chosen;
    // Listens before the menu is shown, so that no choice is missed.
    MapMenu::onChosen.Add([&chosen](const std::string& map) { chosen = map; });
    PanelSample{"UI/Menu/MapMenu"}.Show();
    EXPECT_THAT(PanelFaults::Find(), ElementsAre());

    // Buttons that are switched off are left out, so the count has to match the list of maps
    // exactly. The assertion also guards the index 1 used below.
    const std::vector<Ref<Button>> maps = Scenes::Find("maps")->GetAllBelow<Button>(Switched::LeftOut);
    ASSERT_EQ(maps.size(), GameData::Items("Maps").size());
    Touches::Click(*maps[1]->Object());
    RunFrames(3);
    EXPECT_EQ(chosen, GameData::Items("Maps")[1]);
    // Choosing a map closes the menu without a further click.
    EXPECT_FALSE(MenuController::IsAnyOpened());
    EXPECT_THAT(TakeErrors(), ElementsAre());
}
