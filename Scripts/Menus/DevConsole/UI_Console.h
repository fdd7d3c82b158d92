#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// The console of a development run. Its first six children are the pads, of which one is seen.
class UI_Console : public Component {
public:
    void GoPadGeneral() { Go(0); }
    void GoPadAccount() { Go(1); }
    void GoPadOther() { Go(2); }
    void GoPadOffers() { Go(3); }
    void GoPadServerData();
    void GoPadLevelUp();
    void Close();             // back to the garage, as Escape does
    void CreateNewAccount();  // forgets all that this machine keeps, after a question

private:
    Ref<Label> NumID, NumIP;
    Ref<SceneObject> _levels, _level;  // where the rows of the table stand, and what they are copies of

    void OnCreated() override { GoPadGeneral(); }
    void OnFrame() override;
    void Go(int pad);

    DESCRIBE(UI_Console, (Component),
        (GoPadGeneral, GoPadAccount, GoPadOther, GoPadOffers, GoPadServerData, GoPadLevelUp, Close, CreateNewAccount),
        (NumID, NumIP, _levels, _level))
};
