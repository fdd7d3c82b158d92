/*
 * These tests check what is drawn by asking for numbers instead of looking at pictures: places on
 * the screen, colors of pixels, corners on canvas sheets and indices of triangles. Most build a
 * few objects in the World fixture, let frames pass with Run or RunFrames and then compare. Sky,
 * Screen and the canvas sheets are reached through static calls, so a test that changes them has
 * to put them back. Textures and materials also go through real files, among them damaged ones,
 * whose errors are collected with TakeErrors.
 */
#include <gmock/gmock.h>
#include <turbojpeg.h>

#include <atomic>
#include <thread>

#include "Engine/Drawing/CanvasSheets.h"
#include "Engine/Drawing/Painting/FrontFaces.h"
#include "Engine/Drawing/Painting/View.h"
#include "Engine/Drawing/PostEffects.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Drawing/TextureData.h"
#include "Engine/Interface/Overlay.h"
#include "Engine/Program/Screen.h"
#include "Engine/Time/Helpers.h"
#include "Tests/World.h"

struct DrawingTests : World {
    // Whether it is dark is kept outside the fixture. It is reset before and after each test, so
    // an evening set in one can't darken the next.
    DrawingTests() { Sky::FollowSun(); }
    ~DrawingTests() override { Sky::FollowSun(); }

    Ref<Camera> MakeCamera(const char* name = "Camera") {
        const Ref<Camera> camera = Make(name)->Add<Camera>();
        camera->main = true;
        return camera;
    }
};

TEST_F(DrawingTests, CamerasFindPlacesOnTheScreenAndBack) {
    const Ref<Camera> camera = MakeCamera();
    // The camera is moved and turned on two axes, so a forgotten shift or a wrong order of turning
    // shows up.
    camera->Object()->SetLocalPose({{1, 2, 3}, Quaternion::Euler({10, 30, 0})});
    const Vector3 ahead = camera->Object()->ToWorld({0, 0, 5});
    // A point straight ahead falls in the middle of the picture, and the third number is its
    // distance of 5.
    EXPECT_EQ(camera->ToScreen(ahead), Vector3(float(camera->PixelWidth()) / 2, float(camera->PixelHeight()) / 2, 5));
    EXPECT_GT(camera->ToScreen(ahead + Vector3::Up).y, camera->ToScreen(ahead).y) << "the origin is at the lower left";

    // The way to the screen and back must hold for both values of orthographicSize.
    for (const float size : {0.f, 4.f}) {
        camera->orthographicSize = size;
        const Vector3 place = camera->Object()->ToWorld({1, -0.5f, 7}), screen = camera->ToScreen(place);
        EXPECT_LT(Vector3::Distance(camera->FromScreen(screen), place), 1e-4f);
        const Ray ray = camera->ScreenRay({screen.x, screen.y});
        // The cross product vanishes where the place lies on the line of the ray, however far
        // along it that is.
        EXPECT_LT(Vector3::Cross(ray.direction, place - ray.origin).Length(), 1e-4f) << "the ray passes the place";
    }
}

// What stands behind somebody is left out, but not the long shadow that falls from there before his feet.
TEST_F(DrawingTests, ShadowsAreSeenWhereTheyFall) {
    View view;  // from the origin, ahead
    // A box five to six meters behind the eye, since positive z is ahead.
    const Vector3 lowest{-0.5f, -1.6f, -6}, highest{0.5f, 0.4f, -5};
    EXPECT_FALSE(view.Sees(lowest, highest, {}));
    // The last argument is how far the shadow reaches. Shifted by 12 the box comes to lie between
    // z 6 and 7, in front of the eye; shifted by 3 it ends between -3 and -2, still behind.
    EXPECT_TRUE(view.Sees(lowest, highest, {}, {0, -2, 12}));
    EXPECT_FALSE(view.Sees(lowest, highest, {}, {0, -2, 3})) << "the sun stands high";
    EXPECT_FALSE(view.Sees(lowest, highest, {}, {0, -2, -12})) << "the sun stands ahead";
}

// One sees no change of form through a scope, nor in a large window.
TEST_F(DrawingTests, WhatSeemsFarAwayIsSmallInThePicture) {
    View view;
    // Proportional to the size in pixels of a thing at this distance. A factor of two is left out,
    // which cancels because the test compares ratios only.
    const auto pixelsOf = [&](float meters) {
        return float(view.height) / meters / std::tan(view.fieldOfView / 2 / Degrees);
    };
    const float away = view.SeemsAway(30), pixels = pixelsOf(30);
    view.fieldOfView = 12;
    view.height = 1440;
    // Size falls with distance, so the size at one meter divided by the wanted size gives the
    // distance where both are equal. The narrow angle and the taller picture move it from 30
    // meters to beyond 200.
    const float through = pixelsOf(1) / pixels;  // where it is as large as before
    EXPECT_NEAR(view.SeemsAway(through), away, 0.01f);
    EXPECT_GT(through, 200);
}

TEST_F(DrawingTests, TheMainCameraIsTheFirstMarkedOneThatIsOn) {
    EXPECT_FALSE(Camera::Main());
    const Ref<Camera> first = MakeCamera("First"), second = MakeCamera("Second");
    EXPECT_EQ(Camera::Main(), first);
    // Switching off the whole object or, below, just the component must both pass the role on.
    first->Object()->SetActive(false);
    EXPECT_EQ(Camera::Main(), second);
    second->SetEnabled(false);
    EXPECT_FALSE(Camera::Main());
}

TEST_F(DrawingTests, MaterialsAreSharedUntilAModelAsksForItsOwn) {
    const Ref<Model> first = Make()->Add<Model>(), second = Make()->Add<Model>(), other = Make()->Add<Model>();
    first->SetPath("crate");
    second->SetPath("crate");
    other->SetPath("lamp-post");
    EXPECT_EQ(first->SharedMaterial(), second->SharedMaterial());
    EXPECT_NE(first->SharedMaterial(), other->SharedMaterial());
    EXPECT_EQ(first->SharedMaterial().Name(), "crate");

    // Asking for its own material separates the first model from the second, which keeps the
    // shared one. Asking again gives the same material and not another copy.
    Material own = first->OwnMaterial();
    own.SetShading(Shading::Unlit);
    EXPECT_EQ(first->OwnMaterial(), own);
    EXPECT_EQ(second->SharedMaterial().Shading(), Shading::Lit);

    // A copied model begins by sharing what its source used, here the source's own material, and
    // separates when it asks in turn.
    const Ref<Model> copy = Copy(first->Object())->Get<Model>();
    EXPECT_EQ(copy->SharedMaterial(), own);
    EXPECT_NE(copy->OwnMaterial(), own);
}

TEST_F(DrawingTests, MaterialsComeFromFiles) {
    Write("Materials/test-glass.xml", "<material shading='Clear' color='#ff000080' _Power='0.5' _Rim='#00ff00'/>");
    // Neither the letter case of the path nor the missing ending matters, and the name comes out
    // in the file's spelling.
    const Material glass = Material::Load("materials/Test-Glass");
    ASSERT_TRUE(glass);
    EXPECT_EQ(glass.Name(), "test-glass");
    EXPECT_EQ(glass.Shading(), Shading::Clear);
    EXPECT_EQ(glass.GetFloat("_Power"), 0.5f);
    EXPECT_EQ(glass.GetColor("_Rim"), Color(0, 1, 0));
    EXPECT_FALSE(Material::Load("Materials/none"));

    Write("Materials/test-wrong.xml", "<material\n shine='3'/>");
    EXPECT_TRUE(Material::Load("Materials/test-wrong"));
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_THAT(errors.front(), testing::HasSubstr("test-wrong.xml:2"));
}

TEST_F(DrawingTests, TheLightOfASceneFollowsItsSun) {
    const Ref<Surroundings> air = Make()->Add<Surroundings>();
    EXPECT_FALSE(Sky::IsDark());
    air->map = "arena";
    EXPECT_TRUE(Sky::IsDark()) << "there it is evening";

    const Ref<Light> sun = Make("Sun")->Add<Light>(), moon = Make("Moon")->Add<Light>();
    for (const Ref<Light>& light : {sun, moon}) {
        light->SetEnabled(false);
        // The kind is changed while the light is off, so that switching it on already meets a sun.
        light->kind = LightKind::Sun;
        light->SetEnabled(true);
    }
    sun->SetIntensity(0.2f);
    moon->SetIntensity(0.6f);
    moon->Object()->LookAt({0, -1, 1});
    // toSun points towards the light and Forward away from it, hence the minus. The moon wins with
    // 0.6 against 0.2.
    EXPECT_EQ(Surroundings::Now().toSun, -moon->Object()->Forward()) << "the strongest counts";

    air->SetAmbientColor({0.5f, 0.4f, 0.3f});
    EXPECT_NEAR(air->AmbientColor().g, 0.4f, 1e-4f);
}

TEST_F(DrawingTests, TheEveningComesWithinSeconds) {
    const Color day = Surroundings::Now().zenith;
    Sky::SetDark(true);
    EXPECT_TRUE(Sky::IsDark());
    // IsDark answers with the new aim at once, while the colors move there over time, so the
    // zenith hasn't changed yet.
    EXPECT_EQ(Surroundings::Now().zenith, day);
    Run(5);
    EXPECT_LT(Surroundings::Now().zenith.b, day.b);
    Sky::SetDark(false);
    Run(5);
    EXPECT_EQ(Surroundings::Now().zenith, day);
}

TEST_F(DrawingTests, TexturesGoToPngAndBack) {
    Texture picture(3, 2);
    picture.SetPixel(0, 0, {1, 0, 0, 1});
    // Half transparent blue over full red leaves 0.5 of the red.
    picture.BlendPixel(0, 0, {0, 0, 1, 0.5f});
    picture.SetPixel(9, 9, Color::White);  // nothing is there
    const Texture back = Texture::Decode(picture.EncodePng());
    ASSERT_TRUE(back);
    EXPECT_EQ(back.Width(), 3);
    EXPECT_NEAR(back.Pixel(0, 0).r, 0.5f, 0.01f) << "row 0 is at the bottom";
    // A pixel nobody has set is transparent, and the PNG has to keep that.
    EXPECT_EQ(back.Pixel(0, 1), Color::Clear);
    // A correct PNG signature alone doesn't make a picture.
    EXPECT_FALSE(Texture::Decode("\x89PNG\r\n\x1a\n rubbish"));
}

TEST_F(DrawingTests, NothingIsPaintedForNobody) {
    // While nobody watches, the sheets must stay empty although a panel is open; one frame after
    // watching begins they must be filled.
    Screen::SetWatched(false);
    Write("Interface/unseen.xml", R"(<panel><label text="Hello"/></panel>)");
    Copy("Interface/unseen");
    const auto isEmpty = [](const CanvasSheet* sheet) { return sheet->Corners().empty(); };
    RunFrames(1);
    EXPECT_TRUE(std::ranges::all_of(CanvasSheets::All(), isEmpty));
    Screen::SetWatched(true);
    RunFrames(1);
    EXPECT_FALSE(std::ranges::all_of(CanvasSheets::All(), isEmpty));
    Screen::SetWatched(false);

    Write("Test/unseen.png", Texture(24, 24).EncodePng());
    const Texture unseen = Texture::Load("Test/unseen");
    constexpr int many = 32;
    // The jobs give the helpers time to get through anything Load might have handed them. The
    // counter lives in this function and is used by reference, so all the jobs must be done before
    // it ends.
    std::atomic<int> done = 0;
    for (int i = 0; i < many; i++) Helpers::Do([&] { done++; });
    while (done < many) std::this_thread::yield();
    EXPECT_EQ(unseen.Data()->width, 0) << "it is only read when somebody asks";
    // Asking for the width is what makes the file be read.
    EXPECT_EQ(unseen.Width(), 24);
}

TEST_F(DrawingTests, SaysWhichFileIsDamaged) {
    Write("Test/broken.png", "\x89PNG rubbish");
    // A missing file gives an empty texture and no error. A damaged one gives a texture with
    // transparent pixels and exactly one error.
    EXPECT_FALSE(Texture::Load("Test/nowhere"));
    EXPECT_EQ(Texture::Load("Test/broken").Pixel(0, 0), Color::Clear);
    RunFrames(1);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("broken.png is damaged")));
}

TEST_F(DrawingTests, PicturesOfAllKindsAreReadOrNone) {
    constexpr int size = 24;
    // One way of writing a JPEG: the settings for the encoder, the bytes of a single pixel, and
    // the color that should be read back.
    struct Kind {
        const char* name;
        int sampling, flags, pixels;
        std::vector<uint8_t> texel;
        Color color;
    };
    // The expected colors are the bytes divided by 255, so 200 gives 0.784. In the CMYK case 255
    // means no ink, and each color is multiplied by the black part: 255 * 128 / 255² is 0.502, and
    // 128 * 128 / 255² is 0.252.
    const Kind kinds[] = {
        {"plain", TJSAMP_420, 0, TJPF_RGB, {200, 100, 50}, {0.784f, 0.392f, 0.196f}},
        {"progressive", TJSAMP_444, TJFLAG_PROGRESSIVE, TJPF_RGB, {200, 100, 50}, {0.784f, 0.392f, 0.196f}},
        {"gray", TJSAMP_GRAY, 0, TJPF_GRAY, {100}, {0.392f, 0.392f, 0.392f}},
        {"for printing", TJSAMP_444, 0, TJPF_CMYK, {255, 128, 0, 128}, {0.502f, 0.252f, 0}},
    };
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.name);
        std::vector<uint8_t> texels;
        // The whole picture has one color, so the losses of JPEG stay small and any pixel will do
        // for the comparison.
        for (int i = 0; i < size * size; i++) texels.insert(texels.end(), kind.texel.begin(), kind.texel.end());
        // With null and 0 the library allocates the buffer itself. It must go back through tjFree,
        // after its bytes have been copied into the string.
        unsigned char* data = nullptr;
        unsigned long length = 0;
        const tjhandle writer = tjInitCompress();
        const int failed = tjCompress2(
            writer, texels.data(), size, 0, size, kind.pixels, &data, &length, kind.sampling, 95, kind.flags);
        ASSERT_FALSE(failed);
        const std::string file(reinterpret_cast<char*>(data), length);
        tjFree(data);
        tjDestroy(writer);

        const Texture picture = Texture::Decode(file);
        ASSERT_EQ(picture.Width(), size);
        const Color seen = picture.Pixel(5, 20);
        EXPECT_NEAR(seen.r, kind.color.r, 0.02f);
        EXPECT_NEAR(seen.g, kind.color.g, 0.02f);
        EXPECT_NEAR(seen.b, kind.color.b, 0.02f);
        EXPECT_EQ(seen.a, 1);
        // Inverts each byte in turn and also cuts the file at each length, beginning with nothing.
        // The results are ignored, because some damaged files may still give a picture; what
        // counts is that Decode comes back.
        for (size_t i = 0; i < file.size(); i++) {
            std::string damaged = file;
            damaged[i] = char(~damaged[i]);
            Texture::Decode(damaged);
            Texture::Decode(file.substr(0, i));
        }
    }
    // This file is whole, but a width of 2049 is too much.
    EXPECT_FALSE(Texture::Decode(Texture(2049, 1).EncodePng()));
}

TEST_F(DrawingTests, PostEffectsStayAsTheyWereOnceOutOfControl) {
    const Ref<PostEffects> effects = MakeCamera()->Object()->Add<PostEffects>();
    effects->bloomEnabled = true;
    // Setting a field alone changes nothing until the effects are applied.
    EXPECT_FALSE(effects->Now().bloom);
    effects->Apply();
    EXPECT_TRUE(effects->Now().bloom);
    // Without control the field is no longer followed: it now says false, and the bloom stays on
    // even after a frame.
    effects->bloomControlled = false;
    effects->bloomEnabled = false;
    RunFrames(1);
    EXPECT_TRUE(effects->Now().bloom);
}

// A component that counts its drawings and puts a rectangle and a short text in the same place, so
// the test can reckon with known corners.
class NamePlate : public Component, public OverlayNotices {
public:
    int drawn = 0;

private:
    void OnOverlay(Overlay& overlay) override {
        drawn++;
        overlay.Rectangle({10, 20, 100, 16}, Color::Black);
        // The marks in brackets set colors and take no room, so two letters are drawn.
        overlay.Text("[ff0000]A[ffffff]B", {10, 20, 100, 16});
    }

    DESCRIBE(NamePlate, (Component), (drawn))
};

TEST_F(DrawingTests, ActiveComponentsDrawOverEverythingInEachFrame) {
    const Ref<NamePlate> plate = Make()->Add<NamePlate>();
    RunFrames(2);
    EXPECT_EQ(plate->drawn, 2);
    const auto filled =
        std::ranges::find_if(CanvasSheets::All(), [](const CanvasSheet* one) { return !one->Corners().empty(); });
    ASSERT_NE(filled, CanvasSheets::All().end());
    const CanvasSheet& sheet = **filled;
    // Four corners for each shape: 0 to 3 are the rectangle, 4 to 7 the A and 8 to 11 the B.
    ASSERT_EQ(sheet.Corners().size(), 12u) << "a rectangle and two letters";
    // The corner opposite the first: 10 + 100 and 20 + 16.
    EXPECT_EQ(sheet.Corners()[2].place, Vector2(110, 36));
    // The first corner of the A and the third of the B are the left and right ends of the text.
    // Their middle should be that of the rectangle, 10 + 100 / 2 = 60.
    const float first = sheet.Corners()[4].place.x, last = sheet.Corners()[10].place.x;
    EXPECT_NEAR((first + last) / 2, 60, 3) << "texts stand in the middle";

    plate->SetEnabled(false);
    RunFrames(1);
    // A disabled component isn't called, and what it drew before is gone from the sheet as well.
    EXPECT_EQ(plate->drawn, 2);
    EXPECT_TRUE(sheet.Corners().empty());
}

// Else one would see through hills and houses from some sides.
TEST_F(DrawingTests, OfAThingThoseFacesAreDrawnThatTurnToTheEye) {
    ModelData box;
    for (int side = 0; side < 6; side++) {  // two meters wide, its middle at the origin
        // Sides 0 and 1 face along x, 2 and 3 along y, 4 and 5 along z, the odd ones in the
        // positive direction. A meter is 256 units.
        const int axis = side / 2, ahead = side % 2 ? 256 : -256;
        for (const auto& [right, up] : {std::pair{-256, -256}, {-256, 256}, {256, 256}, {256, -256}}) {
            ModelVertex& corner = box.vertices.emplace_back();
            corner.place[axis] = int16_t(ahead);
            // On the negative sides right and up change places. Otherwise their corners would run
            // the other way round when seen from outside, and they would count as back faces.
            corner.place[(axis + 1) % 3] = int16_t(ahead > 0 ? right : up);
            corner.place[(axis + 2) % 3] = int16_t(ahead > 0 ? up : right);
        }
        for (const int corner : {0, 1, 2, 0, 2, 3}) box.indices.push_back(uint32_t(side * 4 + corner));
    }
    ModelData::Batch batch{.indices = 36};
    // Gives the numbers of the sides that are drawn for an eye. Each side has four corners of its
    // own, so an index divided by 4 is its side, and six indices per side prove that both its
    // triangles are there.
    const auto sides = [&](const Ogre::Vector4& eye) {
        std::vector<uint32_t> corners;
        FacePlanes(box, batch).AddFronts(std::array{eye}, 0, corners);
        std::set<uint32_t> seen;
        for (const uint32_t corner : corners) seen.insert(corner / 4);
        EXPECT_EQ(corners.size(), seen.size() * 6);
        return seen;
    };
    EXPECT_EQ(sides({900, 0, 0, 1}), (std::set<uint32_t>{1}));
    // The eye is beyond the box at x -300 and z 900, but its y of 200 is still within 256, so
    // neither the top nor the bottom is seen.
    EXPECT_EQ(sides({-300, 200, 900, 1}), (std::set<uint32_t>{0, 5}));
    EXPECT_EQ(sides({900, 900, -900, 1}), (std::set<uint32_t>{1, 3, 4}));
    EXPECT_TRUE(sides({0, 0, 0, 1}).empty());  // from inside
    EXPECT_TRUE(sides({0, 0, 0, 0}).empty());  // it is hidden
    // For this kind all six sides are drawn from anywhere, as one may see their backs. The lambda
    // holds the batch by reference and so uses the new kind.
    batch.kind = ModelData::Kind::Cut;
    EXPECT_EQ(sides({900, 0, 0, 1}).size(), 6);
    EXPECT_TRUE(sides({0, 0, 0, 0}).empty());
}
