#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// Says at the crosshair that a shot has hit or killed, in the frame of the shot. Whatever one frame hits makes one mark and one tick,
// and a kill outdoes the hit that it came of.
class HitMark : public Component {
public:
    void HitIndicator() { _news = std::max(_news, News::Hit); }
    void HitKillIndicator() { _news = News::Kill; }

private:
    enum class News { None, Hit, Head, Kill };
    News _news = News::None;
    std::vector<Ref<Widget>> _marks, sightSprites;
    const Sound *hitSound = nullptr, *_headSound = nullptr, *_killSound = nullptr;
    float _age = 0, _stays = 0;  // seconds, of the mark
    float _red = 0;              // how long the crosshair still is

    void OnCreated() override;
    void OnAfterUpdates() override;
    void Show();
    static void Paint(const std::vector<Ref<Widget>>& widgets, const Color& color);

    DESCRIBE(HitMark, (Component), (HitIndicator, HitKillIndicator), (_marks, sightSprites, hitSound, _headSound, _killSound))
};
