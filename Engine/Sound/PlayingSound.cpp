#include "PlayingSound.h"

#include <algorithm>
#include <random>

#include "AudioListener.h"
#include "AudioSource.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "SoundDevice.h"
#include "SoundFile.h"
#include "Sounds.h"

static constexpr float Inaudible = 0.001f;

static float master = 1;
static bool musicWanted = true;
// A die of its own: what is heard must not change what the game throws.
static std::minstd_rand dice;
BEGINS_ANEW(master, dice)

// All that plays.
struct SoundStage {
    static inline std::vector<PlayingSound::Held> playing;
    BEGINS_ANEW(playing)

    static PlayingSound::Held FindFading(const PlayingSound::Order& order);
    static bool HasJustBegun(const PlayingSound::Order& order);
    static void Advance();
    static void Follow(PlayingSound& sound, bool important);
};
static const Frame::Work hear(Stage::Drawing, &SoundStage::Advance);

// --- One sound

PlayingSound::PlayingSound(const Order& order, const Sound& version)
    : _order(order),
      _version(&version),
      _file(&version.File(dice() % version.files.size())),
      _pitch(std::uniform_real_distribution(version.pitch.x, version.pitch.y)(dice)),
      _presence(version.fade.x > 0 ? 0 : 1) {
    Hear();
}

PlayingSound::Held PlayingSound::Begin(const Order& order) {
    if (const Held fading = SoundStage::FindFading(order)) {
        fading->_order = order;
        fading->_ends = false;
        return fading;
    }
    if (SoundStage::HasJustBegun(order)) return Held(new PlayingSound(order, *order.sound));  // nobody hears this one
    const Held begun = SoundStage::playing.emplace_back(new PlayingSound(order, *order.sound));
    if (order.sound->afar) begun->_afar = SoundStage::playing.emplace_back(new PlayingSound(order, *order.sound->afar));
    return begun;
}

void PlayingSound::EndAllOf(const AudioSource& source) {
    for (const Held& sound : SoundStage::playing)
        if (sound->_order.source == &source) sound->End();
}
void PlayingSound::End() {
    _ends = true;
    if (_afar) _afar->End();
}

void PlayingSound::SetPlace(const Vector3& place) {
    _order.place = place;
    if (_afar) _afar->_order.place = place;
}

bool PlayingSound::Loops() const { return _order.mayLoop && (_order.sound->loop || (_order.source && _order.source->loop)); }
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
    const float volume = Clamp01(master) * _version->volume * _order.volume * _ofSource * _presence;
    _loudness = isWanted ? volume * Lerp(isAfar ? 0.f : 1.f, isAfar ? arriving.afar : arriving.close, blend) : 0;
}

// --- All of them

PlayingSound::Held SoundStage::FindFading(const PlayingSound::Order& order) {
    if (!order.mayLoop || !order.sound->loop || order.sound->HasPlace()) return nullptr;
    const auto found = std::ranges::find_if(
        playing, [&](const PlayingSound::Held& one) { return one->_ends && !one->HasFaded() && one->_order.sound == order.sound && one->_order.source != order.source; });
    return found == playing.end() ? nullptr : *found;
}

// Pellets that strike side by side are one noise, not eight times as much of it.
bool SoundStage::HasJustBegun(const PlayingSound::Order& order) {
    constexpr float beside = 2;  // meters
    if (order.source || order.sound->loop) return false;
    return std::ranges::any_of(playing, [&](const PlayingSound::Held& one) {
        return one->_time == 0 && one->_version == order.sound && !one->_order.source && Vector3::Distance(one->_order.place, order.place) < beside;
    });
}

void SoundStage::Advance() {
    for (const auto& sound : playing) sound->Hear();
    std::ranges::stable_sort(playing, [](const auto& a, const auto& b) {
        const bool heard = a->_loudness > Inaudible, otherHeard = b->_loudness > Inaudible;
        if (heard != otherHeard) return heard;
        return a->_version->priority != b->_version->priority ? a->_version->priority > b->_version->priority : a->_loudness > b->_loudness;
    });
    SoundDevice::BeginChanges();
    for (size_t i = 0; i < playing.size(); i++) Follow(*playing[i], i < SoundDevice::Voices);
    SoundDevice::EndChanges();

    const float seconds = std::min(Time::RealDelta(), Time::LongestFrame);
    for (const auto& sound : playing) sound->Advance(seconds);
    std::erase_if(playing, [](const PlayingSound::Held& sound) { return sound->_voice < 0 && (sound->HasFaded() || sound->HasRunOut()); });
}

// What is cut off is silenced first and stopped a little later, and what begins in the middle comes up from silence, so that nothing clicks.
void SoundStage::Follow(PlayingSound& sound, bool important) {
    constexpr float silencing = 0.05f;
    const bool heard = sound._loudness > Inaudible && important, audible = heard && !sound.HasRunOut(), begins = sound._time == 0;
    sound._waits = audible && begins && !SoundDevice::IsReady(*sound._file);
    if (audible) sound._unheard = 0;
    if (sound._voice >= 0) {
        if (sound._unheard > silencing) SoundDevice::Stop(std::exchange(sound._voice, -1));
        else SoundDevice::Change(sound._voice, heard ? sound._loudness : 0, sound._place, sound.Loops());
    } else if (audible && !sound._waits) {
        sound._voice = SoundDevice::Start(*sound._file, float(sound._time), sound._pitch, begins ? sound._loudness : 0, sound._place);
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
    for (const auto& sound : SoundStage::playing)
        if (sound->_loudness > Inaudible && heard.size() < SoundDevice::Voices) heard.push_back({sound->_version, sound->_loudness, sound->_place});
    return heard;
}
float Sounds::Volume() { return master; }
void Sounds::SetVolume(float volume) { master = volume; }
bool Sounds::HasMusic() { return musicWanted; }
void Sounds::SetMusic(bool wanted) { musicWanted = wanted; }
