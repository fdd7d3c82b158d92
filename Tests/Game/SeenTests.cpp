/*
 * Measures on rendered pictures whether figures can be told from their surroundings, and whether
 * the sea glitters below the sun. Open loads a map and sets up two cameras that look the same way,
 * one for the whole picture and one that sees just the figure on a plain background. Find picks
 * places with a free view, Look takes both pictures there, and Faint compares colours along the
 * figure's outline. The tests need a display of their own and a window before Open is called.
 */
#include "DayNightController.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Program/Window.h"
#include "GameWorld.h"
#include "TargetableObject.h"
#include "Tests/OwnDisplay.h"

// Pictures of figures on a map, and of the sea around it.
struct SeenTests : GameWorld {
    static constexpr int Width = 960, Height = 540, Alone = 30;  // the layer that a second eye sees, and nothing else
    struct Spot {
        Vector3 eye, feet;
    };
    Ref<Camera> camera, cutter;

    void Open(const std::string& map) {
        Write("Scenes/Seen-" + map + ".xml",
            R"(<scene><object template="DayAndNight"><change object="Heavens"><DayNightController _air="/Map"/></change></object>
            <object name="Map"><Model path=")" +
                map + R"("/><MeshCollider/><Surroundings map=")" + map + R"("/></object></scene>)");
        Scenes::Clear(DestructionCause::Play);
        Scenes::Load("Seen-" + map);
        RunFrames(2);
        camera = Make("Eye")->Add<Camera>();
        camera->main = true;
        // As a child of the camera it shares its position and direction, so a pixel of one picture
        // lies at the same place in the other.
        cutter = Make("Cutter", camera->Object())->Add<Camera>();
        cutter->layers = LayerMask::None().With(Alone);
        cutter->clearing = Clearing::Color;
        cutter->background = {1, 0, 1, 1};
        // Switched off, as Look asks it for its pictures.
        cutter->SetEnabled(false);
        RunFrames(2);
    }

    static std::optional<Vector3> Ground(const Vector3& below) {
        // Accepts ground that slopes by less than about 26 degrees (its cosine is 0.9) and lies
        // above height 0.
        const std::optional<Hit> hit = Physics::Ray(below, -Vector3::Up, 80);
        return hit && hit->normal.y > 0.9f && hit->point.y > 0 ? std::optional(hit->point) : std::nullopt;
    }
    // Places from which one sees all of somebody that far away.
    static std::vector<Spot> Find(float away, size_t count) {
        constexpr float reach = 36;
        std::vector<Spot> spots;
        // May return fewer places than asked for, or none. The first test then fails by itself:
        // both of its sums stay 0, and 0 is not less than 0.
        for (int tries = 0; tries < 20000 && spots.size() < count; tries++) {
            const std::optional<Vector3> mine =
                Ground({Random::Between(-reach, reach), 60, Random::Between(-reach, reach)});
            const Vector3 way = Quaternion::Euler(0, Random::Between(0.f, 360.f), 0) * Vector3::Forward * away;
            // The search starts 8 above the viewer's ground, so the other one may stand up to that
            // much higher.
            const std::optional<Vector3> his = mine ? Ground(*mine + way + Vector3::Up * 8) : std::nullopt;
            if (!his) continue;
            const Vector3 eye = *mine + Vector3::Up * 1.6f;
            const Vector3 aside = Vector3::Cross(way.Normalized(), Vector3::Up) * 0.5f;
            bool isFree = true;
            // Six rays, at three heights and half a metre to either side, have to reach him
            // without a hit.
            for (const float up : {0.15f, 1.f, 1.9f})
                for (const float side : {-1.f, 1.f}) {
                    const Vector3 ray = *his + Vector3::Up * up + aside * side - eye;
                    isFree = isFree && !Physics::Ray(eye, ray.Normalized(), ray.Length());
                }
            if (isFree) spots.push_back({eye, *his});
        }
        return spots;
    }

    // Goes through all descendants, since the second camera would leave out any part on another
    // layer.
    static void SetLayers(const Ref<SceneObject>& object) {
        object->SetLayer(Alone);
        for (const Ref<SceneObject>& child : object->Children()) SetLayers(child);
    }
    Texture Look(const Spot& spot, const std::string& who, float turn, bool standsOut, Texture* cut = nullptr) {
        const Ref<SceneObject> whom = Make("Figure"), body = Copy(who);
        if (standsOut) whom->Add<TargetableObject>();
        body->SetParent(whom);
        SetLayers(whom);
        camera->Object()->SetPosition(spot.eye);
        camera->Object()->LookAt(spot.feet + Vector3::Up);
        whom->SetPosition(spot.feet);
        // The turn is counted from the camera's direction, so the camera has to be placed before.
        whom->SetEulerAngles({0, camera->Object()->EulerAngles().y + turn, 0});
        RunFrames(2);
        const Texture picture = camera->Render(Width, Height);
        if (cut) *cut = cutter->Render(Width, Height);
        // Gone at once, so that the next picture doesn't show him as well.
        whom->DestroyNow();
        return picture;
    }

    static float Apart(const Color& a, const Color& b) {
        // The weights add up to 1, so black and white are 1 apart.
        return std::abs(a.r - b.r) * 0.3f + std::abs(a.g - b.g) * 0.55f + std::abs(a.b - b.b) * 0.15f;
    }
    // Along the edge of who is cut out: the share of it that can't be told from what is behind it.
    static float Faint(const Texture& picture, const Texture& cut) {
        constexpr float visible = 0.08f;
        // The square covers rows 140 to 399 of 540; even the samples two pixels further out stay
        // inside the picture.
        constexpr int middle = 130;  // pixels around which he is
        int edge = 0, faint = 0;
        const auto isHim = [&](int x, int y) { return Apart(cut.Pixel(x, y), {1, 0, 1}) > 0.01f; };
        for (int y = Height / 2 - middle; y < Height / 2 + middle; y++)
            for (int x = Width / 2 - middle; x < Width / 2 + middle; x++) {
                if (!isHim(x, y)) continue;
                // Stays -1 for a pixel with no neighbour outside the figure, which then counts
                // neither as edge nor as faint.
                float most = -1;
                for (const auto& [i, j] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
                    if (isHim(x + i, y + j)) continue;
                    const auto pixel = [&](int across) { return picture.Pixel(x + i * across, y + j * across); };
                    // Takes the strongest difference among the pixels at -1, 0, 1 and 2, so a
                    // bright rim helps whether it lies just inside or just outside the outline.
                    for (int from = -1; from < 2; from++)  // across the edge, from inside
                        for (int to = from + 1; to < 3; to++) most = std::max(most, Apart(pixel(from), pixel(to)));
                }
                edge += most >= 0;
                faint += most >= 0 && most < visible;
            }
        // Without an edge the share is 0 instead of a division by zero.
        return float(faint) / float(std::max(edge, 1));
    }
};

TEST_F(SeenTests, FiguresStandOutFromTheirGround) {
    if (!OwnDisplay::CanDraw) GTEST_SKIP();
    if (!OwnDisplay::IsHere()) return OwnDisplay::RunTest();
    Window::Open("Seen", Width, Height);
    // The same places are drawn in each run.
    Random::Seed(7);
    Open("harbor");
    const std::vector<std::string> figures = {"Models/stoker", "Suits/drifter", "Models/runner"};
    for (const auto& [hour, seconds] : {std::pair{"day", 1.f}, {"dusk", 330.f}, {"night", 270.f}}) {
        DayNightController::instance->ChangeByTime(seconds);
        for (int i = 0; i < 6; i++) Frame::Run(0.5);  // until the light has followed
        for (const float away : {12.f, 25.f, 50.f}) {
            float with = 0, without = 0;
            const std::vector<Spot> spots = Find(away, figures.size());
            for (size_t i = 0; i < spots.size(); i++) {
                const float turn = float(i) * 90;
                Texture cut;
                // The cut is passed by reference, so Faint reads it after Look has filled it. The
                // next line uses it again, and both pictures are measured along the same outline.
                without += Faint(Look(spots[i], figures[i], turn, false, &cut), cut) / float(spots.size());
                with += Faint(Look(spots[i], figures[i], turn, true), cut) / float(spots.size());
            }
            EXPECT_LT(with, 0.3f) << hour << ", " << away << " m";
            // It has to lower the share by more than a fifth, besides staying below 30 percent.
            EXPECT_LT(with, without * 0.8f) << hour << ", " << away << " m";
        }
    }
    // With time standing still, both pictures show the figure in the same pose.
    Time::SetScale(0);
    const std::vector<Spot> near = Find(4, 1);
    ASSERT_EQ(near.size(), 1u);
    Texture cut;
    const Texture with = Look(near[0], figures[0], 0, true, &cut), without = Look(near[0], figures[0], 0, false);
    EXPECT_NEAR(Faint(with, cut), Faint(without, cut), 0.02f) << "up close nothing is to be seen of it";
}

TEST_F(SeenTests, TheSeaShinesWhereTheSunStands) {
    if (!OwnDisplay::CanDraw) GTEST_SKIP();
    if (!OwnDisplay::IsHere()) return OwnDisplay::RunTest();
    Window::Open("Seen", Width, Height);
    Open("harbor");
    const Vector3 toSun = Surroundings::Now().toSun, level = Vector3{toSun.x, 0, toSun.z}.Normalized();
    const auto glints = [&](const Vector3& way) {
        // From 150 out and 100 up it looks further outward and 45 degrees down, as way has length
        // 1.
        const Vector3 eye = way * 150 + Vector3::Up * 100;
        camera->Object()->SetPosition(eye);
        camera->Object()->LookAt(eye + way - Vector3::Up);
        RunFrames(2);
        const Texture picture = camera->Render(Width, Height);
        int count = 0;
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++) count += Apart(picture.Pixel(x, y), Color::White) < 0.12f;
        return count;
    };
    const int towards = glints(level), away = glints(-level);
    EXPECT_GT(towards, 200);
    EXPECT_LT(away, towards / 10);
}
