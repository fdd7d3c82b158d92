/*
 * Covers a house with roof pieces and checks the height and angle that RoofFit gives each of them.
 * Build sets up walls and floors, and Cover fits one piece and adds it to the house, so each
 * result depends on the pieces laid before and the order of calls matters. The last test goes the
 * way of a builder instead: ElementPlace turns a look at the floor into a place, and RoofFit
 * corrects it.
 */
#include "RoofFit.h"
#include "Tests/World.h"

// A roof over a house that is two cells wide, piece by piece.
struct RoofFitTests : World {
    static constexpr int slope = 39, corner = 40, ridge = 41;
    std::vector<PlacedElement> house;

    static PlacedElement Piece(int id, const Vector3& place, Stands stands, float height) {
        PlacedElement piece{"BuildElement_" + std::to_string(id), stands};
        // The box is centred at half its height, so a piece stands on its position and reaches up
        // from there.
        piece.size = Bounds::Around({0, height / 2, 0}, {3, height, 3});
        piece.pose.position = place;
        return piece;
    }
    // Cells are 3 by 3, with walls on the outer borders only. A depth of 2 gives 4 walls across, 4
    // floors and 4 walls along the sides, 12 pieces in all.
    void Build(int depth) {
        for (const float x : {1.5f, 4.5f}) {
            for (const float border : {0, depth * 3}) house.push_back(Piece(1, {x, 0, border}, Stands::Border, 3));
            for (int cell = 0; cell < depth; cell++)
                house.push_back(Piece(2, {x, 0.05f, float(cell) * 3 + 1.5f}, Stands::Cell, 0));
        }
        for (const float x : {0.f, 6.f})
            for (int cell = 0; cell < depth; cell++)
                house.push_back(Piece(1, {x, 0, float(cell) * 3 + 1.5f}, Stands::Border, 3));
    }
    // Its height and its angle.
    std::pair<float, float> Cover(int id, float x, float z) {
        // Starts on top of the walls, at 3, so a result of 4.5 means that RoofFit has raised the
        // piece by the height of one roof.
        PlacedElement roof = Piece(id, {x, 3, z}, Stands::Top, 1.5f);
        roof.pose = RoofFit::Find(roof, house);
        house.push_back(roof);
        // Brings angles into 0 to 359: -90 becomes 270, and 360 becomes 0.
        return {roof.pose.position.y, std::round(std::fmod(roof.pose.rotation.EulerAngles().y + 360, 360.f))};
    }
};

TEST_F(RoofFitTests, SlopesGoDownToTheWalls) {
    Build(2);
    EXPECT_EQ(Cover(slope, 1.5f, 1.5f), std::pair(3.f, 0.f));
    EXPECT_EQ(Cover(slope, 4.5f, 1.5f), std::pair(3.f, 0.f));
    EXPECT_EQ(Cover(slope, 4.5f, 4.5f), std::pair(3.f, 180.f));
    EXPECT_EQ(Cover(slope, 1.5f, 4.5f), std::pair(3.f, 180.f));
}

TEST_F(RoofFitTests, CornersMeetInTheMiddle) {
    Build(2);
    EXPECT_EQ(Cover(corner, 4.5f, 4.5f), std::pair(3.f, 180.f));
    EXPECT_EQ(Cover(corner, 1.5f, 1.5f), std::pair(3.f, 0.f));
    EXPECT_EQ(Cover(corner, 4.5f, 1.5f), std::pair(3.f, 270.f));
    EXPECT_EQ(Cover(corner, 1.5f, 4.5f), std::pair(3.f, 90.f));
}

TEST_F(RoofFitTests, WideHousesHaveHighRoofs) {
    Build(4);
    EXPECT_EQ(Cover(slope, 1.5f, 1.5f), std::pair(3.f, 0.f));
    // The inner row sits one roof height above the outer one, 3 + 1.5 = 4.5, and goes on in the
    // same direction. The outer row is laid first on either side.
    EXPECT_EQ(Cover(slope, 1.5f, 4.5f), std::pair(4.5f, 0.f));
    EXPECT_EQ(Cover(slope, 1.5f, 10.5f), std::pair(3.f, 180.f));
    EXPECT_EQ(Cover(slope, 1.5f, 7.5f), std::pair(4.5f, 180.f));
    // The roofs of the deeper house would otherwise take part in fitting the next ones.
    house.clear();
    Build(3);
    EXPECT_EQ(Cover(slope, 1.5f, 1.5f), std::pair(3.f, 0.f));
    EXPECT_EQ(Cover(slope, 1.5f, 7.5f), std::pair(3.f, 180.f));
    // With three rows the middle one has a slope on either side, both rising towards it, and the
    // ridge closes the gap at 4.5.
    EXPECT_EQ(Cover(ridge, 1.5f, 4.5f), std::pair(4.5f, 0.f));
}

TEST_F(RoofFitTests, OneCoversAHouseByPointingAtItsCells) {
    for (const int depth : {2, 3, 4}) {
        house.clear();
        Build(depth);
        // The eye stands in front of the house, at z -14, so the farthest row is laid while no
        // roof is nearer to the eye.
        for (int cell = depth - 1; cell >= 0; cell--)
            for (const float x : {1.5f, 4.5f}) {
                const Vector3 eye{3, 14, -14};
                const Vector3 over{x, 3, float(cell) * 3 + 1.5f};
                // Draws the line from the eye through the wanted spot at height 3 on down to the
                // floor at 0.05, which is 13.95 / 11, or about 1.27 times as far. For the back row
                // of a house two cells deep that ends near z 9.5, well behind the house, which
                // stops at 6.
                const Vector3 floor = eye + (over - eye) * ((eye.y - 0.05f) / (eye.y - over.y));
                // So far below that the right place can't come from where the piece began.
                PlacedElement roof = Piece(slope, {0, -1000, 0}, Stands::Top, 1.5f);
                roof.pose = ElementPlace::Find(roof, {eye, floor, Vector3::Up, true}, house);
                roof.pose = RoofFit::Find(roof, house);
                const bool isOuter = cell == 0 || cell == depth - 1;
                EXPECT_EQ(roof.pose.position, Vector3(over.x, isOuter ? 3 : 4.5f, over.z)) << depth << " cells deep";
                house.push_back(roof);
            }
    }
}
