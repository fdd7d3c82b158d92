#pragma once
#include "Engine/Interface/Interface.h"
#include "VirtualPlayer.h"

// One who takes part in a match, as a row of a list. The first three stand out, except in a battle royale; while the
// match runs, the names of the dead are grey.
class ScoreItem : public Component {
public:
    bool contacts = false;  // others can be befriended and reported here

    void Init(int position, const VirtualPlayer& player);
    bool IsOf(const VirtualPlayer& player) const { return _owner == std::pair(player.PlayerType, player.Id); }
    void AddToFriend();  // and what else one can do about somebody

private:
    Ref<Label> _position, _playerName, _playerKills, _playerDeaths;
    Ref<SceneObject> _myBack;         // behind this machine's player
    Ref<SceneObject> _friendsButton;  // at other people
    Ref<Sprite> _friendsIcon;
    std::string _userId;
    std::pair<PlayerType, std::string> _owner;

    DESCRIBE(ScoreItem, (Component), (contacts, AddToFriend),
        (_position, _playerName, _playerKills, _playerDeaths, _myBack, _friendsButton, _friendsIcon))
};
