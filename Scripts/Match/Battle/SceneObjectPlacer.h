#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

class Pickups;

// Lays out what can be picked up in a battle, where its map has the
// points "Pickup". There is as much of each kind as of the others.
class SceneObjectPlacer : public Component, public RelayNotices {
public:
    static std::vector<std::string> Kinds();  // of the mode
    // The kind that there is least of, apart from this one pickup.
    static std::string ChoosePickups(const std::string& exception, const Pickups* apart = nullptr);
    void Init();

private:
    void OnFirstRun() override { Start(Begin()); }
    Routine Begin();
    void OnMasterChanged(const Player&) override { Init(); }  // the one before may have left before his map was there

    DESCRIBE(SceneObjectPlacer, (Component), (Init))
};
