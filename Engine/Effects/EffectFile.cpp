/*
 * Turns the XML of an effect into an EffectFile and keeps the result by name. Read takes the
 * attributes of the root first, because the parts use its length as a default, then hands each
 * child element to ReadPart, which fills an emitter, trail or line. Attributes remembers which
 * names nobody has asked for, so a misspelled one is reported instead of passed over. Mistakes
 * travel up as BadValue, and Read adds file and line to them. Find reads on the first request and
 * answers from its map afterwards.
 */
#include "EffectFile.h"

#include <algorithm>
#include <map>
#include <memory>
#include <pugixml.hpp>

#include "Engine/Content/Resources.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Log/Log.h"

DESCRIBE_ENUM(EffectFile::Form, (Box, Flat, Streak, Pillar, Sheet, Glow, Mark))
DESCRIBE_ENUM(EffectFile::Place, (Place, Surface, Muzzle, Bolt, Figure, Path, Way, Eye, Screen))

namespace {
    // The attributes of one element, each read at most once; what is left over at the end is a mistake.
    class Attributes {
    public:
        explicit Attributes(const pugi::xml_node& element) : _element(element) {
            for (const pugi::xml_attribute& attribute : element.attributes()) _unread.push_back(attribute.name());
        }
        // Comes after the last Get, since whatever has not been asked for by then counts as
        // unknown. Only the first leftover is named.
        void Finish() const {
            if (!_unread.empty())
                throw BadValue("<" + std::string(_element.name()) + "> has no attribute \"" + _unread.front() + "\"");
        }

        template <class T>
        T Get(const char* name, T otherwise) {
            const char* text = Take(name);
            if (text) TypeOf<T>().Read(&otherwise, text, {});
            return otherwise;
        }
        // "3" gives 3 to 3 and "1 2" gives 1 to 2: with a single number, front and back are the
        // same.
        EffectFile::Range GetRange(const char* name, EffectFile::Range otherwise) {
            const auto numbers = Get<std::vector<float>>(name, {});
            if (numbers.size() > 2) throw BadValue(std::string(name) + " is one number, or the lowest and the highest");
            return numbers.empty() ? otherwise : EffectFile::Range{numbers.front(), numbers.back()};
        }
        // "a b | c d": lists to choose from.
        std::vector<std::string> GetChoices(const char* name) {
            std::vector<std::string> choices;
            const char* text = Take(name);
            for (std::string_view rest = text ? text : ""; !rest.empty();) {
                // Without a further bar, find gives the largest size_t, which min turns into the
                // rest of the text. "a | b" gives "a" and "b"; a bar at the very end adds no empty
                // choice.
                const size_t end = std::min(rest.find('|'), rest.size());
                std::string_view choice = rest.substr(0, end);
                while (choice.starts_with(' ')) choice.remove_prefix(1);
                while (choice.ends_with(' ')) choice.remove_suffix(1);
                choices.emplace_back(choice);
                rest.remove_prefix(std::min(end + 1, rest.size()));
            }
            return choices;
        }

    private:
        // Null means absent, while an attribute that is there but empty gives "". The text belongs
        // to the document, so it must not be kept beyond it.
        const char* Take(const char* name) {
            std::erase(_unread, name);
            const pugi::xml_attribute attribute = _element.attribute(name);
            return attribute ? attribute.value() : nullptr;
        }
        pugi::xml_node _element;
        std::vector<std::string> _unread;
    };

    // A piece without a life of its own has the one given, or else lasts as long as the effect.
    void ReadLook(EffectFile::Look& look, Attributes& from, float length, float otherwise = 0) {
        // -1 stands for a life that is not given. With a length of 2, an emitter then lives for 2
        // seconds and stays, while a mark, with 20 as otherwise, lives for 20 and does not stay.
        look.life = from.GetRange("life", {-1, -1});
        look.stays = look.life.low < 0 && !otherwise;
        const float seconds = otherwise ? otherwise : length;
        if (look.life.low < 0) look.life = {seconds, seconds};
        look.start = from.Get("start", 0.f);
        look.at = from.Get("at", Vector3());
        // From here on the default is what the look already holds, so a caller that wants another
        // one, such as the glow of 1 for a line, must set it before this call.
        look.size = from.Get("size", look.size);
        look.alpha = from.Get("alpha", look.alpha);
        look.glow = from.Get("glow", look.glow);
        if (const auto tiles = from.GetChoices("tile"); !tiles.empty()) look.tiles = tiles;
        if (const auto colors = from.GetChoices("color"); !colors.empty()) {
            look.colors.clear();
            for (const std::string& list : colors)
                TypeOf<std::vector<Color>>().Read(&look.colors.emplace_back(), list, {});
        }
        // EffectRun and EffectStage take the first or the largest size without asking whether
        // there is one.
        for (const auto* list : {&look.size, &look.alpha, &look.glow})
            if (list->empty()) throw BadValue("size, alpha and glow are one number or several");
    }

    EffectFile::Emitter ReadEmitter(const pugi::xml_node& element, Attributes& from, float length) {
        EffectFile::Emitter emitter;
        ReadLook(emitter, from, length);
        emitter.burst = from.Get("burst", 0);
        emitter.rate = from.Get("rate", 0.f);
        emitter.end = from.Get("end", length);
        emitter.area = from.Get("area", Vector3());
        emitter.ball = from.Get("ball", 0.f);
        emitter.ring = from.Get("ring", 0.f);
        // Speed is multiplied by this direction, so its own length must not count: "0 2 0" at
        // speed 3 still gives 3.
        emitter.toward = from.Get("toward", Vector3::Up).Normalized();
        emitter.spread = from.Get("spread", 0.f);
        emitter.speed = from.GetRange("speed", {});
        emitter.out = from.GetRange("out", {});
        emitter.gravity = from.Get("gravity", 0.f);
        emitter.drag = from.Get("drag", 0.f);
        emitter.swirl = from.Get("swirl", 0.f);
        emitter.sway = from.Get("sway", 0.f);
        // Absent and 0 differ: without a bounce pieces pass through blocks, with 0 they lose all
        // speed on the axis that hit.
        if (element.attribute("bounce")) emitter.bounce = from.Get("bounce", 0.f);
        emitter.held = from.Get("held", false);
        emitter.pull = from.Get("pull", false);
        emitter.as = from.Get("as", EffectFile::Form::Box);
        const auto shape = from.Get<std::vector<float>>("shape", {1, 1, 1});
        if (shape.size() < 2 || shape.size() > 3) throw BadValue("shape is width, height and depth");
        emitter.shape = {shape[0], shape[1], shape.size() > 2 ? shape[2] : 1};
        emitter.vary = from.Get("vary", 0.25f);
        emitter.turn = from.Get("turn", 0.f);
        emitter.stretch = from.Get("stretch", 0.04f);
        if (element.attribute("spin")) emitter.spin = from.GetRange("spin", {});
        if (const pugi::xml_node behind = element.child("trail")) {
            Attributes own(behind);
            ReadLook(emitter.trail.emplace(), own, length, 0.3f);
            own.Finish();
        }
        return emitter;
    }

    void ReadPart(EffectFile& effect, const pugi::xml_node& element) {
        const std::string_view tag = element.name();
        Attributes from(element);
        if (tag == "emit") {
            effect.emitters.push_back(ReadEmitter(element, from, effect.length));
        } else if (tag == "glow" || tag == "mark") {
            EffectFile::Emitter& one = effect.emitters.emplace_back();
            const bool glow = tag == "glow";
            if (glow) one.tiles = {"glow"};
            ReadLook(one, from, effect.length, glow ? 0 : 20.f);
            // One piece is sent whatever the share, as a burst of 1 is not scaled. A glow moves
            // along with the place; a mark remains where it was put.
            one.burst = 1;
            one.held = glow;
            one.as = glow ? EffectFile::Form::Glow : EffectFile::Form::Mark;
            one.vary = glow ? 0 : 0.15f;
        } else if (tag == "trail") {
            EffectFile::Trail& trail = effect.trails.emplace_back();
            ReadLook(trail, from, effect.length, 0.3f);
            trail.end = from.Get("end", effect.length);
        } else if (tag == "line") {
            EffectFile::Line& line = effect.lines.emplace_back();
            line.glow = {1};
            ReadLook(line, from, effect.length);
            if (element.attribute("to")) line.to = from.Get("to", Vector3());
            line.speed = from.Get("speed", 0.f);
            line.reach = from.Get("reach", 0.f);
            line.bends = from.Get("bends", 0);
            line.off = from.Get("off", 0.f);
            line.forks = from.Get("forks", 0);
        } else {
            throw BadValue("an effect consists of emit, glow, mark, trail and line, not of <" + std::string(tag) + ">");
        }
        from.Finish();
    }
}

EffectFile EffectFile::Read(const std::string& file, const std::string& name) {
    const std::string text = Resources::ReadFile(file);
    const auto fail = [&](ptrdiff_t offset, const std::string& mistake) {
        const auto place = text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size()));
        const long line = 1 + std::count(text.begin(), place, '\n');
        throw BadValue(file + ":" + std::to_string(line) + ": " + mistake);
    };
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) fail(result.offset, result.description());

    EffectFile effect;
    effect.name = name;
    // Follows the element being read, so that the catch below can tell its line. A mistake in a
    // trail within an emitter is thus reported at the emitter.
    pugi::xml_node element = document.document_element();
    try {
        if (std::string_view(element.name()) != "effect") throw BadValue("an effect begins with <effect>");
        Attributes from(element);
        effect.on = from.Get("on", Place::Place);
        effect.length = from.Get("length", 1.f);
        effect.loop = from.Get("loop", false);
        effect.sound = from.Get("sound", std::string());
        from.Finish();
        // EffectRun divides by the length to find the round, so 0 must not get through.
        if (effect.length <= 0) throw BadValue("the length of an effect is more than 0 seconds");
        for (const pugi::xml_node& part : document.document_element().children()) {
            if (part.type() != pugi::node_element) continue;
            element = part;
            ReadPart(effect, part);
        }
    } catch (const BadValue& mistake) {
        fail(element.offset_debug(), mistake.what());
    }
    return effect;
}

const EffectFile* EffectFile::Find(std::string_view name) {
    static auto& known = *new std::map<std::string, std::unique_ptr<EffectFile>, std::less<>>;
    // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole name remains;
    // "Effects/smoke" becomes "smoke".
    const std::string bare(name.substr(name.rfind('/') + 1));
    if (const auto found = known.find(bare); found != known.end()) return found->second.get();

    // The entry is there before the file is read. If there is no file, or reading it fails, the
    // null remains, and later calls return that without trying again.
    std::unique_ptr<EffectFile>& kept = known[bare];
    const std::filesystem::path file = Resources::Find("Effects/" + bare, ".xml");
    if (!file.empty()) Guard("an effect", [&] { kept = std::make_unique<EffectFile>(Read(file.string(), bare)); });
    return kept.get();
}
