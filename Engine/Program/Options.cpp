/*
 * Turns the command line into an Options by way of one table, in which each option has its name, a
 * word for its value and a function that takes the text. Read walks the arguments in order and
 * calls these functions, so a repeated option overwrites what came before. Some functions fill the
 * Options, others change global settings at once, and those changes stay when a later argument
 * fails.
 */
#include "Options.h"

#include <algorithm>
#include <functional>

#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"
#include "Setting.h"

namespace {
    struct Option {
        // The value is what messages show in its place, such as "DIR". An empty one marks an
        // option that takes none, and Read then leaves the next argument alone.
        std::string name, value;
        std::function<void(Options&, const std::string&)> read;
    };

    void ReadSize(Options& options, const std::string& text) {
        const size_t cross = text.find('x');
        if (cross == text.npos) throw BadValue("\"" + text + "\" is not a size, such as 1280x720");
        // With "1280x720" the cross is at 4, which leaves "1280" and "720". Each side has to be
        // from 1 to 16384, so 0, which means the size the player left, can't be given here.
        options.width = int(ReadWhole(text.substr(0, cross), 1, 16384));
        options.height = int(ReadWhole(text.substr(cross + 1), 1, 16384));
    }

    void ReadSpeed(Options& options, const std::string& text) {
        ReadText(text, options.speed);
        // The main loop divides by the speed to get the pause between frames.
        if (options.speed <= 0) throw BadValue("the speed is more than 0; 1 is real time");
    }

    std::vector<Option> Make() {
        std::vector<Option> all{
            {"--scene", "NAME", [](Options& o, const std::string& text) { o.scene = text; }},
            {"--data", "DIR", [](Options& o, const std::string& text) { o.data = text; }},
            {"--set", "NAME=VALUE", [](Options&, const std::string& text) { AnySetting::Change(text); }},
            {"--phone", "", [](Options& o, const std::string&) { o.phone = true; }},
            {"--unseen", "", [](Options& o, const std::string&) { o.unseen = true; }},
            {"--size", "WxH", ReadSize},
            {"--log", "FILE", [](Options& o, const std::string& text) { o.log = text; }},
            {"--speed", "N", ReadSpeed},
            {"--drive", "FILE", [](Options& o, const std::string& text) { o.drive = text; }},
        };
        // A setting called SystemLanguage gets the option --systemlanguage. These come after the
        // fixed ones, and the search takes the first match, so a setting named like a fixed option
        // is reached through --set.
        for (const std::string& name : AnySetting::Names())
            all.push_back({"--" + Text::ToLower(name), "VALUE",
                [name](Options&, const std::string& text) { AnySetting::Change(name + "=" + text); }});
        return all;
    }
    const std::vector<Option>& All() {
        // Built at the first call rather than as a global: settings register while globals are
        // constructed, in no sure order between files, and one that came later would have no
        // option.
        static const std::vector<Option> all = Make();
        return all;
    }
}

Options Options::Read(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); i++) {
        const auto option = std::ranges::find(All(), arguments[i], &Option::name);
        if (option == All().end()) throw BadValue("there is no option " + arguments[i] + "; ./play --help lists them");
        const bool hasValue = !option->value.empty();
        if (hasValue && i + 1 == arguments.size())
            throw BadValue(option->name + " needs a value: " + option->name + " " + option->value);
        // The step over the value happens here, and whatever stands there is taken, even when it
        // begins with dashes.
        option->read(options, hasValue ? arguments[++i] : "");
    }
    return options;
}

std::vector<std::string> Options::Names() {
    std::vector<std::string> names;
    for (const Option& option : All()) names.push_back(option.name);
    return names;
}
