#include "PlayingSound.h"

#include <algorithm>
#include <deque>
#include <map>
#include <random>

#include "AudioListener.h"
#include "AudioSource.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "SilentWorld.h"
#include "SoundDevice.h"
#include "SoundFile.h"
#include "SoundWalls.h"
#include "Sounds.h"

static constexpr float Inaudible = 0.001f;

static float master = 1;
static bool musicWanted = true;
static float world = 1;  // how much is heard of what has a place
// A die of its own: what is heard must not change what the game throws.
static std::minstd_rand dice;
static std::map<const Sound*, std::deque<const SoundFile*>> lastHeard;  // the newest first
BEGINS_ANEW(master, dice, world, lastHeard)

// All that plays, each with the wall before it, if there is one.
struct SoundStage {
    struct One {
        PlayingSound::Held sound;
        float muffled = 0, wall = 0;  // the first follows the second
        double looks = 0;             // for a wall, not before
        bool isDropped = false;       // for more important ones; only a loop comes back, nobody wants half a shot

        bool IsHeard() const { return sound->_loudness > Inaudible && !isDropped; }
        float Weight() const;
    };
    static inline std::vector<One> playing;
    static inline bool goesOnSoon = false;  // what another device cut off
    BEGINS_ANEW(playing, goesOnSoon)

    static PlayingSound::Held FindFading(const PlayingSound::Order& order);
    static bool HasJustBegun(const PlayingSound::Order& order);
    static PlayingSound::Held Add(const PlayingSound::Held& sound);
    static void Advance();
    static void FollowDevice();
    static void FeelWall(One& one);
    static void Follow(One& one, bool important);
};
static const Frame::Work hear(Stage::Drawing, &SoundStage::Advance);

// --- One sound

// As a factor. What varies in pitch does so in loudness too, so that a burst isn't a machine of copies.
static float Strength(const Vector2& pitch) {
    constexpr float most = 1.5f, follows = 25;  // decibels
    const float wide = std::min(most, (pitch.y - pitch.x) * follows);
    return std::pow(10.f, std::uniform_real_distribution(-wide / 2, wide / 2)(dice) / 20);
}

// Never the one that was heard last. Of three or more not the one
// before either: when two shoot with the same gun, it was one's own.
static const SoundFile& Choose(const Sound& version) {
    std::vector<const SoundFile*> others;
    for (size_t i = 0; i < version.files.size(); i++)
        if (!std::ranges::count(lastHeard[&version], &version.File(i))) others.push_back(&version.File(i));
    return *others[dice() % others.size()];
}
static void Remember(const Sound& version, const SoundFile& file) {
    std::deque<const SoundFile*>& last = lastHeard[&version];
    last.push_front(&file);
    last.resize(std::min({last.size(), version.files.size() - 1, size_t(2)}));
}

PlayingSound::PlayingSound(const Order& order, const Sound& version)
    : _order(order),
      _version(&version),
      _file(&Choose(version)),
      _pitch(std::uniform_real_distribution(version.pitch.x, version.pitch.y)(dice)),
      _presence(version.fade.x > 0 ? 0 : 1) {
    _order.volume *= Strength(version.pitch);
    Hear();
}

PlayingSound::Held PlayingSound::Begin(const Order& order) {
    if (const Held fading = SoundStage::FindFading(order)) {
        fading->_order = order;
        fading->_ends = false;
        return fading;
    }
    if (SoundStage::HasJustBegun(order)) return Held(new PlayingSound(order, *order.sound));  // nobody hears this one
    const Held begun = SoundStage::Add(Held(new PlayingSound(order, *order.sound)));
    if (order.sound->afar) begun->_afar = SoundStage::Add(Held(new PlayingSound(order, *order.sound->afar)));
    return begun;
}

void PlayingSound::EndAllOf(const AudioSource& source) {
    for (const SoundStage::One& one : SoundStage::playing)
        if (one.sound->_order.source == &source) one.sound->End();
}
void PlayingSound::End() {
    _ends = true;
    if (_afar) _afar->End();
}

void PlayingSound::SetPlace(const Vector3& place) {
    _order.place = place;
    if (_afar) _afar->_order.place = place;
}

bool PlayingSound::Loops() const {
    return _order.mayLoop && (_order.sound->loop || (_order.source && _order.source->loop));
}
bool PlayingSound::HasRunOut() const { return _time >= _file->Length(); }
int PlayingSound::Position() const { return std::min(int(_time * _file->Rate()), _file->Count() - 1); }

std::vector<float> PlayingSound::Samples(int count) const { return _file->ReadLeft(Position(), count); }

void PlayingSound::Advance(float seconds) {
    _unheard += seconds;
    if (_waits) return;
    _time += seconds * _pitch;
    if (Loops()) _time = std::fmod(_time, _file->Length());
    const float fade = _ends ? _version->fade.y : _version->fade.x, step = fade > 0 ? seconds / fade : 1;
    _presence = Clamp01(_presence + (_ends ? -step : step));
}

void PlayingSound::HearSource() {
    const AudioSource& source = *_order.source;
    _order.hasPlace = true;
    _order.place = source.Object()->Position();
    if (!_ends) _ofSource = source.volume;  // what fades away gets no louder
    _blend = Clamp01(source.spatialBlend);
}

void PlayingSound::Hear() {
    if (_order.source) HearSource();
    const float blend = _order.sound->HasPlace() && _order.hasPlace ? _blend : 0;
    const Ref<AudioListener> listener = AudioListener::Hearing();
    Sound::Arriving arriving;
    if (listener) {
        const Vector3 way = _order.place - listener->Object()->Position();
        arriving = _order.sound->Over(way.Length());
        _place = listener->Object()->DirectionToLocal(way).Normalized() * blend;
    }
    const bool isAfar = _version != _order.sound, isWanted = musicWanted || !_version->music;
    if (_ends && !isWanted) _presence = 0;  // or it would be back, over what begins, if music is wanted again meanwhile
    const float volume = Clamp01(master) * _version->volume * _order.volume * _ofSource * _presence;
    const float withoutPlace = isAfar ? 0 : 1, atPlace = world * (isAfar ? arriving.afar : arriving.close);
    _loudness = isWanted ? volume * Lerp(withoutPlace, atPlace, blend) : 0;
}

// --- All of them

PlayingSound::Held SoundStage::Add(const PlayingSound::Held& sound) {
    if (sound->_loudness > Inaudible) Remember(*sound->_version, *sound->_file);
    return playing.emplace_back(One{sound}).sound;
}
PlayingSound::Held SoundStage::FindFading(const PlayingSound::Order& order) {
    if (!order.mayLoop || !order.sound->loop || order.sound->HasPlace()) return nullptr;
    const auto found = std::ranges::find_if(playing, [&](const One& one) {
        const PlayingSound& sound = *one.sound;
        if (!sound._ends || sound.HasFaded()) return false;
        return sound._order.sound == order.sound && sound._order.source != order.source;
    });
    return found == playing.end() ? nullptr : found->sound;
}

// Pellets that strike side by side are one noise, not eight times as much of it.
bool SoundStage::HasJustBegun(const PlayingSound::Order& order) {
    constexpr float beside = 2;  // meters
    if (order.source || order.sound->loop) return false;
    return std::ranges::any_of(playing, [&](const One& one) {
        const PlayingSound& sound = *one.sound;
        return sound._time == 0 && sound._version == order.sound && !sound._order.source &&
            Vector3::Distance(sound._order.place, order.place) < beside;
    });
}

// It looks for one now and then, as somebody walks. From afar all
// is dull, and what is at one's own body has no wall before it.
void SoundStage::FeelWall(One& one) {
    constexpr double seldom = 0.15, turns = 0.1;  // seconds, also to go round a corner
    constexpr float beside = 2.5f, taken = 0.4f;  // meters, share
    PlayingSound& sound = *one.sound;
    const Ref<AudioListener> ears = AudioListener::Hearing();
    if (!SoundWalls::isBetween || !ears || sound._version != sound._order.sound) return;
    if (sound._place == Vector3() || sound._loudness <= Inaudible) return;
    const bool isNew = one.looks == 0;
    if (Time::Real() >= one.looks) {
        const Vector3 place = ears->Object()->Position();
        one.looks = Time::Real() + seldom;
        const bool isBeside = Vector3::Distance(place, sound._order.place) <= beside;
        one.wall = !isBeside && SoundWalls::isBetween(place, sound._order.place) ? 1 : 0;
    }
    const float step = isNew ? 1 : Time::RealDelta() / float(turns);
    one.muffled += Clamp(one.wall - one.muffled, -step, step);
    sound._loudness *= 1 - taken * one.muffled;
}

// Of two alike the end of one is missed less than the beginning of the other.
float SoundStage::One::Weight() const {
    return sound->Loops() ? sound->_loudness : sound->_loudness * (1 - float(sound->_time) / sound->_file->Length());
}

void SoundStage::Advance() {
    constexpr float falls = 0.5f;  // seconds
    world = Clamp01(world + (SilentWorld::IsThere() ? -1 : 1) * Time::RealDelta() / falls);
    for (One& one : playing) {
        one.sound->Hear();
        FeelWall(one);
    }
    std::ranges::stable_sort(playing, [](const One& left, const One& right) {
        if (left.IsHeard() != right.IsHeard()) return left.IsHeard();
        const int priority = left.sound->_version->priority, other = right.sound->_version->priority;
        return priority != other ? priority > other : left.Weight() > right.Weight();
    });
    FollowDevice();
    SoundDevice::BeginChanges();
    for (size_t i = 0; i < playing.size(); i++) Follow(playing[i], i < SoundDevice::Voices);
    SoundDevice::EndChanges();

    const float seconds = std::min(Time::RealDelta(), Time::LongestFrame);
    for (const One& one : playing) one.sound->Advance(seconds);
    std::erase_if(playing,
        [](const One& one) { return one.sound->_voice < 0 && (one.sound->HasFaded() || one.sound->HasRunOut()); });
}

// Another device has to decode everything anew. What was in its middle
// waits for all the rest, or the layers of music would lose their beat.
void SoundStage::FollowDevice() {
    if (SoundDevice::HasChanged()) {
        for (const One& one : playing) one.sound->_voice = -1;
        goesOnSoon = true;
    }
    const auto isAwaited = [](const One& one) { return one.IsHeard() && !SoundDevice::IsReady(*one.sound->_file); };
    if (goesOnSoon) goesOnSoon = std::ranges::count_if(playing, isAwaited) > 0;
}

// What is cut off is silenced first and stopped a little later, and what
// begins in the middle comes up from silence, so that nothing clicks.
void SoundStage::Follow(One& one, bool important) {
    constexpr float silencing = 0.05f;
    PlayingSound& sound = *one.sound;
    one.isDropped = !sound.Loops() && (one.isDropped || (!important && one.IsHeard()));
    const bool heard = one.IsHeard() && important, audible = heard && !sound.HasRunOut(), begins = sound._time == 0;
    sound._waits = audible && begins && !SoundDevice::IsReady(*sound._file);
    if (audible) sound._unheard = 0;
    if (sound._voice >= 0) {
        if (sound._unheard > silencing) SoundDevice::Stop(std::exchange(sound._voice, -1));
        else SoundDevice::Change(sound._voice, heard ? sound._loudness : 0, sound._place, one.muffled, sound.Loops());
    } else if (audible && !sound._waits && (begins || !goesOnSoon)) {
        const float volume = begins ? sound._loudness : 0;
        sound._voice =
            SoundDevice::Start(*sound._file, float(sound._time), sound._pitch, volume, sound._place, one.muffled);
    }
}

void Sounds::Play(const Sound* sound, float volume) {
    if (sound) PlayingSound::Begin({.sound = sound, .volume = volume});
}
void Sounds::PlayAt(const Sound* sound, const Vector3& place, float volume) {
    if (sound) PlayingSound::Begin({.sound = sound, .volume = volume, .hasPlace = true, .place = place});
}
std::vector<Sounds::Heard> Sounds::Now() {
    std::vector<Heard> heard;
    for (const SoundStage::One& one : SoundStage::playing)
        if (one.IsHeard() && heard.size() < SoundDevice::Voices)
            heard.push_back({one.sound->_version, one.sound->_loudness, one.sound->_place});
    return heard;
}
float Sounds::Volume() { return master; }
void Sounds::SetVolume(float volume) { master = volume; }
void Sounds::SetMusic(bool wanted) { musicWanted = wanted; }
