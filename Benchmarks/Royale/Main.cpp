// Royale [COUNT [SPEED [LINE [HIDES]]]]: eight partners play whole matches on the island among themselves, as many times faster than life as this
// machine bears, and what became of them is printed: how long a match takes, who falls when and of what, what they find, craft and build.
// The tables, the loot and the storm are tuned by it. Each match is eight programs; at 8 times the speed they take two cores.
// Over a bad LINE, such as "0.1 0.03 0.05", at speed 1, one sees whether the games still believe each other.
// With HIDES one of them never moves, as whoever waits for the others to kill each other: in a house, among bushes, in the open, or wherever he
// fell, in turn. The places that he comes to are printed. `Royale 8 8 0 house` lets him hide in a house each time, `all` in all of them.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <numeric>

#include "Engine/Content/Resources.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Log/Log.h"
#include "Folders.h"
#include "PartnerDiary.h"
#include "Tests/Game/ServicesProgram.h"
#include "Tools/Panels/PanelTables.h"

namespace {
    const std::filesystem::path folder = "build/royale";
    constexpr const char* hidingPlaces[] = {"house", "bushes", "open", "anywhere"};
    using Stories = std::vector<PartnerStory>;

    // The partners meet in rooms and services of their own, whose clock runs as fast as theirs.
    class Island {
    public:
        Island(const std::string& speed, const std::string& line)
            : _speed(speed), _rooms("rooms", {"--speed", speed, "--line", line}), _services("services", {"--data", _rooms.folder, "--rooms", _rooms.root}) {
            std::filesystem::create_directories(folder);
            std::filesystem::remove(folder / "game");
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
                if (entry.path().extension() == ".log") std::filesystem::remove(entry.path());
            std::filesystem::copy_file("build/game", folder / "game");  // another one may be built meanwhile
        }
        Stories Play(int number, const std::string& hides) const;

    private:
        std::string _speed;
        ServicesProgram _rooms, _services;
    };

    Stories Island::Play(int number, const std::string& hides) const {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().filename() == PartnerDiary::File) std::filesystem::remove(entry.path());
        const std::string log = folder / "game.log", command = folder.string() + "/game --unseen --partners 7 --set PartnerOpens=1 --set PartnerIn=match-" +
                                                               std::to_string(number) + " --speed " + _speed + " --data " + folder.string() + " --log " + log +
                                                               " --set ConfigurationRoot=" + _services.root + " --set CertificateFile=" + _rooms.Certificate() +
                                                               " --set WatchAbsence=0 --set PartnerHides=" + hides + " >/dev/null 2>&1";
        if (std::system(command.c_str()) != 0) std::printf("The match ended early: see %s\n", log.c_str());

        Stories stories;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().filename() != PartnerDiary::File) continue;
            std::ifstream file(entry.path());
            const std::string text(std::istreambuf_iterator<char>(file), {});
            if (PartnerStory story; Json::Read(text, story)) stories.push_back(story);
        }
        std::ranges::sort(stories, std::greater(), &PartnerStory::place);
        return stories;
    }

    // --- What is printed

    float Middle(std::vector<float> values) {
        std::erase_if(values, [](float value) { return value < 0; });
        if (values.empty()) return -1;
        std::ranges::sort(values);
        return values[values.size() / 2];
    }
    template <class Field>
    std::vector<float> All(const Stories& stories, Field field) {
        std::vector<float> values;
        for (const PartnerStory& story : stories) values.push_back(float(std::invoke(field, story)));
        return values;
    }
    template <class Field>
    float Mean(const Stories& stories, Field field) {
        const std::vector<float> values = All(stories, field);
        return std::accumulate(values.begin(), values.end(), 0.f) / float(std::max<size_t>(1, values.size()));
    }
    std::string NameOf(const std::string& cause) { return cause.empty() ? "nothing" : GameData::Has(cause) ? "slot " + GameData::Text(cause, "Slot") : cause; }

    void Tell(int number, const Stories& stories) {
        std::printf("%3d  %4.1f min  ", number, stories.back().ended / 60);
        for (const PartnerStory& story : stories) std::printf(" %3.0f %s", story.ended, story.place == 1 ? "wins" : NameOf(story.cause).c_str());
        std::printf("\n");
        std::fflush(stdout);
    }

    void TellHiders(const Stories& all) {
        for (const char* const place : hidingPlaces) {
            std::string places;
            for (const PartnerStory& story : all)
                if (story.character == place)
                    places += "  " + std::to_string(story.place) + " (" + NameOf(story.cause) + " after " + std::to_string(int(story.ended)) + " s)";
            if (!places.empty()) std::printf("Hid %s: place%s\n", place, places.c_str());
        }
    }

    void TellItems(const char* title, const Stories& all, std::vector<std::string> PartnerStory::*items) {
        std::map<int, int> ranks;
        for (const PartnerStory& story : all)
            for (const std::string& item : story.*items) ranks[GameData::Whole(item, "Rank")]++;
        std::printf("%s, for each player:", title);
        for (const auto& [rank, count] : ranks) std::printf("  rank %d: %.1f", rank, float(count) / float(all.size()));
        std::printf("\n");
    }

    // All of them are honest.
    void TellDoubts() {
        std::map<std::string, int> doubts;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ".log") continue;
            std::ifstream log(entry.path());
            for (std::string line; std::getline(log, line);)
                if (const size_t doubt = line.find("isn't believed"); doubt != std::string::npos) doubts[line.substr(doubt)]++;
        }
        std::printf("Not believed by another game: %zu kinds of deeds\n", doubts.size());
        for (const auto& [doubt, count] : doubts) std::printf("  %s (%d)\n", doubt.c_str(), count);
    }

    void Summarize(const std::vector<Stories>& matches, float speed) {
        constexpr float third = 180, half = 300;  // seconds
        Stories all;
        std::vector<float> lengths, fights;
        for (const Stories& match : matches) {
            all.insert(all.end(), match.begin(), match.end());
            lengths.push_back(match.back().ended);
            std::vector<float> fought = All(match, &PartnerStory::fought);
            std::erase_if(fought, [](float time) { return time < 0; });
            if (!fought.empty()) fights.push_back(std::ranges::min(fought));
        }
        const auto share = [&](const std::function<bool(const PartnerStory&)>& fits) { return 100 * float(std::ranges::count_if(all, fits)) / float(all.size()); };
        const auto outBy = [&](float time) { return share([&](const PartnerStory& story) { return story.place != 1 && story.ended < time; }); };
        std::printf("\nLength: %.1f minutes, %.1f to %.1f. Out after 3 minutes: %.0f %%, after 5: %.0f %%.\n", Middle(lengths) / 60, std::ranges::min(lengths) / 60,
            std::ranges::max(lengths) / 60, outBy(third), outBy(half));
        std::vector<float> arming;
        for (const PartnerStory& story : all) arming.push_back(story.armed < 0 ? -1 : story.armed - story.landed);
        std::printf("On the ground after %.0f s, armed %.0f s later (%.0f %% never). First fight after %.0f s.\n", Middle(All(all, &PartnerStory::landed)),
            Middle(arming), share([](const PartnerStory& story) { return story.armed < 0; }), Middle(fights));

        std::map<std::string, int> causes, characters;
        for (const PartnerStory& story : all) causes[story.place == 1 ? "wins" : NameOf(story.cause)]++, characters[story.character]++;
        std::printf("Ends:");
        for (const auto& [cause, count] : causes) std::printf("  %s %.0f %%", cause.c_str(), 100 * float(count) / float(all.size()));
        std::printf("\nCircles that begin with so many:");
        const int last = int(std::ranges::max(All(all, &PartnerStory::circle)));
        for (int circle = 0; circle <= last; circle++)
            std::printf(
                "  %d: %.1f", circle + 1, float(std::ranges::count_if(all, [&](const PartnerStory& story) { return story.circle >= circle; })) / float(matches.size()));
        std::printf("\n");
        TellItems("Found", all, &PartnerStory::found);
        TellItems("Crafted", all, &PartnerStory::crafted);
        std::printf("Broken: %.1f, built: %.1f, resources left: %.0f. Walked %.0f m.\n", Mean(all, &PartnerStory::broken), Mean(all, &PartnerStory::built),
            Mean(all, [](const PartnerStory& story) { return std::accumulate(story.resources.begin(), story.resources.end(), 0); }), Mean(all, &PartnerStory::walked));
        std::printf("Stayed within 3 m without a reason: %.0f s each, the longest time %.0f s.\n", Mean(all, &PartnerStory::idle),
            std::ranges::max(All(all, &PartnerStory::longestIdle)));
        const float pace = Middle(All(all, [](const PartnerStory& story) { return story.took > 0 ? (story.ended - story.landed) / story.took : -1; }));
        if (pace < 0.9f * speed) std::printf("The games ran only %.1f times as fast as life, and not all alike: this machine wants a lower speed.\n", pace);
        TellHiders(all);
        for (const auto& [character, count] : characters) {
            Stories his = all;
            std::erase_if(his, [&](const PartnerStory& story) { return story.character != character; });
            std::printf("%s: place %.1f, %.1f kills\n", character.c_str(), Mean(his, &PartnerStory::place), Mean(his, &PartnerStory::kills));
        }
    }
}

int main(int count, char** arguments) {
    const int matches = count > 1 ? std::atoi(arguments[1]) : 10;
    const std::string speed = count > 2 ? std::to_string(std::atoi(arguments[2])) : "8";
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Log::SetShown(false);
    LoadPanelTables();
    const Island island(speed, count > 3 ? arguments[3] : "0");
    const std::string hides = count > 4 ? arguments[4] : "";
    std::vector<Stories> all;
    for (int i = 0; i < matches; i++)
        if (const Stories stories = island.Play(i, hides == "all" ? hidingPlaces[size_t(i) % std::size(hidingPlaces)] : hides); !stories.empty())
            Tell(i + 1, all.emplace_back(stories));
    if (!all.empty()) Summarize(all, std::stof(speed));
    TellDoubts();
}
