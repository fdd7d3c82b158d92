#pragma once
#include "BattleResults.h"
#include "Engine/Engine.h"
#include "Engine/Text/Guid.h"
#include "RunningMatch.h"

// Runs one match: keeps the list of those who take part, counts what this machine's player
// reaches, brings back who has died, and ends it. Each mode has one of its own. Whoever
// decides something says so on the notice board; screens listen to what stands here.
class BaseMatchController : public Component, public AppNotices, public RunningMatch {
public:
    using Participant = std::shared_ptr<VirtualPlayer>;

    const std::vector<Participant>& ActivePlayerList() const { return _active; }  // who plays now
    const std::vector<Participant>& AllPlayerList() const { return _all; }        // who has played, from the end on
    bool IsActive = false;                                                        // from its start to its end
    bool AdvertisementViewed = false;
    int MyKills = 0, MyDeaths = 0, TotalExp = 0;  // of this machine's player
    const Guid& BattleUID();

    // The player is dead, and may come back after so many seconds by the word
    // "Replay". Who shows that says the word; nobody: it comes by itself.
    static inline HandlerList<int> onRespawn;
    static inline HandlerList<int> onScore;  // of the player, in modes that count one: BattleResults::Score

    void Begin();
    virtual void Init();
    virtual MatchResult GetMatchResult() const = 0;
    virtual bool HavePlayersForStart() const { return _active.size() > 1; }
    virtual float GetPlayerHappines() const { return Clamp01(float(TotalExp) / 14); }
    virtual bool IsBonusRewardAvailable() const { return false; }
    virtual void ForceCompleteMatch();  // whoever decides that it is over says so here
    int GetNumAlivePlayers() const;
    bool IsRunning() const override { return IsActive; }
    virtual bool IsDecided() const { return _isDecided; }  // whoever leaves now keeps what he has won
    Participant Find(const std::string& id) const override;
    Participant AddBot(const std::string& kind, bool spawn, int team, bool canBeVip);  // he comes back when he dies
    void RemoveBot(const Participant& bot) { std::erase(_active, bot); }               // he doesn't any more
    // For tables that the player reads.
    virtual std::vector<Participant> Listed() const { return IsActive ? _active : _all; }
    // The same in order: the most kills first, then the fewest deaths, then by name.
    std::vector<Participant> Ranked() const;

protected:
    std::vector<Participant> _active, _all;
    int ExpPerKill = 0;

    virtual void StartMatch();
    virtual void ResetMatch();
    virtual void OnMatchComplete();
    void End();     // pays him, and tells all; his result isn't shown yet
    void Settle();  // he has won or lost, and is paid at once; the match may still be seen to its end
    virtual void Pay(MatchResult result);
    virtual void KeepResults(MatchResult result) const;  // for whoever shows them, and for Deeds
    void Decide(MatchResult result);                     // nothing changes how it went for the player any more
    virtual void ShowFinishPanel(MatchResult result);
    virtual bool Counts() const { return true; }          // what the player does now
    virtual bool TakesNewcomers() const { return true; }  // who comes into the room takes part
    virtual void OnMatchAbandoned();                      // the player leaves
    virtual void OnKill(const Participant& killer, const Participant& target, const std::string& weapon);
    virtual void OnDeath();
    virtual void OnBotDie(const Participant& bot);

    void ComeBack();  // the player, after the usual time

private:
    Guid _battleUID;
    double _begun = 0;  // time of the game
    bool _isDecided = false;
    RelayProperties _news;  // that others are to read of him
    Routine _publishing;

    void OnCreated() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnRealPlayerConnected(const std::shared_ptr<RelayPlayer>& player);
    void OnRealPlayerDisconnected(const std::shared_ptr<RelayPlayer>& player);
    void OnPlayerUpdate(const std::shared_ptr<RelayPlayer>& player, const RelayProperties& changed);
    void NameBots();
    void IncrementDeaths();
    static Routine ComeBackAfter(int seconds);
    void PublishHealth();
    void PublishArmor();
    void PublishGear();
    void Publish(const RelayProperties& news);
    Routine PublishNews();
    Routine WaitForName(std::shared_ptr<RelayPlayer> player);
    Routine RespawnBot(Participant bot);

    DESCRIBE(BaseMatchController, (Component),
        (IsActive, AdvertisementViewed, MyKills, MyDeaths, TotalExp, GetNumAlivePlayers, ForceCompleteMatch))
};
