#pragma once
#include "MenuBase.h"

enum class GameMode : int16_t;
struct ModeRules;

// The ways into a battle, in one click each. The battle royale has a place of its own; all other modes that can be
// played and have a tile in their row have one here.
class QuickBattlePanel : public MenuBase {
public:
    void OnArenaClick();
    void OnBotDeathmatchClick();
    void OnCapturePointClick();
    void OnBattleRoyaleClick();
    void OnBuildingClick();
    void ShowSelectMissions();
    static void ChooseMap(GameMode mode);

private:
    Ref<SceneObject> _tiles, _tile;         // where they stand, and what they are copies of
    Ref<SceneObject> craftTutorialStarter;  // a mark on the map builder, for those who may build and never have

    void OnCreated() override;
    void OnShow() override;
    void AddTile(const ModeRules& mode);
    void Play(GameMode mode);

    DESCRIBE(QuickBattlePanel, (MenuBase),
        (OnArenaClick, OnBotDeathmatchClick, OnCapturePointClick, OnBattleRoyaleClick, OnBuildingClick,
            ShowSelectMissions),
        (_tiles, _tile))
};
