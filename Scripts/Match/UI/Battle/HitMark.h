#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// Says at the crosshair that a shot has hit or killed, in the frame of the shot. Whatever one frame hits makes one mark
// and one tick, and a kill outdoes the hit that it came of. Kills that follow each other sound higher each time. Over
// his result a player hears nothing of what his mines still do.
class HitMark : public Component {
public:
    void HitIndicator() { _news = std::max(_news, News::Hit); }
    void HitKillIndicator();

private:
    enum class News { None, Hit, Head, Kill };
    News _news = News::None;
    std::vector<Ref<Widget>> _marks, sightSprites;
    const Sound *hitSound = nullptr, *_headSound = nullptr;
    std::vector<const Sound*> _killSounds;  // of the first in a row, the second ...
    float _age = 0, _stays = 0;             // seconds, of the mark
    int _inARow = 0;
    double _lastKill = 0;
    float _red = 0;  // how long the crosshair still is

    void OnCreated() override;
    void OnActivated() override;  // a scene of the story or his death may have hidden it
    void OnAfterUpdates() override;
    void Show();
    const Sound* SoundOfNews() const;
    static void Paint(const std::vector<Ref<Widget>>& widgets, const Color& color);

    DESCRIBE(HitMark, (Component), (HitIndicator, HitKillIndicator),
        (_marks, sightSprites, hitSound, _headSound, _killSounds))
};
