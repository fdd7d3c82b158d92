#pragma once
#include "ConfigurationValues.h"
#include "Engine/Engine.h"
#include "SyncData.h"

class NetworkView;

namespace CapturePointMode {
    // The point as all in the room know it. The master finds out who stands there and what
    // comes of it, and tells the others, who believe only him. It sleeps until the match of
    // the mode activates it, and ends that match when a side has held the point long enough.
    class CapturePointSync : public Component {
    public:
        static inline Ref<CapturePointSync> instance;
        SyncData data;

        // What a match may pay those who hold the point: so much, each time after so many seconds.
        static int captureRewardCount() {
            return std::max(1, ConfigurationValues::GetConfigIntByPlatform("CapturePointRewardCount"));
        }
        static float captureRewardTime() {
            const float seconds = ConfigurationValues::GetConfigFloat("CapturePointRewardTime");
            return seconds > 0 ? seconds : 15;
        }

        void ActivateMode(bool state);  // each game its own
        bool IsActive() const { return active; }

        // Called by the master in all games
        void SynchronizeGame(const Value::List& newData);
        void EndGame();

    private:
        static constexpr float SYNC_TIMER_DEFAULT = 0.3f;  // seconds
        // Meters above the foot of the totem: between them one is there.
        static constexpr float CAPTURE_HIGH = 4, CAPTURE_LOW = -0.5f;

        Ref<NetworkView> _view;
        bool active = false, _hasEnded = false;
        float _checkTimer = SYNC_TIMER_DEFAULT;

        void OnCreated() override { instance = this; }
        void OnFrame() override;
        void CheckPoint();
        Routine CompleteMatch();

        DESCRIBE(CapturePointSync, (Component), (ActivateMode, IsActive, SynchronizeGame, EndGame), (_view))
    };
}
