/*
 * Writes one score of the game service into the labels of a row, with the name passed through
 * CleanName and the points grouped.
 */
#pragma once
#include "Engine/Interface/Interface.h"
#include "Engine/Services/GameServices.h"
#include "Engine/Text/Text.h"
#include "Extenders.h"

// A player with his place and his score.
class LeaderboardRow : public Component {
public:
    void SetData(const GameServices::Score& score) {
        _place->SetText(std::to_string(score.place));
        _player->SetText(StringExtender::CleanName(score.player));
        _points->SetText(Text::Grouped(score.points));
        _own->SetActive(score.isOwn);
        // Switched on here because LeaderboardPanel fills fresh copies of a row, which may be
        // hidden itself.
        Object()->SetActive(true);
    }

private:
    Ref<Label> _place, _player, _points;
    Ref<SceneObject> _own;  // marks this machine's player

    DESCRIBE(LeaderboardRow, (Component), (), (_place, _player, _points, _own))
};
