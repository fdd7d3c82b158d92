/*
 * Pins down the conventions that code using the maths relies on: the order and direction of turns,
 * the ranges of angles, the tolerance of comparisons, and what happens to values out of range.
 * Vectors compare with a small tolerance, so the vector checks here are not exact to the last bit.
 */
#include <gtest/gtest.h>

#include "Engine/Maths/Pose.h"

static constexpr float Endless = std::numeric_limits<float>::infinity();

TEST(MathsTests, RotationsReadBackAsTheyWereSet) {
    // Angles read back between 0 and 360, so 270 must not return as -90. At 90 and 270 about X,
    // the turns about Y and Z share an axis, which makes reading them back a special case.
    for (const Vector3 degrees :
        {Vector3{0, 90, 0}, {90, 0, 0}, {0, 0, 90}, {30, 200, 350}, {270, 0, 0}, {0, 180, 0}, {0, 359.5f, 0}}) {
        const Vector3 read = Quaternion::Euler(degrees).EulerAngles();
        for (int axis = 0; axis < 3; axis++)
            EXPECT_FLOAT_EQ(read[axis], degrees[axis]) << degrees.x << " " << degrees.y << " " << degrees.z;
    }
    EXPECT_EQ(Quaternion::Euler(0, 90, 0).EulerAngles().y, 90);
}

TEST(MathsTests, TurnsAreLeftHandedAndGoAboutZThenXThenY) {
    EXPECT_EQ(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    EXPECT_EQ(Quaternion::Euler(90, 0, 0) * Vector3::Forward, -Vector3::Up);
    // The turn about X brings Up to Forward, then the one about Y brings Forward to Right. In the
    // other order the result would be Forward.
    EXPECT_EQ(Quaternion::Euler(90, 90, 0) * Vector3::Up, Vector3::Right);
    EXPECT_EQ(Quaternion::Euler(90, 0, 90) * Vector3::Right, Vector3::Forward);
    EXPECT_EQ(Quaternion::Look({3, 0, 0}) * Vector3::Forward, Vector3::Right);
    EXPECT_EQ(Quaternion::Look({0, 5, 0}) * Vector3::Forward, Vector3::Up);
    // No direction gives no turn.
    EXPECT_EQ(Quaternion::Look({}), Quaternion::Identity);
}

TEST(MathsTests, SmallLengthsAndAnglesCountAsNone) {
    EXPECT_EQ((Vector3{1e-5f, 0, 0}.Normalized().x), 0);
    EXPECT_EQ((Vector3{2e-5f, 0, 0}.Normalized().x), 1);
    EXPECT_EQ(Vector3::Angle(Vector3::Right, {}), 0);
    EXPECT_FLOAT_EQ(Vector3::Angle(Vector3::Right, Vector3::Up * 7), 90);
    EXPECT_EQ(Quaternion::Angle(Quaternion::Identity, Quaternion::Euler(0, 0.1f, 0)), 0);
    EXPECT_EQ((Vector3{1, 0, 0}), (Vector3{1.000009f, 0, 0}));
    EXPECT_FALSE((Vector3{1, 0, 0} == Vector3{1.00002f, 0, 0}));
}

TEST(MathsTests, WaysBetweenStayBetween) {
    EXPECT_EQ(Lerp(1, 3, 2), 3);
    EXPECT_EQ(Vector3::Lerp({}, Vector3::One, -1), Vector3::Zero);
    // Keeps the length of 2 on the way: halfway is 45 degrees, 2 * cos 45 = 1.414 on both axes. A
    // straight way would give 1 and 1.
    EXPECT_EQ(
        Vector3::Slerp(Vector3::Right * 2, Vector3::Forward * 2, 0.5f), (Vector3{std::sqrt(2.f), 0, std::sqrt(2.f)}));
    EXPECT_EQ(Quaternion::Slerp(Quaternion::Identity, Quaternion::Euler(0, 90, 0), 5), Quaternion::Euler(0, 90, 0));
}

TEST(MathsTests, HalvesRoundToEvenAndWholeNumbersAreCut) {
    const std::pair<float, float> halves[] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-1.5f, -2}};
    for (const auto& [value, rounded] : halves) EXPECT_EQ(Round(value), rounded);
    // Infinities, the NaN from infinity minus infinity, and numbers too big for an int all become
    // 0.
    const std::pair<float, int> cut[] = {
        {2.9f, 2}, {-2.9f, -2}, {Endless, 0}, {-Endless, 0}, {Endless - Endless, 0}, {3e9f, 0}};
    for (const auto& [value, whole] : cut) EXPECT_EQ(ToWhole(value), whole);
    // A double, since a float would round this to 2147483648, which no longer fits.
    EXPECT_EQ(ToWhole(2147483647.), 2147483647);
    EXPECT_EQ(ToWhole(-2147483648.), INT32_MIN);
}
