#include "Options.h"

#include <algorithm>
#include <functional>

#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"
#include "Setting.h"

namespace {
    struct Option {
        std::string name, value, help;
        std::function<void(Options&, const std::string&)> read;
    };

    void ReadSize(Options& options, const std::string& text) {
        const size_t cross = text.find('x');
        if (cross == text.npos) throw BadValue("\"" + text + "\" is not a size, such as 1280x720");
        options.width = int(ReadWhole(text.substr(0, cross), 1, 16384));
        options.height = int(ReadWhole(text.substr(cross + 1), 1, 16384));
    }

    void ReadSpeed(Options& options, const std::string& text) {
        ReadText(text, options.speed);
        if (options.speed <= 0) throw BadValue("the speed is more than 0; 1 is real time");
    }

    std::vector<Option> Make() {
        std::vector<Option> all{
            {"--scene", "NAME", "opens this scene", [](Options& o, const std::string& text) { o.scene = text; }},
            {"--data", "DIR", "keeps settings and other files there; Data, unless said", [](Options& o, const std::string& text) { o.data = text; }},
            {"--set", "NAME=VALUE", "changes a setting for this run: one of those below, or one that the player can change",
                [](Options&, const std::string& text) { AnySetting::Change(text); }},
            {"--phone", "", "plays as on a phone: the mouse is a finger", [](Options& o, const std::string&) { o.phone = true; }},
            {"--unseen", "", "plays without a window and sound, and takes little", [](Options& o, const std::string&) { o.unseen = true; }},
            {"--size", "WxH", "the size of the window; 1280x720, unless said", ReadSize},
            {"--log", "FILE", "writes the log there too", [](Options& o, const std::string& text) { o.log = text; }},
            {"--speed", "N", "lets game time run N times as fast", ReadSpeed},
            {"--drive", "FILE", "plays the steps of the file, or of standard input if it is -", [](Options& o, const std::string& text) { o.drive = text; }},
            {"--help", "", "shows this", [](Options& o, const std::string&) { o.help = true; }},
        };
        for (const auto& [name, help] : AnySetting::Options())
            all.push_back({"--" + Text::ToLower(name), "VALUE", help, [name = name](Options&, const std::string& text) { AnySetting::Change(name + "=" + text); }});
        return all;
    }
    const std::vector<Option>& All() {
        static const std::vector<Option> all = Make();
        return all;
    }
}

Options Options::Read(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); i++) {
        const auto option = std::ranges::find(All(), arguments[i], &Option::name);
        if (option == All().end()) throw BadValue("there is no option " + arguments[i] + "; --help lists them");
        const bool hasValue = !option->value.empty();
        if (hasValue && i + 1 == arguments.size()) throw BadValue(option->name + " needs a value: " + option->name + " " + option->value);
        option->read(options, hasValue ? arguments[++i] : "");
    }
    return options;
}

std::string Options::Help() {
    std::string help = "Options:\n";
    for (const Option& option : All()) {
        std::string names = "  " + option.name + " " + option.value;
        names.resize(20, ' ');
        help += names + " " + option.help + "\n";
    }
    return help + "Settings: " + AnySetting::Names() + "\n";
}
