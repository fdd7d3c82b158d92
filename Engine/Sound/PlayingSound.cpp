#include "PlayingSound.h"

#include <algorithm>
#include <random>

#include "AudioListener.h"
#include "AudioSource.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "SoundDevice.h"
#include "SoundFile.h"
#include "Sounds.h"

static constexpr float Inaudible = 0.001f;

static float master = 1;
// A die of its own: what is heard must not change what the game throws.
static std::minstd_rand dice;

// All that plays.
struct SoundStage {
    static inline std::vector<PlayingSound::Held> playing;

    static void Advance();
    static void Follow(PlayingSound& sound, bool audible);
};
static const Frame::Work hear(Stage::Drawing, &SoundStage::Advance);

// --- One sound

PlayingSound::PlayingSound(const Order& order) : _order(order) { Hear(); }

PlayingSound::Held PlayingSound::Begin(const Order& order) { return SoundStage::playing.emplace_back(new PlayingSound(order)); }

void PlayingSound::EndAllOf(const AudioSource& source) {
    for (const Held& sound : SoundStage::playing)
        if (sound->_order.source == &source) sound->End();
}

bool PlayingSound::Loops() const { return _order.isClip && (_order.sound->loop || (_order.source && _order.source->loop)); }
bool PlayingSound::IsOver() const { return _ends || _time >= _file->Length(); }
int PlayingSound::Position() const { return std::min(int(_time * _file->Rate()), _file->Count() - 1); }

std::vector<float> PlayingSound::Samples(int count) const { return _file->ReadLeft(Position(), count); }

void PlayingSound::Choose(const Sound& version) {
    _version = &version;
    _file = &version.File(dice() % version.files.size());
    _pitch = std::uniform_real_distribution(version.pitch.x, version.pitch.y)(dice);
}

void PlayingSound::Advance(float seconds) {
    _time += seconds * _pitch;
    if (Loops() && _time >= _file->Length()) _time = std::fmod(_time, _file->Length());
    if (_ends) _sinceEnd += seconds;
}

void PlayingSound::Hear() {
    if (_order.source) _order.place = _order.source->Object()->Position();
    const bool hasPlace = _order.sound->HasPlace() && (_order.source || _order.hasPlace);
    const float blend = !hasPlace ? 0 : _order.source ? Clamp01(_order.source->spatialBlend) : 1;
    const Ref<AudioListener> listener = AudioListener::Hearing();
    const float distance = listener ? Vector3::Distance(listener->Object()->Position(), _order.place) : 0;

    // One that has begun near goes on as it is; a loop changes as one comes and goes.
    const Sound* afar = _order.sound->afar;
    const Sound& version = blend > 0 && afar && distance > afar->near ? *afar : *_order.sound;
    if (!_version || (Loops() && _version != &version)) Choose(version);

    _place = listener ? listener->Object()->DirectionToLocal(_order.place - listener->Object()->Position()).Normalized() * blend : Vector3();
    // From full to silent it falls quickly at first, as sound does.
    const float left = _version->HasPlace() ? Clamp01((_version->far - distance) / (_version->far - _version->near)) : 1;
    const float ofDistance = !listener ? 0 : left * left;
    _loudness = _ends ? 0 : Clamp01(master) * _version->volume * _order.volume * (_order.source ? _order.source->volume : 1) * Lerp(1.f, ofDistance, blend);
}

// --- All of them

void SoundStage::Advance() {
    for (const auto& sound : playing) {
        sound->Hear();
        sound->Advance(std::min(Time::RealDelta(), Time::LongestFrame));
    }
    std::ranges::stable_sort(playing, [](const auto& a, const auto& b) {
        const bool heard = a->_loudness > Inaudible, otherHeard = b->_loudness > Inaudible;
        if (heard != otherHeard) return heard;
        return a->_version->priority != b->_version->priority ? a->_version->priority > b->_version->priority : a->_loudness > b->_loudness;
    });
    SoundDevice::BeginChanges();
    for (size_t i = playing.size(); i-- > 0;)  // from the least one on, so that it leaves its voice to others
        Follow(*playing[i], i < SoundDevice::Voices);
    SoundDevice::EndChanges();
    std::erase_if(playing, [](const PlayingSound::Held& sound) { return sound->IsOver() && sound->_voice < 0; });
}

// What is cut off is silenced first and stopped a little later, and what begins in the middle comes up from silence, so that nothing clicks.
void SoundStage::Follow(PlayingSound& sound, bool important) {
    constexpr float Silencing = 0.03f;
    const bool audible = sound._loudness > Inaudible && important && !sound.IsOver();
    if (sound._voice >= 0) {
        const bool done = sound._ends ? sound._sinceEnd > Silencing : sound.IsOver();
        if (done || !important || sound._voiced != sound._file) SoundDevice::Stop(std::exchange(sound._voice, -1));
        else SoundDevice::Change(sound._voice, sound._loudness, sound._place, sound.Loops());
    } else if (audible) {
        const bool fromStart = sound._time < 0.1 && !sound.Loops();
        sound._voiced = sound._file;
        sound._voice = SoundDevice::Start(*sound._file, fromStart ? 0 : float(sound._time), sound._pitch, fromStart ? sound._loudness : 0, sound._place);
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
