/*
 * Puts this machine's player and a second one, Anna, into one room for tests to build on. Anna has
 * no game of her own: her calls, states and new objects are packed here and sent through the
 * lobby, so the game meets her as a remote player. The fixture makes the room, joins it, loads a
 * bare field and creates both bodies in that order; OthersShots adds weapons and notes what
 * reaches her.
 */
#pragma once
#include "Ammo.h"
#include "BattleRoyaleController.h"
#include "CharacterWorld.h"
#include "Engine/Rooms/Arguments.h"
#include "PlayerStream.h"
#include "Tests/RoomGame.h"
#include "WeaponTables.h"
#include "Whizzbang.h"

// This machine's player and Anna, who speaks for herself, in one room.
struct OtherPlayersTests : CharacterWorld {
    // The room's clock runs 100 s ahead of this machine's time, so code that mixes up the two
    // doesn't pass unnoticed.
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"};
    RoomGame mine{lobby, "2", RoomGame::OfThisMachine};
    // The player's number sits above the lower 16 bits of a view's number. Anna is 1, so her body
    // is 65536 and what she sends out is 65536 plus a small number.
    static constexpr int annas = 1 << 16;
    Ref<PlayerManager_2> her;

    OtherPlayersTests() {
        // The base fixture brings a player of its own, who has to go before the room's player is
        // created.
        me->Object()->DestroyNow();
        anna.name = "Anna";
        anna.client->CreateRoom({.name = "square"});
        Relay::JoinRoom("square");
        // The floor is 1 thick and its centre lies at -0.5, so its top is at height 0, where the
        // players stand.
        Write("Scenes/Field.xml",
            "<scene><object position=\"0 -0.5 0\"><BoxCollider _size=\"100 1 100\"/></object></scene>");
        Scenes::Load("Field");
        RunFrames(3);
        me = Relay::Create("Player", {{0, 0, -5}, {}, {}})->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({0, 0, -5});
        anna.Create(annas, "Player", {0, 0, 5});
        for (const Ref<PlayerManager_2>& one : Scenes::FindAll<PlayerManager_2>())
            if (one != me) her = one;
        RunFrames(3);
        TakeErrors();  // the small world lacks places to begin at
    }
    // The name and arguments form a packet of their own, which travels as a string inside the
    // outer one.
    void Calls(int view, const std::string& operation, const std::vector<Value>& arguments) {
        anna.Say(Packed(ToRooms::Call, CallFor::Others, 0, view, std::string_view(Packed(operation, arguments))));
    }
    void Tells(const PlayerState& state, double at) { anna.Show(annas, state, at); }
    int MyView() const { return me->Object()->Get<NetworkView>()->id; }
};

// What flies, and what Anna hears of it.
struct OthersShots : OtherPlayersTests {
    std::vector<std::string> heard;  // by Anna

    OthersShots() {
        LoadWeapons({
            {"Weapon_37", "crossbow"},
            {"Weapon_40", "launcher"},
            {"Weapon_266", "mine", "Damage=90 LifeTime=45"},
        });
        // The fields have to be taken in the order they were sent: two numbers, a bool if
        // something was created, then the inner packet, whose first string is the name to note.
        anna.client->Reaches([this](ToGame message, PacketReader& content) {
            content.Take<int32_t>();
            content.Take<int32_t>();
            if (message != ToGame::Created && message != ToGame::Called) return;
            if (message == ToGame::Created) content.Take<bool>();
            heard.push_back(PacketReader(content.Take<std::string_view>()).Take<std::string>());
        });
    }
    // Looks for the new object at once, without running a frame, and returns an empty Ref if it
    // isn't there.
    Ref<Whizzbang> SheSends(
        int number, const std::string& kind, const std::string& weapon, const Vector3& from, const Vector3& velocity) {
        const std::string what = Packed("Whizzbangs/" + kind, from, Quaternion(), std::vector<Value>{weapon, velocity});
        anna.Say(Packed(ToRooms::Create, annas + number, false, std::string_view(what)));
        for (const Ref<Whizzbang>& one : Scenes::FindAll<Whizzbang>())
            if (one->Object()->Get<NetworkView>()->id == annas + number) return one;
        return {};
    }
    void IShoot(const std::string& weapon) {
        me->WeaponName(weapon);
        Ammo::AddHalfAmmo(weapon);
        // Cleared after the change of weapon, so that the list holds what came of the shot alone.
        heard.clear();
        Shoot(0.02);
        Run(1);
    }
};
