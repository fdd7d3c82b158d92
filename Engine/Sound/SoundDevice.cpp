#include "SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Helpers.h"
#include "SoundFile.h"

namespace {
    constexpr float LongSound = 15;  // seconds; longer ones are dropped from memory when nobody plays them
    // Of a sound, against its file. The library itself allows only the listener more than 1.
    constexpr float Loudest = 4;

    struct Voice {
        ALuint source = 0;
        const SoundFile* file = nullptr;
    };

    // What is decoded. The device takes the samples over, so they are held once.
    class Buffers {
    public:
        void Prepare(const SoundFile& file) {
            std::lock_guard guard(_lock);
            if (!_buffers.emplace(&file, std::nullopt).second) return;
            _waiting.push_back(file.shared_from_this());
            if (!_worker.joinable()) _worker = std::jthread([this](const std::stop_token& stop) { Work(stop); });
            _wake.notify_one();
        }
        // 0 of one that can't be decoded; nothing while it waits.
        std::optional<ALuint> Find(const SoundFile& file) {
            std::lock_guard guard(_lock);
            const auto found = _buffers.find(&file);
            return found == _buffers.end() ? std::nullopt : found->second;
        }
        void Drop(const SoundFile& file) {
            std::lock_guard guard(_lock);
            const auto found = _buffers.find(&file);
            if (found == _buffers.end() || !found->second) return;
            alDeleteBuffers(1, &*found->second);
            _buffers.erase(found);
        }
        // They went with their device. Nobody else may ask meanwhile.
        void Forget() {
            {
                std::lock_guard guard(_lock);
                _waiting.clear();
            }
            _worker = {};
            _buffers.clear();
        }

    private:
        void Work(const std::stop_token& stop) {
            std::unique_lock guard(_lock);
            while (_wake.wait(guard, stop, [this] { return !_waiting.empty(); })) {
                // It is held here, also when the program ends meanwhile.
                const std::shared_ptr<const SoundFile> file = std::move(_waiting.front());
                _waiting.pop_front();
                guard.unlock();
                ALuint buffer = 0;
                Guard("decoding a sound", [&] {
                    const std::vector<int16_t> samples = file->Read(0, file->Count());
                    alGenBuffers(1, &buffer);
                    alBufferData(buffer, file->Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                        ALsizei(samples.size() * sizeof(int16_t)), file->Rate());
                });
                guard.lock();
                _buffers[file.get()] = buffer;
            }
        }

        std::mutex _lock;
        std::condition_variable_any _wake;
        std::map<const SoundFile*, std::optional<ALuint>> _buffers;  // none while it waits
        std::deque<std::shared_ptr<const SoundFile>> _waiting;
        std::jthread _worker;  // last, so that it ends before the rest goes
    };

    // The head shades what comes from behind, and a wall most of what comes
    // through it. Sources take over the filter as it is when they get it.
    class Shade {
    public:
        void Open() {
            const auto create = reinterpret_cast<LPALGENFILTERS>(alGetProcAddress("alGenFilters"));
            const auto choose = reinterpret_cast<LPALFILTERI>(alGetProcAddress("alFilteri"));
            _set = reinterpret_cast<LPALFILTERF>(alGetProcAddress("alFilterf"));
            if (!create || !choose || !_set) return;
            create(1, &_filter);
            choose(_filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
        }
        void Cast(ALuint source, const Vector3& place, float muffled) const {
            constexpr float byHead = 0.3f, byWall = 0.88f;  // of the treble
            if (!_filter) return;
            _set(_filter, AL_LOWPASS_GAINHF, (1 - byHead * Clamp01(-place.z)) * (1 - byWall * muffled));
            alSourcei(source, AL_DIRECT_FILTER, ALint(_filter));
        }

    private:
        LPALFILTERF _set = nullptr;
        ALuint _filter = 0;
    };

    struct Output {
        ALCdevice* device = nullptr;
        ALCcontext* context = nullptr;

        static Output Open() {
            Output output{alcOpenDevice(nullptr)};
            // What comes from the side reaches the other ear too. The player's own settings of the library hold.
            // Where much sounds at once all of it gets softer for a moment, instead of crackling.
            const ALCint asEarsHear[] = {ALC_HRTF_SOFT, ALC_TRUE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
            if (output.device) output.context = alcCreateContext(output.device, asEarsHear);
            return output;
        }
        void Close() const {
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context);
            alcCloseDevice(device);
        }
        bool IsGone() const {
            ALCint isThere = ALC_TRUE;
            if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isThere);
            return !isThere;
        }
    };

    Output output;  // nothing while there is none
    bool hasChanged = false;
    Buffers buffers;
    Shade shade;
    Voice voices[SoundDevice::Voices + 16];

    // The library is right-handed: its z points backward.
    void Place(ALuint source, const Vector3& place, float muffled) {
        alSource3f(source, AL_POSITION, place.x, place.y, -place.z);
        shade.Cast(source, place, muffled);
    }

    void Use(const Output& opened) {
        output = opened;
        hasChanged = true;
        alcMakeContextCurrent(output.context);
        alListenerf(AL_GAIN, Loudest);
        shade.Open();
        alDistanceModel(AL_NONE);  // how loud a sound is, is worked out before
        for (Voice& voice : voices) {
            alGenSources(1, &voice.source);
            alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
            alSourcei(voice.source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // those of stereo files: music has its own room
        }
    }

    // On a thread of its own, as it may take long. Until then there is no device.
    void Renew() {
        Log::Information("The device for sound is gone, so the game looks for another one.");
        hasChanged = true;
        std::ranges::fill(voices, Voice());
        Helpers::DoApart([gone = std::exchange(output, {})] {
            buffers.Forget();
            gone.Close();
            Output next = Output::Open();
            for (; !next.device; next = Output::Open()) std::this_thread::sleep_for(std::chrono::seconds(2));
            Frame::Later([next] { Use(next); });
        });
    }
}

// Most are there at once, so that the first sounds begin with their beginning. A server may never answer.
void SoundDevice::Open() {
    constexpr std::chrono::seconds patience(2);
    const auto opened = std::make_shared<std::promise<void>>();
    const std::future<void> answer = opened->get_future();
    Helpers::DoApart([opened] {
        const Output first = Output::Open();
        if (first.device) Frame::Later([first] { Use(first); });
        else Log::Information("There is no device for sound, so the game is silent.");
        opened->set_value();
    });
    if (answer.wait_for(patience) == std::future_status::timeout)
        Log::Information("The device for sound doesn't answer yet, so the game begins in silence.");
}

bool SoundDevice::HasChanged() {
    if (output.IsGone()) Renew();
    return std::exchange(hasChanged, false);
}

void SoundDevice::SetPaused(bool paused) {
    if (!output.device) return;
    for (const Voice& voice : voices) {
        ALint state = 0;
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        if (paused && state == AL_PLAYING) alSourcePause(voice.source);
        if (!paused && state == AL_PAUSED) alSourcePlay(voice.source);
    }
}

void SoundDevice::Prepare(const SoundFile& file) {
    if (output.device && file.Length() < LongSound) buffers.Prepare(file);
}

bool SoundDevice::IsReady(const SoundFile& file) {
    if (!output.device || buffers.Find(file)) return true;
    buffers.Prepare(file);
    return false;
}

int SoundDevice::Start(
    const SoundFile& file, float fromSecond, float pitch, float volume, const Vector3& place, float muffled) {
    if (!output.device) return -1;
    if (!IsReady(file)) return -1;
    const ALuint buffer = *buffers.Find(file);
    if (!buffer) return -1;
    const auto free = std::ranges::find(voices, nullptr, &Voice::file);
    if (free == std::end(voices)) return -1;

    free->file = &file;
    alSourcei(free->source, AL_BUFFER, ALint(buffer));
    alSourcef(free->source, AL_PITCH, pitch);
    alSourcef(free->source, AL_GAIN, volume / Loudest);
    alSourcef(free->source, AL_SEC_OFFSET, std::min(fromSecond, file.Length() - 0.001f));
    Place(free->source, place, muffled);
    alSourcePlay(free->source);
    return int(free - voices);
}

void SoundDevice::Change(int voice, float volume, const Vector3& place, float muffled, bool loop) {
    alSourcef(voices[voice].source, AL_GAIN, volume / Loudest);
    alSourcei(voices[voice].source, AL_LOOPING, loop);
    Place(voices[voice].source, place, muffled);
}

void SoundDevice::Stop(int number) {
    Voice& voice = voices[number];
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    const SoundFile& file = *std::exchange(voice.file, nullptr);
    if (file.Length() >= LongSound && std::ranges::find(voices, &file, &Voice::file) == std::end(voices))
        buffers.Drop(file);
}

void SoundDevice::BeginChanges() {
    if (output.context) alcSuspendContext(output.context);
}
void SoundDevice::EndChanges() {
    if (output.context) alcProcessContext(output.context);
}
