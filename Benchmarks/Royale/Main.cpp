// Royale [COUNT [SPEED [LINE [WHO [PARTNERS]]]]]: eight partners play whole matches on the island among themselves, as
// many times faster than life as this machine bears, and what became of them is printed: how long a match takes, who
// falls when and of what, what they find, craft and build. The tables, the loot and the storm are tuned by it.
// Each match is eight programs; at 8 times the speed they take two cores. Over a bad LINE, such as "0.1 0.03 0.05", at
// speed 1, one sees whether the games still believe each other.
// WHO says what one of them is. `Royale 8 8 0 house` lets him hide there and never move, as whoever waits for the
// others to kill each other, `all` in turn in a house, among bushes, in the open, or wherever he fell: the places that
// he comes to are printed. `Royale 20 8 0 2` lets him stand for a player of level 2, among partners as such a one meets
// them: then one reads how soon he meets somebody, and how he ends. He seeks nobody.
// Two with another WHO or other PARTNERS can run at the same time.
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
    // Main appends WHO and PARTNERS before the Island is made, since its constructor already
    // deletes and copies files in here.
    std::filesystem::path folder = "build/royale";
    // The names are sent to the game as WHO, and TellHiders finds the hiders' stories by comparing
    // them with the character.
    constexpr const char* hidingPlaces[] = {"house", "bushes", "open", "anywhere"};
    using Stories = std::vector<PartnerStory>;

    // The partners meet in rooms and services of their own, whose clock runs as fast as theirs.
    class Island {
    public:
        // The services are started with the folder and root of the rooms, so the rooms must exist
        // first.
        Island(const std::string& speed, const std::string& line, const std::string& partners)
            : _speed(speed),
              _partners(partners),
              _rooms("rooms", {"--speed", speed, "--line", line}),
              _services("services", {"--data", _rooms.folder, "--rooms", _rooms.root}) {
            std::filesystem::create_directories(folder);
            // copy_file fails when its target exists, so the program of an earlier run has to go
            // first.
            std::filesystem::remove(folder / "game");
            // Logs of an earlier run would otherwise be counted by TellDoubts as doubts of this
            // one.
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
                if (entry.path().extension() == ".log") std::filesystem::remove(entry.path());
            std::filesystem::copy_file("build/game", folder / "game");  // another one may be built meanwhile
        }
        Stories Play(int number, const std::string& who) const;

    private:
        std::string _speed, _partners;
        // Members are built in the order of their declaration: _rooms has to stay before
        // _services, whose arguments are read from it.
        ServicesProgram _rooms, _services;
    };

    // Text that doesn't begin with a number becomes 0 in atoi, so "2" is a level while "house" and
    // an empty WHO aren't.
    bool IsLevel(const std::string& who) { return std::atoi(who.c_str()) > 0; }

    // Runs one match to its end and gathers the diaries that the programs left in the folder. The
    // stories come back sorted, the winner last; fewer of them than players means that some didn't
    // finish, which main checks.
    Stories Island::Play(int number, const std::string& who) const {
        // Diaries of the match before must be gone, or a program that ends without writing one
        // would be represented by its old story.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().filename() == PartnerDiary::File) std::filesystem::remove(entry.path());
        // The same WHO goes to one of two settings: a level to PartnerAmong, a hiding place to
        // PartnerHides.
        const std::string log = folder / "game.log", role = IsLevel(who) ? "PartnerAmong=" : "PartnerHides=";
        // In a session of its own, as its partners are: a busy machine gives each session the same.
        std::string command = "setsid --wait " + folder.string() + "/game --unseen --partners " + _partners;
        // The number of the match is part of PartnerIn, so successive matches don't share a name.
        command += " --set PartnerOpens=1 --set PartnerIn=match-" + std::to_string(number) + " --speed " + _speed;
        command += " --data " + folder.string() + " --log " + log;
        command += " --set ConfigurationRoot=" + _services.root + " --set CertificateFile=" + _rooms.Certificate();
        command += " --set WatchAbsence=0 --set " + role + who + " >/dev/null 2>&1";
        // Because of --wait, the call returns only when the game has ended, and with its exit
        // status. After a failure the diaries are read all the same; their number decides whether
        // the match counts.
        if (std::system(command.c_str()) != 0) std::printf("The match ended early: see %s\n", log.c_str());

        Stories stories;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().filename() != PartnerDiary::File) continue;
            std::ifstream file(entry.path());
            const std::string text(std::istreambuf_iterator<char>(file), {});
            // A diary that can't be read as a story is left out, which makes the match incomplete
            // for main.
            if (PartnerStory story; Json::Read(text, story)) stories.push_back(story);
        }
        // Sorted from the highest place down to 1, so back() is the winner and his end is the
        // length of the match. Tell, TellPlayers and Summarize rely on this order.
        std::ranges::sort(stories, std::greater(), &PartnerStory::place);
        return stories;
    }

    // --- What is printed

    float Middle(std::vector<float> values) {
        // Times below 0 stand for something that never happened and would pull the middle down.
        // When nothing else is left, the result is -1 as well.
        std::erase_if(values, [](float value) { return value < 0; });
        if (values.empty()) return -1;
        std::ranges::sort(values);
        // An even number of values gives the upper of the two in the middle: 1, 2, 3, 4 gives 3.
        return values[values.size() / 2];
    }
    // Through std::invoke, Field can be a member such as &PartnerStory::kills as well as a
    // function such as &Armed.
    template <class Field>
    std::vector<float> All(const Stories& stories, Field field) {
        std::vector<float> values;
        for (const PartnerStory& story : stories) values.push_back(float(std::invoke(field, story)));
        return values;
    }
    template <class Field>
    float Mean(const Stories& stories, Field field) {
        const std::vector<float> values = All(stories, field);
        // The divisor is at least 1, so no stories give 0 and not a division by zero. Unlike
        // Middle, it counts negative values too.
        return std::accumulate(values.begin(), values.end(), 0.f) / float(std::max<size_t>(1, values.size()));
    }
    std::string NameOf(const std::string& cause) {
        if (cause.empty()) return "nothing";
        // A cause found in the tables is a weapon and is told by its slot, so that weapons of one
        // slot are summed up together; any other cause is printed as it is.
        return GameData::Has(cause) ? "slot " + GameData::Text(cause, "Slot") : cause;
    }

    bool IsPlayer(const PartnerStory& story) { return story.character == "Partner_0"; }
    bool Wins(const PartnerStory& story) { return story.place == 1; }
    // Seconds after his landing; below 0: he never was, or had none.
    float Armed(const PartnerStory& story) { return story.armed < 0 ? -1 : story.armed - story.landed; }
    float FirstFight(const PartnerStory& story) {
        if (story.fought < 0 && story.hurt < 0) return -1;
        const bool isOnlyOne = story.fought < 0 || story.hurt < 0;
        // When one of the two never happened it is negative, and the greater is the one that did;
        // otherwise the earlier counts. Fought at -1 and hurt at 40 gives 40; fought at 50 and
        // hurt at 40 gives 40 too. After a landing at 25, the result is 15.
        const float first = isOnlyOne ? std::max(story.fought, story.hurt) : std::min(story.fought, story.hurt);
        return first - story.landed;
    }
    bool NeverArmed(const PartnerStory& story) { return story.armed < 0; }
    bool NeverFights(const PartnerStory& story) { return FirstFight(story) < 0; }
    bool FightsUnarmed(const PartnerStory& story) {
        // FirstFight and Armed both count from the landing and can be compared, but only once
        // NeverArmed has ruled out the -1.
        return !NeverFights(story) && (NeverArmed(story) || FirstFight(story) < Armed(story));
    }
    bool FellToSomebody(const PartnerStory& story) { return story.place != 1 && GameData::Has(story.cause); }
    // A partner had looked elsewhere for so long, or always.
    bool FellUnseen(const PartnerStory& story) {
        constexpr float forgotten = 15;
        // Below 0 means that no partner had seen the one who shot at all, which counts as unseen
        // just as more than 15 seconds do.
        return FellToSomebody(story) && (story.unseen < 0 || story.unseen > forgotten);
    }

    void TellPlayer(const PartnerStory& story) {
        std::printf("     the player: place %d, %d kills, armed after %.0f s, first fight after %.0f s, hurt by %d",
            story.place, story.kills, Armed(story), FirstFight(story), story.foes);
        if (FellToSomebody(story)) std::printf(", falls to %s from %.0f m", NameOf(story.cause).c_str(), story.away);
        std::printf("%s\n", FellUnseen(story) ? ", unseen" : "");
    }

    // Prints a match as soon as it is over. It needs at least one story, with the winner at the
    // back.
    void Tell(int number, const Stories& stories) {
        std::printf("%3d  %4.1f min  ", number, stories.back().ended / 60);
        for (const PartnerStory& story : stories)
            std::printf(" %3.0f %s", story.ended, Wins(story) ? "wins" : NameOf(story.cause).c_str());
        std::printf("\n");
        for (const PartnerStory& story : stories)
            if (IsPlayer(story)) TellPlayer(story);
        // Output into a pipe or file is buffered, so without this a long run would show nothing
        // for many matches.
        std::fflush(stdout);
    }

    void TellHiders(const Stories& all) {
        // Going by place and not by match brings the results of `all` together, whose matches take
        // turns among the places.
        for (const char* const place : hidingPlaces) {
            std::string places;
            for (const PartnerStory& story : all) {
                if (story.character != place) continue;
                places += "  " + std::to_string(story.place) + " (" + NameOf(story.cause);
                places += " after " + std::to_string(int(story.ended)) + " s)";
            }
            if (!places.empty()) std::printf("Hid %s: place%s\n", place, places.c_str());
        }
    }

    void TellPlayers(const std::vector<Stories>& matches) {
        constexpr float soon = 90;  // seconds
        Stories players;
        std::vector<float> lasts;
        for (const Stories& match : matches) {
            std::ranges::copy_if(match, std::back_inserter(players), &IsPlayer);
            // The third from the back is whoever came third; from his end on, only two are left.
            // Among 8 stories that is index 5. With two players or fewer, the time runs from the
            // winner's landing.
            const float before = match.size() > 2 ? match[match.size() - 3].ended : match.back().landed;
            lasts.push_back(match.back().ended - before);
        }
        // Beyond this line there is at least one player and one match, which the division in share
        // and the maximum of lasts need.
        if (players.empty()) return;
        // The percentages refer to all matches of the player, also those for FellUnseen, and not
        // only to the ones in which he fell.
        const auto share = [&](const std::function<bool(const PartnerStory&)>& fits) {
            return 100 * float(std::ranges::count_if(players, fits)) / float(players.size());
        };
        const auto fightsSoon = [](const PartnerStory& story) {
            return !NeverFights(story) && FirstFight(story) <= soon;
        };
        std::printf("The player: place %.1f, %.1f kills, wins %.0f %%. ", Mean(players, &PartnerStory::place),
            Mean(players, &PartnerStory::kills), share(&Wins));
        std::printf("Armed %.0f s after his landing. Hurt by %.1f others.\n", Middle(All(players, &Armed)),
            Mean(players, &PartnerStory::foes));
        std::printf("His first fight: %.0f s after his landing, in %.0f %% of the matches within %.0f s, ",
            Middle(All(players, &FirstFight)), share(fightsSoon), soon);
        std::printf("in %.0f %% before he is armed, in %.0f %% never.\n", share(&FightsUnarmed), share(&NeverFights));
        Stories fallen;
        std::ranges::copy_if(players, std::back_inserter(fallen), &FellToSomebody);
        std::printf("He falls to somebody in %.0f %%", share(&FellToSomebody));
        // Only falls to somebody have a distance that means something here. Without any, Middle
        // gives -1, which isn't printed.
        const float away = Middle(All(fallen, &PartnerStory::away));
        if (!fallen.empty()) std::printf(", from %.0f m, unseen in %.0f %%", away, share(&FellUnseen));
        std::printf(". The last two need %.0f s, %.0f at most.\n", Middle(lasts), std::ranges::max(lasts));
    }

    // The member pointer lets one function serve both what was found and what was crafted.
    void TellItems(const char* title, const Stories& all, std::vector<std::string> PartnerStory::*items) {
        std::map<int, int> ranks;
        // The map keeps the ranks in ascending order. Each count is divided by all stories, so 12
        // items of a rank among 8 players print as 1.5.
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
            // The key begins at the phrase itself. What stands before it in the line is dropped,
            // so equal doubts from different logs fall together.
            for (std::string line; std::getline(log, line);)
                if (const size_t doubt = line.find("isn't believed"); doubt != std::string::npos)
                    doubts[line.substr(doubt)]++;
        }
        std::printf("Not believed by another game: %zu kinds of deeds\n", doubts.size());
        for (const auto& [doubt, count] : doubts) std::printf("  %s (%d)\n", doubt.c_str(), count);
    }

    // Needs at least one match, as minima, maxima and shares are taken without asking; main sees
    // to that. Stories of all matches are pooled in all, while lengths and fights hold one value
    // for a match.
    void Summarize(const std::vector<Stories>& matches, float speed) {
        constexpr float third = 180, half = 300;  // seconds
        Stories all;
        std::vector<float> lengths, fights;
        for (const Stories& match : matches) {
            all.insert(all.end(), match.begin(), match.end());
            lengths.push_back(match.back().ended);
            std::vector<float> fought = All(match, &PartnerStory::fought);
            std::erase_if(fought, [](float time) { return time < 0; });
            // The earliest fight of the match is kept. A match in which nobody fought adds
            // nothing.
            if (!fought.empty()) fights.push_back(std::ranges::min(fought));
        }
        const auto share = [&](const std::function<bool(const PartnerStory&)>& fits) {
            return 100 * float(std::ranges::count_if(all, fits)) / float(all.size());
        };
        const auto outBy = [&](float time) {
            // The winner is left out because his end is that of the match, not a fall. If 2 of 8
            // fall before 180 seconds, the share is 25 %.
            return share([&](const PartnerStory& story) { return !Wins(story) && story.ended < time; });
        };
        std::printf("\nLength: %.1f minutes, %.1f to %.1f. ", Middle(lengths) / 60, std::ranges::min(lengths) / 60,
            std::ranges::max(lengths) / 60);
        std::printf("Out after 3 minutes: %.0f %%, after 5: %.0f %%.\n", outBy(third), outBy(half));
        std::printf("On the ground after %.0f s, armed %.0f s later (%.0f %% never). First fight after %.0f s.\n",
            Middle(All(all, &PartnerStory::landed)), Middle(All(all, &Armed)), share(&NeverArmed), Middle(fights));

        std::map<std::string, int> causes, characters;
        for (const PartnerStory& story : all) {
            causes[Wins(story) ? "wins" : NameOf(story.cause)]++;
            characters[story.character]++;
        }
        std::printf("Ends:");
        for (const auto& [cause, count] : causes)
            std::printf("  %s %.0f %%", cause.c_str(), 100 * float(count) / float(all.size()));
        std::printf("\nCircles that begin with so many:");
        const int last = int(std::ranges::max(All(all, &PartnerStory::circle)));
        for (int circle = 0; circle <= last; circle++) {
            // Who reached a later circle was also there when the earlier ones began, hence >=. One
            // match with the circles 0, 1, 1 and 2 prints 4, 3 and 1, under numbers that start at
            // 1.
            const auto seesIt = [&](const PartnerStory& story) { return story.circle >= circle; };
            const float people = float(std::ranges::count_if(all, seesIt));
            std::printf("  %d: %.1f", circle + 1, people / float(matches.size()));
        }
        std::printf("\n");
        TellItems("Found", all, &PartnerStory::found);
        TellItems("Crafted", all, &PartnerStory::crafted);
        const auto resourcesOf = [](const PartnerStory& story) {
            return std::accumulate(story.resources.begin(), story.resources.end(), 0);
        };
        std::printf("Broken: %.1f, built: %.1f, ", Mean(all, &PartnerStory::broken), Mean(all, &PartnerStory::built));
        std::printf("resources left: %.0f. Walked %.0f m.\n", Mean(all, resourcesOf), Mean(all, &PartnerStory::walked));
        std::printf("Stayed within 3 m without a reason: %.0f s each, the longest time %.0f s.\n",
            Mean(all, &PartnerStory::idle), std::ranges::max(All(all, &PartnerStory::longestIdle)));
        const auto paceOf = [](const PartnerStory& story) {
            // Seconds of the game for one second of real time: 400 of them in 50 give 8. Stories
            // without a measured time give -1, which Middle leaves out.
            return story.took > 0 ? (story.ended - story.landed) / story.took : -1;
        };
        const float pace = Middle(All(all, paceOf));
        // A tenth below the wanted speed is tolerated: at 8, the warning comes below 7.2.
        if (pace < 0.9f * speed) {
            std::printf("The games ran only %.1f times as fast as life, and not all alike: ", pace);
            std::printf("this machine wants a lower speed.\n");
        }
        TellHiders(all);
        TellPlayers(matches);
        for (const auto& [character, count] : characters) {
            // Works on a copy, since all is still needed for the next character.
            Stories his = all;
            std::erase_if(his, [&](const PartnerStory& story) { return story.character != character; });
            const float place = Mean(his, &PartnerStory::place), kills = Mean(his, &PartnerStory::kills);
            std::printf("%s: place %.1f, %.1f kills\n", character.c_str(), place, kills);
        }
    }
}

int main(int count, char** arguments) {
    const int matches = count > 1 ? std::atoi(arguments[1]) : 10;
    // The speed passes through a whole number, so "2.5" runs as 2.
    const std::string speed = count > 2 ? std::to_string(std::atoi(arguments[2])) : "8";
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Log::SetShown(false);
    LoadPanelTables();
    const std::string who = count > 4 ? arguments[4] : "", partners = count > 5 ? arguments[5] : "7";
    // Has to happen before the Island is made. WHO "house" with 7 partners gives
    // build/royale/house-7, apart from runs with other arguments.
    folder /= (who.empty() ? "nobody" : who) + "-" + partners;
    const Island island(speed, count > 3 ? arguments[3] : "0", partners);
    std::vector<Stories> all;
    for (int i = 0; i < matches; i++) {
        // With `all` the places take turns: match 0 is in a house, match 3 anywhere, match 4 in a
        // house again.
        const Stories stories = island.Play(i, who == "all" ? hidingPlaces[size_t(i) % std::size(hidingPlaces)] : who);
        // The partners and the one program that opens the match each leave a story, so 7 partners
        // make 8. Incomplete matches stay out of the averages.
        if (int(stories.size()) == std::stoi(partners) + 1) {
            Tell(i + 1, all.emplace_back(stories));
            continue;
        }
        std::printf("%3d  doesn't count: only %zu came to an end. ", i + 1, stories.size());
        std::printf("If this machine is busy, it wants a lower speed.\n");
        std::fflush(stdout);
    }
    // Without a complete match there is nothing to average, yet the doubts in the logs are still
    // told.
    if (!all.empty()) Summarize(all, std::stof(speed));
    TellDoubts();
}
