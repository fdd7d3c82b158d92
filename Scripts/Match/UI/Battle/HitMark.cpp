/*
 * Answers the player's hits and kills with a mark, a color and a sound. The events only note the
 * news; OnAfterUpdates shows it once the frame's events are in, so a frame has one mark and one
 * sound however many hits it had. On frames without news it counts down the mark and the red of
 * the sight.
 */
#include "HitMark.h"

#include "Engine/Sound/SilentWorld.h"
#include "Events.h"
#include "KillingInfo.h"
#include "VirtualPlayer.h"

void HitMark::OnCreated() {
    const auto noteHit = [this](const Vector3&, float, bool head, bool) {
        // Keeps the strongest news of the frame. This needs the values of News to rise from None
        // over Hit and Head to Kill, or a later hit would replace a kill.
        _news = std::max(_news, head ? News::Head : News::Hit);
    };
    const auto noteKill = [this](const auto& killer, const auto&, const std::string&) {
        if (killer && killer->IsMyPlayer()) HitKillIndicator();
    };
    Events::onAddHitLabel.Add({this, noteHit});
    Events::OnPlayerKill.Add({this, noteKill});
}

void HitMark::OnActivated() {
    _news = News::None;
    // An age equal to its life means that no mark is running.
    _age = _stays;
    _red = 0;
    Paint(_marks, Color::Clear);
    Paint(sightSprites, Color::White);
}
void HitMark::Paint(const std::vector<Ref<Widget>>& widgets, const Color& color) {
    for (const Ref<Widget>& widget : widgets) widget->SetColor(color);
}

void HitMark::HitKillIndicator() {
    constexpr double soon = 5;
    _news = News::Kill;
    // A kill 3 seconds after the last one makes the row longer; after 5 seconds or more it starts
    // again at 1.
    _inARow = Time::Now() - _lastKill < soon ? _inARow + 1 : 1;
    _lastKill = Time::Now();
}
const Sound* HitMark::SoundOfNews() const {
    if (_news != News::Kill) return _news == News::Head ? _headSound : hitSound;
    // The longer of the two counts decides, and at least 1, so the index below can't fall under 0.
    // In a row of 7 with 5 sounds, the fifth is played.
    const size_t row = size_t(std::max({_inARow, KillingInfo::KillingRange, 1}));
    return _killSounds.empty() ? nullptr : _killSounds[std::min(row, _killSounds.size()) - 1];
}

// The next hit within the life of a mark doesn't prolong it, so that each can be told from the one before.
void HitMark::Show() {
    constexpr float hitStays = 0.2f, killStays = 0.5f, clear = 0.55f;
    const bool isKill = _news == News::Kill;
    const Color color = isKill ? Color{1, 0, 0, 1} : Color::White;
    if (_age >= _stays) {
        _age = 0;
        _stays = hitStays;
    }
    // The age isn't set back here: a kill 0.1 seconds into a mark leaves that mark 0.4 more, while
    // the sight is red for the full 0.5.
    if (isKill) _stays = _red = killStays;
    Paint(_marks, color.WithAlpha(clear));
    Paint(sightSprites, color);
    if (!SilentWorld::IsThere()) Sounds::Play(SoundOfNews());
    // Only now, as the sound is chosen by the news.
    _news = News::None;
}

void HitMark::OnAfterUpdates() {
    if (_news != News::None) return Show();
    // Painted only on the frame in which the age passes the end, not on each one after it.
    if (_age < _stays && (_age += Time::Delta()) >= _stays) Paint(_marks, Color::Clear);
    if (_red > 0 && (_red -= Time::Delta()) <= 0) Paint(sightSprites, Color::White);
}
