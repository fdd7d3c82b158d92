#pragma once
#include "Engine/Engine.h"
#include "LootPack.h"

class NetworkView;

// Lays out the loot of a match when the carrier takes off. The room's master draws what lies where and leaves that with the server; the
// others are told its number there. As long as nothing has come, whoever is master by then tries again, and so does whoever couldn't load it.
class LootController : public Component {
public:
    void DataPreparedToLoad(int64_t mapId, int creator);  // by another game
    bool IsLaidOut() const { return _isLaidOut; }

private:
    Ref<NetworkView> _view;
    bool _isLaidOut = false;
    std::optional<int64_t> _told;  // the number of the loot that the others have

    void OnCreated() override;
    Routine WaitForPACK();
    Routine CreateResource();
    Routine Load(int64_t mapId);
    void CreateObjects(const LootPack::Items& items);

    DESCRIBE(LootController, (Component), (DataPreparedToLoad, IsLaidOut), (_view))
};
