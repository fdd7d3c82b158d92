/*
 * Checks only the angle that RoofTurn gives a roof piece; the place is fixed by the test. The
 * constructor puts 8 walls around 2 x 2 cells, and Cover adds one piece, turns it by the others
 * and keeps it for the calls that follow.
 */
#include "RoofTurn.h"
#include "Tests/World.h"

// A roof over a house of 2 x 2 cells, piece by piece.
struct RoofTurnTests : World {
    static constexpr int slope = 39, corner = 40;
    std::vector<PlacedElement> house;

    static PlacedElement Piece(int id, const Vector3& place, Stands stands) {
        PlacedElement piece{"BuildElement_" + std::to_string(id), stands};
        piece.size = Bounds::Around({0, 1.5f, 0}, Vector3::One * 3);
        piece.pose.position = place;
        return piece;
    }
    RoofTurnTests() {
        for (const float along : {1.5f, 4.5f})
            for (const float border : {0.f, 6.f}) {
                house.push_back(Piece(1, {along, 0, border}, Stands::Border));
                house.push_back(Piece(1, {border, 0, along}, Stands::Border));
            }
    }
    float Cover(int id, float x, float z) {
        house.push_back(Piece(id, {x, 3, z}, Stands::Top));
        // The piece is already the last of the house, so the range stops one before the end; it
        // must not be compared with itself.
        house.back().pose.rotation = RoofTurn::Find(house.back(), {house.begin(), house.end() - 1});
        // Makes 270 out of -90 and 0 out of 360, so that equal directions compare equal.
        return std::round(std::fmod(house.back().pose.rotation.EulerAngles().y + 360, 360.f));
    }
};

TEST_F(RoofTurnTests, SlopesGoDownToTheWalls) {
    EXPECT_EQ(Cover(slope, 1.5f, 1.5f), 0);
    EXPECT_EQ(Cover(slope, 4.5f, 1.5f), 0);
    EXPECT_EQ(Cover(slope, 4.5f, 4.5f), 180);
    EXPECT_EQ(Cover(slope, 1.5f, 4.5f), 180);
}

TEST_F(RoofTurnTests, CornersMeetInTheMiddle) {
    // Each corner is a quarter turn from its neighbours, so all four angles occur once.
    EXPECT_EQ(Cover(corner, 4.5f, 4.5f), 180);
    EXPECT_EQ(Cover(corner, 1.5f, 1.5f), 0);
    EXPECT_EQ(Cover(corner, 4.5f, 1.5f), 270);
    EXPECT_EQ(Cover(corner, 1.5f, 4.5f), 90);
}
