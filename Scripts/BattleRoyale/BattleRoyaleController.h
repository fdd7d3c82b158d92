#pragma once
#include "BaseMatchController.h"
#include "BattleRoyaleTimer.h"

// The match in which everybody fights for himself until one is left. The player waits for others, rides the carrier, falls, lands, and fights;
// his match ends once, with a place and what it brings.
class BattleRoyaleController : public BaseMatchController {
public:
    enum class StartPlayerState { WARM_UP, IN_UFO, FLY_PARASHUTE, FLY_FREE, INBATTLE };                                     // how he comes to the island
    enum class PlayerState { GAME_INSIDE_LITTLE_CIRCLE, GAME_BETWEEN_CIRCLES, GAME_OUTSIDE_BIG_CIRCLE, DEAD, MATCH_OVER };  // where he is in the storm

    static inline Ref<BattleRoyaleController> instance;  // of the running match; none in other modes

    StartPlayerState startPlayerState = StartPlayerState::WARM_UP;
    PlayerState playerState = PlayerState::GAME_INSIDE_LITTLE_CIRCLE;

    static inline HandlerList<> onWarmUpEnd;  // the carrier takes off with all who are there
    static bool IsPlayerFly() { return Is(StartPlayerState::FLY_PARASHUTE) || Is(StartPlayerState::FLY_FREE); }
    static bool IsPlayerInUfo() { return Is(StartPlayerState::IN_UFO); }

    const Ref<BattleRoyaleTimer>& Timer() const { return _timer; }
    MatchResult GetMatchResult() const override { return MatchResult::Lose; }

private:
    Ref<BattleRoyaleTimer> _timer;

    static bool Is(StartPlayerState state) { return instance && instance->startPlayerState == state; }
    void Init() override;
    void StartMatch() override;
    void WarmUpOver();

    DESCRIBE(BattleRoyaleController, (BaseMatchController), (startPlayerState, playerState))
};
DESCRIBE_ENUM(BattleRoyaleController::StartPlayerState, (WARM_UP, IN_UFO, FLY_PARASHUTE, FLY_FREE, INBATTLE))
DESCRIBE_ENUM(BattleRoyaleController::PlayerState, (GAME_INSIDE_LITTLE_CIRCLE, GAME_BETWEEN_CIRCLES, GAME_OUTSIDE_BIG_CIRCLE, DEAD, MATCH_OVER))
