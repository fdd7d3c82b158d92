/*
 * Checks models from their XML to the objects in a scene. Some tests use the game's built content,
 * through Copy, ModelData::Find or Resources. The others set up a Workshop: they write XML into a
 * folder of its own, run the real BuildContent program there, and then look at its output, its
 * success or the model file that it wrote. Vertices are stored as small whole numbers relative to
 * their part, so tests that measure shapes first bring them back through the batch's unit and the
 * poses of the parts.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "Engine/Content/Resources.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Drawing/Texture.h"
#include "Engine/Maths/Bounds.h"
#include "Engine/Models/ModelData.h"
#include "Folders.h"
#include "Tests/World.h"

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {
    // Goes up through the parents and multiplies their resting poses from the root down, so the
    // result takes points of the part into the space of the model. A negative index ends the way
    // with the neutral pose.
    Pose PlaceOf(const ModelData& model, int part) {
        return part < 0 ? Pose{} : PlaceOf(model, model.parts[part].parent) * model.parts[part].rest;
    }

    // The numbers as they are stored; they become lengths only when multiplied by the unit of the
    // batch that the vertex belongs to.
    Vector3 InUnits(const ModelVertex& vertex) {
        return {float(vertex.place[0]), float(vertex.place[1]), float(vertex.place[2])};
    }

    // A small project of its own, in which the content is built.
    class Workshop {
    public:
        Workshop() {
            // Write needs these folders, since a file stream creates none and Write reports no
            // failure.
            for (const char* folder : {"Models", "Maps"}) fs::create_directories(_folder / "Assets" / folder);
            fs::copy(fs::path(ASSETS) / "Tiles", _folder / "Assets/Tiles", fs::copy_options::recursive);
        }
        ~Workshop() { fs::remove_all(_folder); }

        // Replaces what the file held before, so a test can change a model between two builds.
        void Write(const std::string& file, const std::string& text) const {
            std::ofstream(_folder / "Assets" / file) << text;
        }
        // What the program says.
        std::string Build() const {
            const fs::path said = _folder / "said.txt";
            // The program works on the folder it is started in. The cd happens in the shell that
            // system starts, so the test's own directory stays as it is; the quotes keep paths
            // with spaces whole.
            const std::string command =
                "cd '" + _folder.string() + "' && '" BUILT_CONTENT "/../BuildContent' >said.txt 2>&1";
            // Tells of the latest build only, so ask Succeeded before building again.
            _succeeded = std::system(command.c_str()) == 0;
            return Resources::ReadFile(said);
        }
        // That result can't be written: a pipe without a reader lies there until the program is ended.
        void BuildAndStopAt(const std::string& result) const {
            const std::string file = "build/Content/" + result + ".model";
            fs::create_directories((_folder / file).parent_path());
            // Opening a pipe for writing waits for a reader, so the program hangs at this result.
            // The loop waits until its output names the result, then the program is killed without
            // a chance to tidy up. The pipe is removed so that the next build can write a plain
            // file there. The program must print the name, or the loop goes on without end.
            const std::string command = "cd '" + _folder.string() + "' && mkfifo " + file +
                " && { '" BUILT_CONTENT "/../BuildContent' >said.txt 2>&1 & } && until grep -q " + result +
                " said.txt; do sleep 0.01; done; kill -9 $!; rm " + file;
            // This leaves only the method and not the test, and it needs a method that returns
            // nothing.
            ASSERT_EQ(std::system(command.c_str()), 0);
        }
        bool Succeeded() const { return _succeeded; }
        ModelData Read(const std::string& model) const {
            return ModelData::Read(_folder / "build/Content/Models" / (model + ".model"));
        }

    private:
        // The process number keeps test programs that run at the same time out of each other's
        // folders.
        fs::path _folder = fs::temp_directory_path() / ("workshop-" + std::to_string(getpid()));
        // Mutable because the tests hold their workshop as const, while Build has to note its
        // result.
        mutable bool _succeeded = false;
    };
}

struct ModelTests : World {};

TEST_F(ModelTests, ATemplateHasAnObjectForEachPartAndPoint) {
    const Ref<SceneObject> figure = Copy("Models/drifter");
    const Ref<SceneObject> hand = figure->Child(
        "Player_Root/Body_Rotate/Arms_Parent/Arms_Point_Rotate_Fps_Right/Arms_Point_Rotate_Right/Arm_Right/Elbow_Right/Wrist_Right/Weapon_Point_Right");
    ASSERT_TRUE(hand);
    EXPECT_NEAR(hand->Position().y, 0.77f, 0.01f);
    EXPECT_EQ(hand->Forward(), -Vector3::Up);  // the arm hangs down
}

TEST_F(ModelTests, AMapGroupsItsPlacesByTheNamesThatTheGameLooksFor) {
    const Ref<SceneObject> harbor = Copy("Maps/harbor");
    for (const char* name :
        {"Respawn", "Respawn_Blue", "Respawn_Red", "Respawn_Deathmatch", "BOT_NODES", "Pickups", "crane/Arm/Hook"})
        EXPECT_TRUE(harbor->Child(name)) << name;
    EXPECT_EQ(harbor->Child("Respawn_Deathmatch")->ChildCount(), 24);

    // A figure's middle is a meter above the ground.
    const ModelData& data = *ModelData::Find("harbor");
    const Vector3 spawn = harbor->Child("Respawn_Blue")->Child(0)->Position();
    const ModelData::Land& land = data.lands[0];
    // Heights lie row after row along z, counted from the corner. With a corner at -10 and cells
    // of 2, x = 5 gives int(7.5), column 7. The height is taken from that grid point without
    // blending, so the check needs level ground around the spawn.
    const int column = int((spawn.x - land.corner.x) / land.cell), row = int((spawn.z - land.corner.z) / land.cell);
    EXPECT_FLOAT_EQ(spawn.y, land.corner.y + land.heights[row * land.width + column] + 1);
}

TEST_F(ModelTests, EachDoorOfAMapMovesByItself) {
    const Ref<SceneObject> harbor = Copy("Maps/harbor");
    const Ref<Model> model = harbor->Get<Model>();
    // A copy from before the turn, to compare with afterwards.
    const std::vector<Pose> closed = model->PartPoses();
    std::vector<Ref<SceneObject>> doors;
    for (const Ref<SceneObject>& child : harbor->Children())
        if (child->Name() == "door") doors.push_back(child->Child("Door_Left"));
    ASSERT_GT(doors.size(), 2u);

    doors[1]->Turn({0, 90, 0});
    int moved = 0;
    // The doors share their names, so one changed rotation shows that the turn of one leaf did not
    // spread to the others.
    for (size_t i = 0; i < closed.size(); i++) moved += model->PartPoses()[i].rotation != closed[i].rotation;
    EXPECT_EQ(moved, 1);
}

TEST_F(ModelTests, FacesLieWhereTheirModelSays) {
    const Workshop workshop;
    // The body reaches from 0 to 1. The lid hangs on its back edge at height 1 and reaches 1
    // forward; turned by -90 about X, forward becomes up, so its tip is at 1 + 1 = 2.
    workshop.Write("Models/chest.xml", R"(<model texels="32" tint="#ff0000">
        <box at="0 0.5 0" size="2 1 1" tile="planks"/>
        <part name="Lid" at="0 1 -0.5" turn="-90 0 0"><box at="0 0.05 0.5" size="2 0.1 1"/></part>
    </model>)");
    workshop.Build();
    ASSERT_TRUE(workshop.Succeeded());

    const ModelData chest = workshop.Read("chest");
    ASSERT_EQ(chest.batches.size(), 1u);
    EXPECT_EQ(chest.boxes.size(), 2u);
    Vector3 highest;
    for (const ModelVertex& vertex : chest.vertices) {
        // The unit comes first, as the pose of a part works on real lengths.
        const Vector3 place = PlaceOf(chest, vertex.part).Point(InUnits(vertex) * chest.batches[0].unit);
        highest.y = std::max(highest.y, place.y);
        if (vertex.part) EXPECT_GT(vertex.tint[0], vertex.tint[1] + 100);  // the lid wears the paint of the model
    }
    EXPECT_NEAR(highest.y, 2, 0.01f);  // it stands open
}

TEST_F(ModelTests, OnlyWhatChangedIsBuiltAgain) {
    const Workshop workshop;
    workshop.Write("Models/crate.xml", R"(<model><box size="1 1 1"/></model>)");
    workshop.Write("Models/pile.xml", R"(<model><use model="crate" count="3" step="0 1 0"/></model>)");
    workshop.Write("Models/rock.xml", R"(<model><box size="2 1 2" tile="rock"/></model>)");
    // The crate, the pile and the rock make three.
    EXPECT_THAT(workshop.Build(), HasSubstr("Built 4 "));  // and the tiles
    EXPECT_EQ(workshop.Build(), "");
    workshop.Write("Models/crate.xml", R"(<model><box size="1 0.5 1"/></model>)");
    // The pile uses the crate, so it is built again with it, while the rock and the tiles stay.
    EXPECT_THAT(workshop.Build(), HasSubstr("Built 2 "));
}

TEST_F(ModelTests, WhoeverStopsTheBuildLosesOnlyWhatIsBeingMade) {
    const Workshop workshop;
    workshop.Write("Models/crate.xml", R"(<model><box size="1 1 1"/></model>)");
    workshop.Write("Maps/shore.xml", R"(<map>
        <sun toward="0 1 0" color="#ffffff 1"/><ambient sky="#ffffff 1" ground="#ffffff 1"/><fog start="45" end="900" max="1"/>
        <sky horizon="#ffffff" mid="#ffffff" zenith="#ffffff" glow="#ffffff 1"/>
        <box size="1 1 1"/>
    </map>)");
    workshop.BuildAndStopAt("Maps/shore");
    // Only the shore is left to make; the crate and the tiles were finished before the stop and
    // are kept.
    EXPECT_THAT(workshop.Build(), HasSubstr("Built 1 "));
}

TEST_F(ModelTests, MistakesOfTheArtAreNamedWithTheirPlace) {
    const Workshop workshop;
    workshop.Write("Models/good.xml", R"(<model><box size="1 1 1"/></model>)");
    const std::pair<const char*, const char*> cases[] = {
        {R"(<box size="1 1"/>)", "size=\"1 1\" should be three numbers"},
        {R"(<box size="1 1 1" tile="plank"/>)", "there is no tile \"plank\""},
        {R"(<use model="goood"/>)", "there is no model \"goood\""},
        {R"(<use model="broken"/>)", "models stand in each other without end; does broken use itself?"},
        {R"(<ball size="1"/>)", "nothing knows <ball>"},
        {R"(<box size="1 1 1" color="red"/>)", "<box> has no \"color\""},
        {R"(<lamp reach="3"/>)", "<lamp> needs its color"},
    };
    for (const auto& [element, mistake] : cases) {
        // The line break puts the element on the second line, which the message has to name. Every
        // case overwrites the same file, so each one is built alone beside the good model.
        workshop.Write("Models/broken.xml", std::string("<model>\n    ") + element + "\n</model>");
        EXPECT_THAT(workshop.Build(), HasSubstr("Assets/Models/broken.xml:2: " + std::string(mistake)));
        EXPECT_FALSE(workshop.Succeeded());
    }
    EXPECT_EQ(workshop.Read("good").boxes.size(), 1u);  // the rest is built

    std::string limbs;
    // Parts are counted one by one, though they all have the same name: 70 is over the limit.
    for (int i = 0; i < 70; i++) limbs += R"(<part name="Limb"><box size="1 1 1"/></part>)";
    workshop.Write("Models/broken.xml", "<model>" + limbs + "</model>");
    EXPECT_THAT(workshop.Build(), HasSubstr("Models/broken: at most 64 parts can move together"));
}

TEST_F(ModelTests, FacesThatWouldFlickerAreFound) {
    const Workshop workshop;
    // A cube with its faces at 0.5 from the middle. The root element is left open, so that each
    // case can add its boxes on the second line.
    const std::string stone = R"(<model><box size="1 1 1" tile="stone"/>)";
    // clang-format off
    const struct {
        const char* where;
        // A box at 0.4 with a height of 0.2 ends at 0.5, in the plane of the cube's top, while one
        // at 0.41 ends at 0.51 and is clear of it. The covered case has both faces at 0.5 inside a
        // roof that reaches from 0.4 to 0.8, where nobody sees them.
        bool flickers;
        const char* more;
    } cases[] = {
        {"in front and on top", true, R"(<box at="0 0.4 0.3" size="0.4 0.2 0.4" tile="planks"/>)"},
        {"of another part", true, R"(<part name="Lid" at="0 0.4 0"><box size="0.4 0.2 0.4" tile="planks"/></part>)"},
        {"askew", true, R"(<box at="0.9 0.4 0" size="1 0.2 0.4" turn="0 30 0" tint="#e2762f"/>)"},
        {"a little higher", false, R"(<box at="0 0.41 0" size="0.4 0.2 0.4" tile="planks"/>)"},
        {"nobody can tell them apart", false, R"(<box at="0 0.4 0" size="0.4 0.2 0.4" tile="stone"/>)"},
        {"beside it", false, R"(<box at="1 0 0" size="1 1 1" tile="planks"/>)"},
        {"covered", false, R"(<box at="0 0.4 0" size="0.4 0.2 0.4" tile="planks"/><box at="0 0.6 0" size="1.2 0.4 1.2" tile="roof clay"/>)"},
    };
    // clang-format on
    for (const auto& [where, flickers, more] : cases) {
        workshop.Write("Models/stone.xml", stone + "\n" + more + "</model>");
        const std::string said = workshop.Build();
        const bool isFound =
            said.find("stone.xml:2: this lies in one plane with Assets/Models/stone.xml:1") != said.npos;
        EXPECT_EQ(isFound, flickers) << where << ": " << said;
        // Such faces make the whole build fail, so the harmless cases must also end in success.
        EXPECT_EQ(workshop.Succeeded(), !flickers);
    }
}

TEST_F(ModelTests, ADamagedFileIsRefused) {
    const fs::path file = fs::temp_directory_path() / ("cut-" + std::to_string(getpid()) + ".model");
    const std::string whole = Resources::ReadFile(Resources::Find("Models/crate", ".model"));
    // Gives the message of the refusal, or an empty text when the file is accepted. The stream is
    // a temporary that closes at the end of its statement, so the bytes are on disk before they
    // are read.
    const auto errorOf = [&](const std::string& bytes) {
        std::ofstream(file) << bytes;
        try {
            ModelData::Read(file);
        } catch (const std::runtime_error& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(errorOf(whole), "");
    // From an empty file to one that lacks just its last byte.
    for (const size_t length : {size_t(0), size_t(3), whole.size() / 2, whole.size() - 1})
        EXPECT_THAT(errorOf(whole.substr(0, length)), testing::HasSubstr("is damaged")) << length;
    for (const size_t place : {size_t(0), size_t(5), whole.size() / 2, whole.size() - 1}) {
        std::string changed = whole;
        // Turning over all eight bits makes sure that the byte differs, whatever it was.
        changed[place] = char(~changed[place]);
        // A change in the first byte is reported in words of its own, before any talk of damage.
        EXPECT_THAT(errorOf(changed), testing::HasSubstr(place ? "is damaged" : "another version")) << place;
    }
    fs::remove(file);
}

TEST_F(ModelTests, LightIsBakedIntoCornersAndStoppedByWalls) {
    const Workshop workshop;
    // The floor's top is at height 0 and the wall stands across its whole depth from x = -0.5 to
    // 0.5. The lamp at x = 3 reaches 8, far enough to light the floor behind the wall, so only the
    // wall can keep that side dark.
    workshop.Write("Models/yard.xml", R"(<model>
        <box at="0 -0.5 0" size="12 1 4"/>
        <box at="0 2 0" size="1 4 4"/>
        <lamp at="3 1 0" color="#ffffff 1" reach="8"/>
    </model>)");
    workshop.Build();
    const ModelData yard = workshop.Read("yard");
    int shadeByWall = 0, shadeInTheOpen = 0, lightBeforeWall = 0, lightBehindWall = 0;
    for (const ModelVertex& vertex : yard.vertices) {
        // Takes only faces that look up, and of these only the ones near height 0, which leaves
        // out the top of the wall.
        if (vertex.normal[1] < 100 || vertex.place[1] * yard.batches[0].unit > 0.1f) continue;  // of the floor
        // The choice below picks the variable to write to, so the last vertex of each group
        // counts. The limit of 0.6 lies just outside the wall's face at 0.5.
        const float x = vertex.place[0] * yard.batches[0].unit;
        (std::abs(x) < 0.6f ? shadeByWall : shadeInTheOpen) = vertex.shade;
        // The brightest corner counts, as light fades with distance; corners within 0.6 of the
        // middle belong to neither side.
        if (x > 0.6f) lightBeforeWall = std::max(lightBeforeWall, int(vertex.lamps[0]));
        if (x < -0.6f) lightBehindWall = std::max(lightBehindWall, int(vertex.lamps[0]));
    }
    EXPECT_LT(shadeByWall, 200);
    EXPECT_EQ(shadeInTheOpen, 255);
    EXPECT_GT(lightBeforeWall, 50);
    EXPECT_EQ(lightBehindWall, 0);
}

TEST_F(ModelTests, ItemsHaveAPictureOnClearGround) {
    const Texture picture = Texture::Load("weaponicons/Weapon_1");
    ASSERT_TRUE(picture);
    // The corner must be fully clear and the middle, where the item is, fully solid.
    EXPECT_EQ(picture.Pixel(0, 0).a, 0);
    EXPECT_EQ(picture.Pixel(picture.Width() / 2, picture.Height() / 2).a, 1);
}

// One sees no change when a figure walks away, and its shadow fits to it: each part reaches as far in all of its forms.
TEST_F(ModelTests, FineModelsHaveTheSameOutlineFromAfarAndAsAShadow) {
    // The number is the share of the near form's indices that the far form must stay below: at
    // 0.4, a rifle of 1000 indices may keep fewer than 400 from afar.
    const std::vector<std::pair<const char*, float>> models = {
        {"drifter", 0.6f},
        {"keeper", 0.6f},
        {"diver", 0.6f},
        {"skin4", 0.6f},
        {"rifle", 0.4f},
        {"Head_Gold", 0.8f},
        {"Body_Paladin", 0.6f},
        {"Legs_Speedy", 0.7f},
    };
    for (const auto& [name, share] : models) {
        SCOPED_TRACE(name);
        const ModelData& model = *ModelData::Find(name);
        // The order is fixed: near, afar, shadow. Stop here if one is missing, since all three are
        // used by index below.
        ASSERT_EQ(model.batches.size(), 3u);
        const ModelData::Batch &near = model.batches[0], &afar = model.batches[1], &shadow = model.batches[2];
        // One form ends at the very distance where the next begins, so there is neither a gap nor
        // a stretch with both.
        EXPECT_EQ(near.to, afar.from);
        EXPECT_LT(float(afar.indices), float(near.indices) * share);
        EXPECT_LE(shadow.indices, afar.indices);
        EXPECT_EQ(shadow.from, std::numeric_limits<float>::infinity());  // nobody sees it itself
        EXPECT_TRUE(shadow.castsShadow && !near.castsShadow && !afar.castsShadow);

        // Measures one form in the space of the model. The forms share the vertex and index lists,
        // so it walks only the batch's own range of indices.
        const auto spaceOf = [&](const ModelData::Batch& batch) {
            Bounds space = Bounds::Around({0, 1, 0}, {});
            for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i++) {
                const ModelVertex& corner = model.vertices[model.indices[i]];
                // Scale and shift by the batch first, then place by the part, or forms with
                // different units could not be compared.
                space.Include(PlaceOf(model, corner.part).Point(batch.origin + InUnits(corner) * batch.unit));
            }
            return space;
        };
        const Bounds whole = spaceOf(near);
        for (const ModelData::Batch* form : {&afar, &shadow}) {
            const Bounds space = spaceOf(*form);
            // Opposite corners of the two boxes may each be off by less than 0.08, which bounds
            // the difference on every side.
            EXPECT_LT(Vector3::Distance(space.lowest, whole.lowest), 0.08f);
            EXPECT_LT(Vector3::Distance(space.highest, whole.highest), 0.08f);
        }
    }
}
