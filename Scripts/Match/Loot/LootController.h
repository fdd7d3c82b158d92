#pragma once
#include "Engine/Engine.h"
#include "LootPack.h"

class NetworkView;

// Lays out the loot of a match when the carrier takes off. The room's master draws what lies where and leaves that with
// the server; the others are told its number there. As long as nothing has come, whoever is master by then tries again,
// and so does whoever couldn't load it. A master who lets all wait may want it so: then the others draw some, in turn.
class LootController : public Component {
public:
    void DataPreparedToLoad(int64_t mapId, int creator);  // by another game
    bool IsLaidOut() const { return _isLaidOut; }

private:
    Ref<NetworkView> _view;
    bool _isLaidOut = false;
    double _begun = 0;             // when the carrier took off; 0: it hasn't
    std::optional<int64_t> _told;  // the number of the loot that the others have

    void OnCreated() override;
    bool IsMasters() const;
    Routine WaitForPACK();
    Routine CreateResource();
    Routine Load(int64_t mapId);
    void CreateObjects(const LootPack::Items& items);

    DESCRIBE(LootController, (Component), (DataPreparedToLoad, IsLaidOut), (_view))
};
