#include "Engine/Content/ContentCheck.h"

#include <gmock/gmock.h>

#include "Tests/World.h"

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Content, HasNoMistakes) { EXPECT_THAT(ContentCheck::Run(), testing::IsEmpty()); }
