#pragma once
#include <set>

#include "BaseMatchController.h"
#include "BattleRoyaleTimer.h"

// The match in which everybody fights for himself until one is left. The player waits for others, rides the carrier,
// falls, lands, and fights; his match ends once, with a place and what it brings. Each game finds its player's place by
// itself: who died later is better, in the order in which the room tells all of it. So all places are there once, also
// when the last two die together or a clock goes wrong.
class BattleRoyaleController : public BaseMatchController {
public:
    // How the player comes to the island.
    enum class StartPlayerState { WARM_UP, IN_UFO, FLY_PARASHUTE, FLY_FREE, INBATTLE };
    // Where the player is in the storm.
    enum class PlayerState {
        GAME_INSIDE_LITTLE_CIRCLE,
        GAME_BETWEEN_CIRCLES,
        GAME_OUTSIDE_BIG_CIRCLE,
        DEAD,
        MATCH_OVER
    };

    static inline Ref<BattleRoyaleController> instance;  // of the running match; none in other modes

    StartPlayerState startPlayerState = StartPlayerState::WARM_UP;
    PlayerState playerState = PlayerState::GAME_INSIDE_LITTLE_CIRCLE;
    bool isObserve = false;     // he is out, and looks on
    int myCreatedProps = 0;     // blocks that he has built
    int myMinedContainers = 0;  // things that he has broken for what they are made of

    // The player is dead or the last one: his place, and in how many seconds his result comes.
    static inline HandlerList<int, int> onObserve;
    static bool IsPlayerFly() { return Is(StartPlayerState::FLY_PARASHUTE) || Is(StartPlayerState::FLY_FREE); }
    static bool IsPlayerInUfo() { return Is(StartPlayerState::IN_UFO); }
    static bool IsPlayerFighting();  // on the ground, and not dead

    const Ref<BattleRoyaleTimer>& Timer() const { return _timer; }
    int Place() const { return _place; }  // 0 until it is known
    MatchResult GetMatchResult() const override {
        return _place == 1 && _playersOnStart > 1 ? MatchResult::Win : MatchResult::Lose;
    }

    // Shows the player's result, now. If he is neither dead nor the last
    // one, because the way to the others is lost, it decides his place.
    void MatchOver(MatchResult result);
    void BRDisconected();  // the match is over for all, says the last survivor's game

    // On the way to the island nobody is hurt, and who falls out of the map comes back. Later he doesn't.
    bool MayBeHurt() const override { return startPlayerState > StartPlayerState::IN_UFO && !_place; }
    bool MayComeBack() const override { return !MayBeHurt(); }
    bool MayCraft() const override { return IsPlayerFighting(); }
    bool MayBuild() const override { return IsPlayerFighting(); }
    bool IsGathering() const override { return startPlayerState == StartPlayerState::WARM_UP; }
    bool IsArriving() const override { return !IsGathering() && startPlayerState != StartPlayerState::INBATTLE; }
    bool HasPlace() const override { return _place; }
    bool HasResult() const override { return playerState == PlayerState::MATCH_OVER; }
    bool LooksOn() const override { return isObserve; }
    std::string Winner() const override;
    bool IsDecided() const override;

private:
    Ref<BattleRoyaleTimer> _timer;
    int _playersOnStart = 0, _place = 0;
    std::set<std::string> _fallen;  // whose deaths the room has told of
    int _placeInRoom = 0;           // 0 until it has told of his own
    std::string _lastFallen;        // the name of whoever fell when nobody else lived any more

    static bool Is(StartPlayerState state) { return instance && instance->startPlayerState == state; }
    void Init() override;
    void StartMatch() override;
    bool TakesNewcomers() const override { return IsGathering(); }
    bool Counts() const override { return !IsGathering(); }
    void WarmUpOver();
    bool HasRival() const;
    Routine WaitForVictory();

    void Die();
    void HearOfDeath(const std::shared_ptr<RelayPlayer>& player, const RelayProperties& news);
    int PlaceBehindRivals() const;
    void OnDeath() override;
    Routine HearPlace();
    int PlaceNow() const;
    void TakePlace(int place);
    void Observe(int place);
    Routine ResultAfter(int seconds);

    void OnMatchComplete() override;
    void Pay(MatchResult) override {}  // he has it since his place is known
    void KeepResults(MatchResult result) const override;
    void ShowFinishPanel(MatchResult result) override;
    void OnMatchAbandoned() override;
    Routine EndThisMatch();
    void EndWhenNobodyLives();

    DESCRIBE(BattleRoyaleController, (BaseMatchController),
        (startPlayerState, playerState, isObserve, Place, MatchOver, BRDisconected))
};
DESCRIBE_ENUM(BattleRoyaleController::StartPlayerState, (WARM_UP, IN_UFO, FLY_PARASHUTE, FLY_FREE, INBATTLE))
DESCRIBE_ENUM(BattleRoyaleController::PlayerState,
    (GAME_INSIDE_LITTLE_CIRCLE, GAME_BETWEEN_CIRCLES, GAME_OUTSIDE_BIG_CIRCLE, DEAD, MATCH_OVER))
