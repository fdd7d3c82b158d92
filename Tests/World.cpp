#include "World.h"

#include "Engine/Content/Resources.h"

static const bool contentKnown = [] { return Resources::AddFolder(ASSETS), true; }();

World::World() { Frame::Reset(); }
World::~World() {
    Scenes::Clear(DestructionCause::Quitting);
    Frame::Run(0);
}
