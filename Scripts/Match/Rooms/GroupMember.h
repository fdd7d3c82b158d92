#pragma once
#include "GameMode.h"
#include "PlayerLook.h"

// One of a squad, as the others see him.
struct GroupMember {
    enum class State { SOLO, GROUP_LEADER, GROUP_MEMBER };

    std::string userId, nickName;
    std::string skin;  // its key, or the picture of a painted one
    ArmorSet armorSet;
    std::string weapon;  // in his hands, while he is in the garage: on the island his squad are foes
    State state = State::SOLO;
    int rating = 0, level = 0;
    int suitId = 0;                  // 0: none
    int mode = int(GameMode::None);  // that he plays
    std::string version;             // of his game

    static GroupMember Me(State state, int rating);
    // Any game may have written it: the sender is who he is, and what can't be so is left out. None if it's unreadable.
    static std::optional<GroupMember> Read(const std::string& json, const std::string& sender, const std::string& name);
    GroupMember Believable(const std::string& id, const std::string& name) const;
    bool PlaysAlone() const;     // or builds: no match for his squad
    bool MayBeFollowed() const;  // into his match; whether it still takes anybody the rooms know
    std::string Where() const;   // empty between his battles
    PlayerLook Look() const { return PlayerLook{.suit = suitId, .skin = skin, .armor = armorSet}.Believable(); }

    bool operator==(const GroupMember&) const = default;
    DESCRIBE(GroupMember, (), (userId, nickName, skin, armorSet, weapon, state, rating, level, suitId, mode, version))
};
