#pragma once
#include "BattleResults.h"
#include "Engine/Rooms/RelayRoom.h"
#include "Singleton.h"

class RelayPlayer;
class RelayProperties;

// How strong the player is, by a number that won and lost matches with others move. Rooms are found by it, so that equals meet.
// A match that has begun counts as lost until its end is booked, also when the game ends before.
class RatingController : public Singleton<RatingController>, public Referable {
public:
    int PlayerRating() const { return _rating; }

    static int GetRatingTier(int level);  // the class of players who meet, from 1
    int GetMaxPlayerRange() const;
    bool IsInPlayerMaxRange(int rating) const { return IsNear(rating, GetMaxPlayerRange()); }
    bool IsRoomInRange(int rating, int waits) const;                               // the longer he has waited, the more rooms are
    std::vector<RelayRoom> SortRoomsByRating(std::vector<RelayRoom> rooms) const;  // the most equal first
    static void UpdateRoomRating();
    void SetRatingDebug(int rating) { _rating = rating, SaveRating(); }  // for the developers' console

    void StartRatingBattle();
    void FinishRatingBattle(MatchResult result);
    void CheckNotRecalculateByTime(int64_t secondsLeft);  // who leaves in the last moment changes nothing
    static float GetFIDEValue(int difference);            // the share of matches that one who is better by so much wins

private:
    friend class Singleton<RatingController>;
    RatingController();

    int _rating = 0;
    bool _notReculculate = false;

    static bool CheckMode();
    static bool IsNear(int rating, int range);
    void SaveRating();
    void RecalculatePlaningRating();
    std::optional<float> GetExpectedResult() const;  // none without an opponent
};
