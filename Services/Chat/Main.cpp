/*
 * Runs the chat as a program with one ChatHall for everybody, whose lines are read from chat.lines
 * at the start and written back while it runs. LookAround drives both the hall and the saving, and
 * Changes tells whether there is anything new to save.
 */
#include "ChatHall.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Folders.h"
#include "Services/Rooms/HostProgram.h"
#include "Services/Rooms/Names.h"

// Keeps the last lines on the disk.
class ChatHouse : public Houses {
public:
    ChatHouse() { _hall->Read(Files::Read(file).value_or("")); }
    std::shared_ptr<House> Find(const std::string& version) override {
        return version == ChatLimits::greeting ? _hall : nullptr;
    }
    void LookAround() override {
        _hall->LookAround();
        constexpr double rest = 1;  // seconds
        // A write that fails leaves _saved as it was, so it is tried again, but no sooner than a
        // second after the last try.
        if (_hall->Changes() == _saved || RoomHost::Now() < _savedAt + rest) return;
        _savedAt = RoomHost::Now();
        if (Files::Write(file, _hall->Write())) _saved = _hall->Changes();
    }

private:
    static constexpr const char* file = "chat.lines";
    // One for each language, and one for all.
    static std::vector<std::string> Channels() {
        std::vector<std::string> channels = Localization::Languages();
        channels.push_back("Global");
        return channels;
    }

    // Stands before _hall, whose callback asks it, so it is built first.
    Names _accounts;
    const std::shared_ptr<ChatHall> _hall = std::make_shared<ChatHall>(Channels(), &RoomHost::Now,
        [this](const std::string& user) { return _accounts.HasEnded(std::atoll(user.c_str())); });
    int64_t _saved = 0;
    double _savedAt = 0;
};

int main(int count, char** arguments) {
    Resources::AddFolder(ASSETS);
    return RunHost(count, arguments, "chat", "The chat, in which players write to each other.",
        [](const RoomHost::Options&) { return std::make_unique<ChatHouse>(); });
}
