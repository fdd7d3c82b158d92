#pragma once
#include <string>

#include "Engine/Events/HandlerList.h"

// What a consumable on a button of the battle does when that is pressed. Between two uses it takes a while, and in most
// modes one life has room for only a few.
class AbstractConsumableController : public Referable {
public:
    static inline HandlerList<> onNewLife;  // told by ReturnToLife

    AbstractConsumableController(int consumableId, int numUse, const std::string& limit);  // that the server sets
    virtual ~AbstractConsumableController() = default;

    virtual void OnButtonDown() = 0;
    virtual void OnButtonUp() {}
    virtual void PutAway() {}                       // he can't let go of the button any more
    virtual void Update() {}                        // each frame
    virtual bool IsInUse() const { return false; }  // and so can't be replaced
    void BeginLife();                               // with all that it has room for, at once

    const std::string& GetIconPath() const { return _item; }
    int GetAmount() const;       // of those that he has: how many this life has room for
    float DelayPercent() const;  // 0 to 1; at 1 it can be used again
    int NumUse() const { return _numUse; }

    bool CanApply() const { return GetAmount() > 0 && DelayPercent() >= 1; }

protected:
    const int _consumableId;
    const std::string _item;  // in the game's tables

    void CountUse();

private:
    const int _limitCount;
    int _numUse;                // in this life
    double _delayComplete = 0;  // when it can be used again

    static bool WorkingLimit();
    float DelayToApply() const;
};
