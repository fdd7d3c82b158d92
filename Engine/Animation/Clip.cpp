/*
 * Reads clips from XML, keeps them by path and works out the pose of a part at a given time.
 * Clip::Find reads a file at the first request and afterwards hands out the same clip. Names of
 * parts become numbers that all clips share, so that others can compare numbers instead of texts.
 * ReadClip insists on sorted keys and at least one per part, because At relies on both.
 */
#include "Clip.h"

#include <algorithm>
#include <map>
#include <memory>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Time/RunState.h"

DESCRIBE_ENUM(Clip::Ease, (Line, Soft, In, Out, Hold))

namespace {
    [[noreturn]] void RefuseAttribute(const pugi::xml_attribute& attribute, const pugi::xml_node& element) {
        throw BadValue("<" + std::string(element.name()) + "> has no attribute \"" + attribute.name() + "\"");
    }

    // "0.5" is the same on all sides.
    Vector3 ReadScale(std::string_view text) {
        Vector3 scale;
        // A space tells three numbers from one: "1 2 1" is read as it stands, while "0.5" becomes
        // (0.5, 0.5, 0.5).
        if (text.find(' ') != text.npos) {
            ReadText(text, scale);
            return scale;
        }
        float size = 1;
        ReadText(text, size);
        return Vector3::One * size;
    }

    Clip::Key ReadKey(const pugi::xml_node& element) {
        Clip::Key key;
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            const std::string_view name = attribute.name(), text = attribute.value();
            if (name == "t") ReadText(text, key.t);
            else if (name == "turn") ReadText(text, key.turn);
            else if (name == "shift") ReadText(text, key.shift);
            else if (name == "scale") key.scale = ReadScale(text);
            else if (name == "ease") TypeOf<Clip::Ease>().Read(&key.ease, text, {});
            else RefuseAttribute(attribute, element);
        }
        return key;
    }

    Clip::Event ReadEvent(const pugi::xml_node& element) {
        Clip::Event event;
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            const std::string_view name = attribute.name(), text = attribute.value();
            if (name == "t") ReadText(text, event.t);
            else if (name == "name") event.name = text;
            else if (name == "value") event.value = std::string(text);
            else RefuseAttribute(attribute, element);
        }
        if (event.name.empty()) throw BadValue("an event has the name of the operation that it calls");
        return event;
    }

    Clip ReadClip(const DataFile& file) {
        Clip clip;
        clip.name = file.Name();
        const pugi::xml_node top = file.Top();
        for (const pugi::xml_attribute& attribute : top.attributes())
            file.Try(attribute, [&] {
                const std::string_view name = attribute.name();
                if (name == "length") ReadText(attribute.value(), clip.length);
                else if (name == "loop") ReadText(attribute.value(), clip.loop);
                else RefuseAttribute(attribute, top);
            });
        if (clip.length <= 0) {
            file.Report(top, "a clip has a length of more than 0 seconds");
            // Playing divides by the length, so a clip with a bad one still gets a usable value
            // after the report.
            clip.length = 1;
        }

        for (const pugi::xml_node& element : top.children()) {
            if (element.type() != pugi::node_element) continue;
            file.Try(element, [&] {
                const std::string_view tag = element.name();
                if (tag == "event") return clip.events.push_back(ReadEvent(element));
                if (tag != "part") throw BadValue("a clip consists of <part> and <event>");
                Clip::Part part{Clip::NumberOf(element.attribute("name").value()), {}};
                for (const pugi::xml_node& key : element.children("key"))
                    file.Try(key, [&] { part.keys.push_back(ReadKey(key)); });
                if (part.keys.empty()) throw BadValue("a part has at least one <key>");
                // At searches by halves and needs this order. Equal times are allowed and make a
                // jump, as the later of the two keys counts from that moment on.
                if (!std::ranges::is_sorted(part.keys, {}, &Clip::Key::t))
                    throw BadValue("keys stand in the order of their times");
                clip.parts.push_back(std::move(part));
            });
        }
        return clip;
    }

    // Bends the way between two keys. A share of 0.25 stays 0.25 with Line and becomes about 0.16
    // with Soft, 0.06 with In and 0.44 with Out; Hold stays at the earlier key until the next one
    // is reached.
    float Eased(float share, Clip::Ease ease) {
        switch (ease) {
            case Clip::Ease::Line:
                return share;
            case Clip::Ease::Soft:
                return share * share * (3 - 2 * share);
            case Clip::Ease::In:
                return share * share;
            case Clip::Ease::Out:
                return share * (2 - share);
            case Clip::Ease::Hold:
                return 0;
        }
        return share;
    }

    auto& PartNumbers() {
        // Lives in a function so that it exists whenever it is first asked, even while other
        // static objects are being made. Animator relies on "." being 0.
        static std::map<std::string, int, std::less<>> numbers{{".", 0}};
        return numbers;
    }

    const ContentCheck::Part check([](const ContentCheck::Part::Report&) {
        // Reads every clip for the sake of its errors; the results are dropped and don't get into
        // the map that Find uses.
        for (const std::string& path : Resources::All("Clips", ".xml")) ReadClip({Resources::Find(path, ".xml"), path});
    });
}

Pose Clip::Part::At(float time) const {
    // The first key after the moment. Before the first key and from the last one on, the pose of
    // that key holds.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::t);
    if (next == keys.begin() || next == keys.end()) {
        const Key& key = next == keys.begin() ? *next : keys.back();
        return {key.shift, key.turn, key.scale};
    }
    const Key &from = next[-1], &to = *next;
    // The ease belongs to the key that is approached. Between keys at 1 and 3 seconds, 1.5 gives a
    // share of 0.25 before easing. The divisor is above 0, since the next key lies after the
    // moment and the earlier one doesn't.
    const float share = Eased((time - from.t) / (to.t - from.t), to.ease);
    return {Vector3::Lerp(from.shift, to.shift, share), Quaternion::Slerp(from.turn, to.turn, share),
        Vector3::Lerp(from.scale, to.scale, share)};
}

// Owns the clips; Find hands out plain pointers into it.
static std::map<std::string, std::shared_ptr<const Clip>, Resources::PathOrder> clips;
BEGINS_ANEW(clips)

const Clip* Clip::Find(std::string_view path) {
    const auto known = clips.find(path);
    if (known != clips.end()) return known->second.get();

    const std::string whole = "Clips/" + std::string(path);
    const std::filesystem::path file = Resources::Find(whole, ".xml");
    // A missing file is not remembered, so the next request looks for it again.
    if (file.empty()) return nullptr;
    auto clip = std::make_shared<Clip>(ReadClip({file, whole}));
    clip->path = path;
    return (clips[clip->path] = std::move(clip)).get();
}

// A new name gets the present count as its number, so the first after "." is 1. A known name keeps
// its number, as emplace changes nothing then.
int Clip::NumberOf(std::string_view part) { return PartNumbers().emplace(part, Numbers()).first->second; }
// Unlike NumberOf it adds no name and gives -1 for an unknown one.
int Clip::FindNumber(std::string_view part) {
    const auto known = PartNumbers().find(part);
    return known != PartNumbers().end() ? known->second : -1;
}
int Clip::Numbers() { return int(PartNumbers().size()); }

void ReadText(std::string_view text, const Clip*& value) {
    // An empty text means no clip, and PrintText writes it for null in turn; only a name that
    // isn't found is an error.
    value = text.empty() ? nullptr : Clip::Find(text);
    if (!value && !text.empty()) throw BadValue("there is no clip \"" + std::string(text) + "\" below Assets/Clips");
}
std::string PrintText(const Clip* const& value) { return value ? value->path : std::string(); }
