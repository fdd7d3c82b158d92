/*
 * Paints on two models with a simulated mouse and then counts pixels in the picture that both of
 * them wear. Use sets the tool on both pieces, Stroke leads the mouse from one place in the world
 * to another, and CountOf looks at what came of it. A stroke belongs to all pieces together, and
 * so do undoing and canceling, which are static. Places are turned into pixels through the camera,
 * so the screen's size, the camera and the pieces must stay where the fixture puts them.
 */
#include "Engine/Drawing/TexturePainter.h"

#include "Engine/Input/InputFeed.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Program/Screen.h"
#include "Tests/World.h"

// A head over a body, seen from before. Both wear one picture; the head's face lies at (16, 32) to (32, 48) in it, the
// body's front at (72, 32) to (88, 56).
struct TexturePainterTests : World {
    // Has to be declared before the pieces, because Piece already uses it while head and body are
    // being initialized.
    Texture picture{128, 64};
    Ref<Camera> eye;
    Ref<TexturePainter> head = Piece("canvas-head", 0.5f), body = Piece("canvas-body", -0.1f);

    TexturePainterTests() {
        Screen::SetSize(900, 900);
        eye = Make("Eye")->Add<Camera>();
        eye->main = true;
        eye->Object()->SetPosition({0, 0, -3});
        RunFrames(1);
    }
    Ref<TexturePainter> Piece(const char* model, float height) {
        const Ref<SceneObject> piece = Make(model);
        piece->SetPosition({0, height, 0});
        // Half a turn, so that the front looks towards the camera at z = -3.
        piece->SetRotation(Quaternion::Euler(0, 180, 0));
        Material paint(Shading::Lit, "skin");
        paint.SetMainTexture(picture);
        const Ref<Model> shown = piece->Add<Model>();
        shown->SetPath(model);
        shown->SetMaterial(paint);
        piece->Add<MeshCollider>();
        return piece->Add<TexturePainter>();
    }
    void Use(TexturePainter::DrawMode mode, const Color& color = Color::White, bool noise = false) {
        for (const Ref<TexturePainter>& one : {head, body}) {
            one->mode = mode;
            one->color = color;
            one->noise = noise;
        }
    }
    Vector2 At(const Vector3& place) const {
        const Vector3 pixel = eye->ToScreen(place);
        return {pixel.x, pixel.y};
    }
    // In two frames, however long the way.
    void Stroke(const Vector3& from, const Vector3& to) const {
        // The mouse moves before it is pressed, so the stroke begins here and not where the last
        // one ended. With the same place twice it is a click.
        InputFeed::MoveMouseTo(At(from));
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
        // The mouse jumps all the way within one frame, so the painter itself has to fill in what
        // lies between.
        InputFeed::MoveMouseTo(At(to));
        RunFrames(1);
        InputFeed::Release(Key::Mouse0);
        RunFrames(2);
    }
    // The right and top edges don't count: 16, 32, 32, 48 are the 256 pixels of the face. Colors
    // have to be exactly equal.
    int CountOf(const Color& color, int left = 0, int bottom = 0, int right = 128, int top = 64) const {
        int count = 0;
        for (int y = bottom; y < top; y++)
            for (int x = left; x < right; x++) count += picture.Pixel(x, y) == color;
        return count;
    }
};

TEST_F(TexturePainterTests, OneStrokeGoesOverAllPiecesAndBackInOne) {
    Use(TexturePainter::DrawMode::Paint, Color::Black);
    Stroke({0.01f, 0.68f, -0.2f}, {0.01f, -0.43f, -0.12f});
    // One pixel in each row is wanted: none would be a gap, and two a line that is too wide.
    for (int y = 32; y < 48; y++) EXPECT_EQ(CountOf(Color::Black, 16, y, 32, y + 1), 1) << "a gap in the face at " << y;
    for (int y = 33; y < 55; y++) EXPECT_EQ(CountOf(Color::Black, 72, y, 88, y + 1), 1) << "a gap in the body at " << y;

    Use(TexturePainter::DrawMode::Paint, {1, 0, 0});
    Stroke({-0.15f, 0.5f, -0.2f}, {0.15f, 0.5f, -0.2f});
    // The red line crosses the black one in a single pixel, so black is one short here. Undoing
    // red must give back that pixel too, not just clear it.
    const int black = CountOf(Color::Black);
    TexturePainter::Undo();
    EXPECT_EQ(CountOf({1, 0, 0}), 0);
    EXPECT_EQ(CountOf(Color::Black), black + 1) << "what lay below is back";
    TexturePainter::Undo();
    EXPECT_EQ(CountOf(Color::Clear), 128 * 64);
    EXPECT_FALSE(TexturePainter::CanUndo());
}

// All that is seen of a face can be painted, and nothing that lies beside it in the picture.
TEST_F(TexturePainterTests, StrokesKeepToTheSideTheyGoOver) {
    // Otherwise strokes that leave the head could go on over the body and paint there.
    body->Object()->SetActive(false);
    Use(TexturePainter::DrawMode::Paint, Color::Black);
    for (float height = 0.31f; height < 0.7f; height += 0.004f) {
        // Each height is painted in two halves, from the middle out past either edge, in steps
        // finer than a pixel.
        Stroke({0, height, -0.195f}, {0.3f, height, -0.195f});
        Stroke({0, height, -0.195f}, {-0.3f, height, -0.195f});
    }
    // The whole picture has 256 black pixels and the face alone has 256, so none lies outside of
    // it.
    EXPECT_EQ(CountOf(Color::Black), 16 * 16);
    EXPECT_EQ(CountOf(Color::Black, 16, 32, 32, 48), 16 * 16);
}

TEST_F(TexturePainterTests, FillsWhatIsOfOneCloth) {
    Use(TexturePainter::DrawMode::Paint, Color::Black);
    // The line parts the face in two, and the fill that follows above it must not get below.
    Stroke({-0.19f, 0.5f, -0.195f}, {0.3f, 0.5f, -0.195f});
    const int line = CountOf(Color::Black);
    Use(TexturePainter::DrawMode::Fill, {0.2f, 0.4f, 0.6f}, true);
    Stroke({0, 0.6f, -0.195f}, {0, 0.6f, -0.195f});
    const int free = CountOf(Color::Clear, 16, 32, 32, 48);
    EXPECT_GT(free, 0) << "below the line";
    EXPECT_EQ(CountOf(Color::Black), line);
    // Clear is everything outside the face, 8192 - 256, and what lies below the line.
    EXPECT_EQ(CountOf(Color::Clear), 128 * 64 - 16 * 16 + free);
    EXPECT_LT(CountOf(picture.Pixel(20, 46)), 60) << "it has speckles";

    Use(TexturePainter::DrawMode::Fill, {1, 1, 0});
    Stroke({0, 0.6f, -0.195f}, {0, 0.6f, -0.195f});
    // If the line had 16 pixels and 112 were free below it, 128 would have to turn yellow,
    // whatever shade each speckle had.
    EXPECT_EQ(CountOf({1, 1, 0}), 16 * 16 - line - free) << "speckles are one cloth";
}

TEST_F(TexturePainterTests, ThePipetteTakesWhatIsUnderIt) {
    for (int y = 32; y < 56; y++)
        for (int x = 72; x < 88; x++) picture.SetPixel(x, y, {0, 1, 0});
    Color picked = Color::Black;
    TexturePainter::onPicked.Add([&](const Color& color) { picked = color; });
    Use(TexturePainter::DrawMode::PickColor);
    // Begins on the head and ends on the green body: what counts is the color under the end of the
    // stroke.
    Stroke({0, 0.5f, -0.195f}, {0, -0.1f, -0.12f});
    EXPECT_EQ(picked, (Color{0, 1, 0}));
    EXPECT_FALSE(TexturePainter::CanUndo());
}

TEST_F(TexturePainterTests, AStrokeEndsAsItHasBegun) {
    Use(TexturePainter::DrawMode::Paint, Color::Black);
    InputFeed::MoveMouseTo(At({0, 0.5f, -0.2f}));
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    Use(TexturePainter::DrawMode::Fill, Color::Black);  // by another finger
    InputFeed::MoveMouseTo(At({0.1f, 0.5f, -0.2f}));
    RunFrames(1);
    // A fill would have blackened all 256 pixels of the face, but a short line has fewer than 16.
    EXPECT_LT(CountOf(Color::Black), 16);
}

TEST_F(TexturePainterTests, ACanceledStrokeLeavesNothing) {
    Use(TexturePainter::DrawMode::Paint, Color::Black);
    InputFeed::MoveMouseTo(At({0, 0.5f, -0.2f}));
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    EXPECT_EQ(CountOf(Color::Black), 1);
    TexturePainter::CancelStroke();
    // The button is still held down, yet moving on must not begin a new stroke.
    InputFeed::MoveMouseTo(At({0, 0, -0.2f}));
    RunFrames(2);
    EXPECT_EQ(CountOf(Color::Black), 0);
}
