#pragma once
#include "BattleController.h"
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rooms/Relay.h"
#include "GameMode.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerTeam.h"
#include "RelayController.h"
#include "RoomValues.h"

// Small helpers for scenes in which people meet.

// The properties of players and rooms. Code that asks for one writes its name as it stands here.
struct RelayKeys {
    static constexpr const char* PLAYER_KILLS = "Kills";
    static constexpr const char* PLAYER_DEATHS = "Deaths";
    static constexpr const char* PLAYER_TEAM = "Team";
    static constexpr const char* PLAYER_LEVEL = "Level";
    static constexpr const char* PLAYER_IS_DEAD = "Defeated";
    static constexpr const char* PLAYER_VIP = "Vip";
    static constexpr const char* PLAYER_EXP = "Exp";
    static constexpr const char* PLAYER_RATING = "Rate";
    static constexpr const char* PLAYER_GAME = "Game";
    static constexpr const char* PLAYER_SKIN = "Skin";
    static constexpr const char* PLAYER_HP = "HP";
    static constexpr const char* PLAYER_ARMOR = "Armor";
    static constexpr const char* PLAYER_IS_IN_BATTLE = "InBattle";

    static constexpr const char* ROOM_MODE = "Mode";
    static constexpr const char* ROOM_MAP = "Map";
    static constexpr const char* ROOM_LEVEL = "Level";
    static constexpr const char* ROOM_IS_CUSTOM_MAP = "IsCustomMap";
    static constexpr const char* ROOM_RATING = "RoomRate";
    static constexpr const char* ROOM_WARM_UP = "RoomWarmUp";
    static constexpr const char* ROOM_MIN_PLAYERS = "MinPlayers";
    static constexpr const char* ROOM_BATTLE_UID = "BattleUID";
    static constexpr const char* ROOM_USER_MAP_ID = "BuildedMapID";
    static constexpr const char* ROOM_USER_MAP_IS_LOW_RATING = "IsLowRating";
    static constexpr const char* ROOM_IS_INVISIBLE = "Invis";
    static constexpr const char* ROOM_IS_CREATION = "isCreation";
    static constexpr const char* PLANNING_ZONE_REDUCING = "PlannedZoneReducing";

    static constexpr const char* ROOM_START_KEY = "StartTime";
    static constexpr const char* ROOM_FINISH_KEY = "FinishTime";
    static constexpr const char* ROOM_START_DAY_KEY = "StartDayTime";
    static constexpr const char* ROOM_PAUSE_KEY = "PauseTime";
    static constexpr const char* ROOM_TIME_TOTAL = "TimeTotal";
    static constexpr const char* ROOM_CREATE_TIME_KEY = "RoomCreateTime";
    static constexpr const char* ROOM_ACTIVE_KEY = "Active";

    static constexpr const char* ROOM_POINTS_1 = "TeamPoints_1";
    static constexpr const char* ROOM_POINTS_2 = "TeamPoints_2";

    static const char* MyTeamPointsKey() { return PlayerTeam::Mine == 1 ? ROOM_POINTS_1 : ROOM_POINTS_2; }
    static const char* EnemyTeamPointsKey() { return PlayerTeam::Mine == 1 ? ROOM_POINTS_2 : ROOM_POINTS_1; }
};

// Ends the match in all games. The master says so: <NetworkView id="900" ownersCalls="ForceCompleteMatch"/> beside it.
class MultiplayerHelper : public Component {
public:
    static constexpr const char* RPC_FORCE_COMPLETE_MATCH = "ForceCompleteMatch";
    void ForceCompleteMatch() {
        Log::Information("The master ends the match");
        if (const Ref<BaseMatchController> match = BattleController::GetController()) match->ForceCompleteMatch();
    }

private:
    DESCRIBE(MultiplayerHelper, (Component), (ForceCompleteMatch))
};

// Leaves the rooms as soon as the program is put away.
class DisconnectController : public Component, public AppNotices {
    void OnPause(bool paused) override {
        if (paused && Relay::IsConnected()) Relay::Disconnect();
    }

    DESCRIBE(DisconnectController, (Component), ())
};

// Whoever has lost the others against his will is led to another scene, without what belonged to the battle.
class WaitDisconnect : public Component, public RelayNotices {
    Ref<SceneObject> loading;  // seen meanwhile
    std::string level = "GaragePlayer";

    void OnFirstRun() override { Relay::AddReceiver(Object()); }
    void OnDisconnected() override {
        if (!RelayController::HasLeft()) Start(Return());
    }
    Routine Return() {
        if (loading) loading->SetActive(true);
        co_await Seconds(2);
        for (const Ref<SceneObject>& one : std::exchange(GlobalVariables::listDestroy, {}))
            if (one) one->Destroy();
        Scenes::Load(level);
    }

    DESCRIBE(WaitDisconnect, (Component), (), (loading, level))
};

// Shows developers how a room stands: whether it warms up, how many are in each team, whether it has closed.
class TestRoom : public Component {
    Ref<Label> warmUp, team1, team2, locked;

    void OnFrame() override {
        if (!Relay::Room()) return;
        const auto inTeam = [](int team) {
            const auto isIn = [team](const auto& one) {
                return RoomValues::GetPlayerInt(one, RelayKeys::PLAYER_TEAM) == team;
            };
            return std::to_string(std::ranges::count_if(Relay::Players(), isIn));
        };
        warmUp->SetText(RoomValues::GetRoomBool(RelayKeys::ROOM_WARM_UP) ? "True" : "False");
        team1->SetText(inTeam(1));
        team2->SetText(inTeam(2));
        locked->SetText(RoomValues::GetRoomBool(RelayKeys::ROOM_IS_INVISIBLE) ? "True" : "False");
    }

    DESCRIBE(TestRoom, (Component), (), (warmUp, team1, team2, locked))
};

// An object that hears what happens in the rooms, beside those that do so already.
class AddHeshSceneObjectRelay : public Component {
    Ref<SceneObject> object_1;
    bool use = true;

    void OnFirstRun() override {
        if (use) Relay::AddReceiver(object_1);
    }

    DESCRIBE(AddHeshSceneObjectRelay, (Component), (), (object_1, use))
};

// From then on all objects hear it again.
class AddHeshSceneObjectRelayPlayer : public Component {
    bool use = true;

    void OnFirstRun() override {
        if (use) Relay::ClearReceivers();
    }

    DESCRIBE(AddHeshSceneObjectRelayPlayer, (Component), (), (use))
};

// Its object stays when another scene comes.
class TestPersistAcrossScenes : public Component {
    void OnCreated() override { Object()->SurviveSceneLoads(); }

    DESCRIBE(TestPersistAcrossScenes, (Component), ())
};

// Lets code find its object.
class RelayProxyStatic : public Component {
public:
    static inline Ref<SceneObject> relayProxy;

private:
    void OnFirstRun() override { relayProxy = Object(); }

    DESCRIBE(RelayProxyStatic, (Component), ())
};

// Something that isn't there in one mode. ActivateConditions can say more.
class DeactivateByMode : public Component {
    GameMode _target = GameMode::None;

    void OnActivated() override {
        if (ModeController::Mode == _target) Object()->SetActive(false);
    }

    DESCRIBE(DeactivateByMode, (Component), (), (_target))
};

// Mark places and objects of a scene. They do nothing by themselves.
class CapturePointSpawner : public Component {
    DESCRIBE(CapturePointSpawner, (Component), ())
};
class AutobalanceController : public Component {
    DESCRIBE(AutobalanceController, (Component), ())
};
class myId : public Component {
    std::string id, url;

    DESCRIBE(myId, (Component), (), (id, url))
};

// A message about a mistake, beside the menu of a battle. Escape closes it.
class RightMenuController : public Component {
public:
    void ActiveBugMessage() { _bugMessage->SetActive(true); }
    void CancelBugButton() { _bugMessage->SetActive(false); }

private:
    Ref<SceneObject> _bugMessage;

    void OnFrame() override {
        if (Input::WentUp(Key::Escape)) CancelBugButton();
    }

    DESCRIBE(RightMenuController, (Component), (ActiveBugMessage, CancelBugButton), (_bugMessage))
};
