#pragma once
#include "BattleResults.h"
#include "Engine/Rooms/RelayRoom.h"
#include "Singleton.h"

class RelayPlayer;
class RelayProperties;

// How strong the player is, by a number that won and lost matches with others move. Rooms are found by it, so that
// equals meet. A match that has begun counts as lost until its end is booked, also when the game ends before.
class RatingController : public Singleton<RatingController>, public Referable {
public:
    static int PlayerRating();  // that of his profile; of a newcomer, what players of his level begin with

    static int GetRatingTier(int level);  // the class of players who meet, from 1
    int GetMaxPlayerRange() const;
    bool IsInPlayerMaxRange(int rating) const { return IsNear(rating, GetMaxPlayerRange()); }
    // The longer the player has waited, the more rooms are
    bool IsRoomInRange(int rating, int waits) const;
    std::vector<RelayRoom> SortRoomsByRating(std::vector<RelayRoom> rooms) const;  // the most equal first
    static void UpdateRoomRating();
    void SetRatingDebug(int rating) { Change(rating - PlayerRating()); }  // for the developers' console

    void StartRatingBattle();
    void FinishRatingBattle(MatchResult result);
    void CheckNotRecalculateByTime(int64_t secondsLeft);  // who leaves in the last moment changes nothing
    static float GetFIDEValue(int difference);            // the share of matches that one who is better by so much wins

private:
    friend class Singleton<RatingController>;
    RatingController();

    bool _notReculculate = false;

    static bool CheckMode();
    static bool IsNear(int rating, int range);
    static void Change(int difference);  // once his profile is there
    void RecalculatePlaningRating();
    std::optional<float> GetExpectedResult() const;  // none without an opponent
};
