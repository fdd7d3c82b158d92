/*
 * Keeps the latest lines of a chat and joins what the chat brings with what the player has just
 * written. Write puts a line into _onTheirWay; when it comes back, Append finds it there by its
 * words, moves it to _heard and keeps its number. One that stays away too long drops out of
 * Lines() and is handed back by TakeLost. PublicChat holds one conversation for each channel and
 * counts unread lines by those numbers, which run on through all conversations.
 */
#include "Conversation.h"

#include <algorithm>

#include "ChatController.h"
#include "ChatCustomization.h"
#include "ChatText.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Time/Time.h"

namespace GlobalChat {
    using Type = MessageData::Type;
    using Line = Conversation::Line;

    static bool ShowsAnything(const MessageData& data) {
        if (data.type == Type::MESSAGE) return !data.message.empty();
        return data.type == Type::STICKER && bool(ChatCustomization::GetStickerById(data.message));
    }

    static std::vector<Line> Read(const std::vector<Conversation::Said>& said) {
        std::vector<Line> lines;
        for (const auto& [sender, data] : said) {
            lines.push_back({sender, data});
            // Tidied before the test, so a message of which nothing is left isn't shown.
            lines.back().data.message = ChatText::Tidy(data.message);
            if (!ShowsAnything(lines.back().data)) lines.pop_back();
        }
        return lines;
    }
    void Conversation::Add(const std::vector<Said>& said) { Append(Read(said)); }
    void Conversation::AddNew(const std::vector<Said>& said) {
        std::vector<Line> lines = Read(said);
        lines.erase(lines.begin(), lines.begin() + long(Repeated(lines)));
        Append(std::move(lines));
    }
    void Conversation::Append(std::vector<Line>&& lines) {
        for (Line& line : lines) {
            const auto own = std::ranges::find_if(_onTheirWay, [&](const Line& one) { return one.Says(line); });
            // The number has to be read before the erase below, which makes the iterator invalid.
            line.number = own == _onTheirWay.end() ? ++_count : own->number;
            if (own != _onTheirWay.end()) _onTheirWay.erase(own);
            _heard.push_back(std::move(line));
        }
        // With 48 lines heard and 5 new ones, the oldest 3 go.
        if (_heard.size() > Most) _heard.erase(_heard.begin(), _heard.end() - Most);
    }

    // A single line may as well be somebody who says the same twice.
    size_t Conversation::Repeated(const std::vector<Line>& said) const {
        const auto says = [](const Line& a, const Line& b) { return a.Says(b); };
        const auto saysFirst = [&](const Line& one) { return one.Says(said[0]); };
        // Looks for the longest end of _heard that is also the start of said. After A B C D, a
        // chat that tells C D E fails at 3 and matches at 2, so AddNew adds E alone.
        for (size_t count = std::min(_heard.size(), said.size()); count > 0; count--) {
            const bool isSame = std::equal(_heard.end() - long(count), _heard.end(), said.begin(), says);
            // One equal line counts as repeated only if it is the whole of _heard and the player
            // has nothing on its way that says the same: that would be his own line coming back.
            const bool isNew = count == 1 && (_heard.size() > 1 || std::ranges::any_of(_onTheirWay, saysFirst));
            if (isSame && !isNew) return count;
        }
        return 0;
    }

    void Conversation::Write(const std::string& me, const MessageData& data) {
        _onTheirWay.push_back({me, data, ++_count, Time::Real()});
    }

    static bool IsLost(const Line& written) {
        constexpr double patience = 15;  // seconds: the chat itself gives up before, so that nothing is said twice
        return Time::Real() - written.since >= patience;
    }
    // The last one first: each is put before what stands in the field.
    std::optional<Line> Conversation::TakeLost() {
        // Lines are written in order of time, so once the last one is lost, those before it are,
        // too. Until then nothing is handed back.
        if (_onTheirWay.empty() || !IsLost(_onTheirWay.back())) return {};
        const Line lost = _onTheirWay.back();
        _onTheirWay.pop_back();
        return lost;
    }

    std::vector<Line> Conversation::Lines() const {
        std::vector<Line> lines = _heard;
        // Lost lines stay in _onTheirWay until TakeLost takes them, so one that returns late still
        // finds its own number there.
        std::ranges::remove_copy_if(_onTheirWay, std::back_inserter(lines), &IsLost);
        return lines;
    }

    // --- Of all players

    static const char* const lastRead = "ChatLastRead";
    static std::string Mark(const Line& line) { return line.sender + " " + line.data.message; }

    // From the start of the program on.
    const bool PublicChat::_hears = [] {
        ChatController::onPublicMessages.Add(&PublicChat::Hear);
        return true;
    }();
    void PublicChat::Hear(const std::string& channel, const std::vector<Conversation::Said>& said) {
        _channels[channel].lines.AddNew(said);
    }
    PublicChat::Channel& PublicChat::Now() { return _channels[ChatController::CurrentChannel()]; }

    int PublicChat::Unread() {
        Channel& now = Now();
        const std::vector<Line>& all = now.lines.Heard();
        if (!now.read) {  // of that line only the words are known
            const std::string read = StoredSettings::Account().Get(lastRead, "");
            const auto last =
                std::find_if(all.rbegin(), all.rend(), [&](const Line& one) { return Mark(one) == read; });
            // Without a match read stays 0, and as numbers begin at 1, whatever others have said
            // counts as unread.
            if (last != all.rend()) now.read = last->number;
        }
        const auto isUnread = [&](const Line& line) {
            return line.number > now.read && line.sender != ChatController::MyChatId();
        };
        return int(std::ranges::count_if(all, isUnread));
    }
    void PublicChat::SetRead() {
        const std::vector<Line>& all = Lines().Heard();
        if (all.empty()) return;
        // The last line needn't have the highest number. If the player writes 7, somebody's line
        // comes as 8 and then his own returns as 7, read has to become 8, or that other line would
        // stay unread.
        Now().read = std::ranges::max(all, {}, &Line::number).number;
        const std::string mark = Mark(all.back());
        if (StoredSettings::Account().Get(lastRead, "") != mark) StoredSettings::Account().Set(lastRead, mark);
    }
}
