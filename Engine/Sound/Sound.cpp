/*
 * Reads the table of sounds at the first search and adds files without a line to it as they are
 * asked for. Whatever is found has its files opened and offered to the device for decoding before
 * anybody plays it. While it plays, the distance decides how much arrives, split between the sound
 * and its version for afar.
 */
#include "Sound.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "SoundDevice.h"
#include "SoundFile.h"

namespace {
    using Table = std::map<std::string, Sound, Resources::PathOrder>;

    std::filesystem::path FindFile(const Sound& sound, const std::string& file) {
        // For "weapons/rifle/shot" the folder is "weapons/rifle/". Without a slash `rfind` gives
        // `npos`, which wraps to 0 with the 1 added, so the folder is empty.
        return Resources::Find("Sounds/" + sound.name.substr(0, sound.name.rfind('/') + 1) + file, ".ogg");
    }

    void CheckLine(const Sound& sound) {
        if (sound.files.empty()) throw BadValue("a sound has at least one file");
        for (const std::string& file : sound.files)
            if (FindFile(sound, file).empty())
                throw BadValue("there is no file " + file + ".ogg in the folder of " + sound.name);
        if (sound.pitch.x <= 0 || sound.pitch.y < sound.pitch.x)
            throw BadValue("pitch is the lowest and the highest factor, both more than 0");
        if (sound.near < 0 || (sound.far > 0 && sound.far <= sound.near)) throw BadValue("far is more than near");
        if ((sound.near > 0) != (sound.far > 0)) throw BadValue("near and far belong together");
    }
    void CheckBlend(const Sound& sound) {
        // The four distances interleave, as in 5, 20, 50 and 200 meters: the far version sets in
        // while the close one is still heard.
        if (sound.afar->near >= sound.far || sound.afar->near <= sound.near || sound.afar->far <= sound.far)
            throw BadValue("the near of " + sound.afar->name + " lies between the near and the far of " + sound.name +
                ", and its far beyond both");
    }

    Table ReadTable() {
        Table table;
        const std::filesystem::path found = Resources::Find("Sounds/sounds", ".xml");
        if (found.empty()) return table;
        const DataFile file(found, "Sounds/sounds");
        for (const pugi::xml_node& element : file.Top().children("sound"))
            file.Try(element, [&] {
                Sound sound;
                ReadFields(ClassOf<Sound>(), &sound, element, {nullptr, nullptr, &file});
                CheckLine(sound);
                // The key is copied before the sound is moved away, as a pair builds its first
                // half first.
                if (!table.emplace(sound.name, std::move(sound)).second)
                    throw BadValue("there is another sound of this name");
            });
        // A second pass, since the version for afar may stand further down. Elements of a map keep
        // their address as it grows, so the pointers last.
        for (const pugi::xml_node& element : file.Top().children("sound"))
            file.Try(element, [&] {
                const auto sound = table.find(element.attribute("name").value());
                const auto afar = table.find(element.attribute("name").value() + std::string("-far"));
                if (sound == table.end() || afar == table.end()) return;
                sound->second.afar = &afar->second;
                CheckBlend(sound->second);
            });
        return table;
    }

    const ContentCheck::Part check([](const ContentCheck::Part::Report&) { ReadTable(); });
}

const Sound* Sound::Find(std::string_view name) {
    static Table table = ReadTable();
    auto found = table.find(name);
    if (found == table.end()) {
        if (Resources::Find("Sounds/" + std::string(name), ".ogg").empty()) return nullptr;
        Sound sound;
        sound.name = name;
        sound.files = {sound.name.substr(sound.name.rfind('/') + 1)};
        found = table.emplace(sound.name, std::move(sound)).first;
    }
    // Also for one found before: the device takes nothing while there is none, and ignores a file
    // it already has.
    found->second.Prepare();
    return &found->second;
}

void Sound::Prepare() const {
    for (size_t i = 0; i < files.size(); i++) SoundDevice::Prepare(File(i));
    if (afar) afar->Prepare();
}

// Quickly softer close by, then ever more slowly, and silent at the end.
static float Left(float distance, float near, float far) {
    if (distance <= near) return 1;
    if (distance >= far) return 0;
    const auto strength = [](float meters) { return std::pow(meters, -0.25f); };
    // Scaled to run from 1 at `near` to 0 at `far`. With 1 and 16 meters the strengths are 1 and
    // 0.5, so 4 meters give (0.71 - 0.5) / 0.5, about 0.41.
    return (strength(distance) - strength(far)) / (strength(near) - strength(far));
}

Sound::Arriving Sound::Over(float distance) const {
    if (!HasPlace()) return {1, 0};
    if (!afar) return {Left(distance, near, far), 0};
    // Together the two are as loud everywhere as one would be.
    const float whole = Left(distance, near, afar->far), share = Clamp01((distance - afar->near) / (far - afar->near));
    // Roots, because loudness adds up in squares: halfway each gets 0.71 of the whole, where 0.5
    // would leave a dip.
    return {whole * std::sqrt(1 - share), whole * std::sqrt(share)};
}

const SoundFile& Sound::File(size_t index) const {
    _opened.resize(files.size());
    // Opened once and then kept, as the device knows a file by its address and shares in owning it
    // while it waits to be decoded.
    if (!_opened[index]) _opened[index] = std::make_shared<SoundFile>(FindFile(*this, files[index]));
    return *_opened[index];
}

float Sound::Length() const { return File(0).Length(); }
int Sound::Rate() const { return File(0).Rate(); }

void ReadText(std::string_view text, const Sound*& value) {
    value = text.empty() ? nullptr : Sound::Find(text);
    if (!value && !text.empty()) throw BadValue("there is no sound \"" + std::string(text) + "\" below Assets/Sounds");
}
std::string PrintText(const Sound* const& value) { return value ? value->name : std::string(); }
