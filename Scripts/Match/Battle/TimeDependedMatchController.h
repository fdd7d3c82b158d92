#pragma once
#include "BaseMatchController.h"
#include "BaseTimer.h"

// A match that ends when its time is over. In team modes the first player waits for a second one: until then nothing
// counts, then both begin anew. Who leaves after the room has closed still stands in the result.
class TimeDependedMatchController : public BaseMatchController {
public:
    void Init() override;
    bool IsBonusRewardAvailable() const override;
    void ForceCompleteMatch() override;

protected:
    void StartMatch() override;
    bool Counts() const override { return !_warmUp; }
    void OnKill(const Participant& killer, const Participant& target, const std::string& weapon) override;

private:
    Ref<BaseTimer> _timer;
    bool _warmUp = false;

    void LoadExperience();
    void CheckPlayerCount();
    void BeginAnew();
    void KeepWhoLeft(const std::shared_ptr<RelayPlayer>& player);

    DESCRIBE(TimeDependedMatchController, (BaseMatchController), ())
};
