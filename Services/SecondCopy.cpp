#include "SecondCopy.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <utility>

#include "Engine/Log/Log.h"

namespace fs = std::filesystem;

static fs::path With(const fs::path& file, const std::string& ending) { return file.string() + ending; }
static fs::path CopyOf(const fs::path& file) { return With(file, ".copy"); }

// An empty file is a database too, only without accounts. A full disk is no damage.
static bool IsWhole(const fs::path& file) {
    std::error_code none;
    if (!fs::exists(file, none) || fs::file_size(file, none) == 0) return false;
    try {
        Database accounts(file);
        accounts.CheckWhole();
        return bool(accounts.First("SELECT name FROM sqlite_master WHERE name = 'accounts'"));
    } catch (const Database::Unusable& problem) {
        if (!problem.isDamaged) throw;
        return false;
    }
}

// When only what SQLite keeps beside the file was lost, the file is whole, but without the last changes. The copy bears
// its time. With any other time it is another file, perhaps an older one that somebody has put there.
static bool WereOfOneTime(const fs::path& file) {
    std::error_code gone;
    return fs::last_write_time(file, gone) == fs::last_write_time(CopyOf(file), gone);
}
static int64_t CountWritten(const fs::path& file) try {
    // Each entry takes the next number, also one that replaces another.
    const auto last = Database(file).First("SELECT seq FROM sqlite_sequence WHERE name = 'kept'");
    return last ? std::stoll((*last)[0]) : 0;
} catch (const Database::Unusable& problem) {
    return problem.isDamaged ? 0 : throw;
}

void SecondCopy::Heal(const fs::path& file) {
    if (!fs::exists(CopyOf(file))) return;
    const bool mayLack = WereOfOneTime(file);  // as long as nobody has opened them
    const auto lacksChanges = [&] { return mayLack && CountWritten(file) < CountWritten(CopyOf(file)); };
    if ((IsWhole(file) && !lacksChanges()) || !IsWhole(CopyOf(file))) return;
    // What SQLite keeps beside the file belongs to it, and would damage another one. The file goes last: until then all
    // of this begins anew when it is interrupted.
    for (const char* const ending : {"-wal", "-shm", ""})
        if (fs::exists(With(file, ending)))
            fs::rename(With(file, ending), With(file, std::string(".damaged") + ending));
    fs::rename(CopyOf(file), file);
    Log::Error("The accounts were damaged or gone. They are back from their second copy; what was damaged is now " +
        With(file, ".damaged").string());
}

static constexpr const char* unfinishedEnding = ".new";  // and the number of the program that writes it
SecondCopy::SecondCopy(const fs::path& file) : _file(file), _accounts(file) {
    // What an interrupted one has left may be large.
    std::error_code none;
    for (const fs::path& one : fs::directory_iterator(file.parent_path()))
        if (one.filename().string().starts_with(With(file.filename(), unfinishedEnding).string()))
            fs::remove(one, none);
}

void SecondCopy::Renew() {
    using Clock = std::chrono::steady_clock;
    constexpr int rest = 20;  // times as long as it took
    const Clock::time_point begin = Clock::now();
    if (begin < _next) return;
    try {
        const std::string state = (*_accounts.First("PRAGMA data_version"))[0];  // another one after each change
        if (state == _copied) return;
        Write();
        _copied = state;
        _isFailureTold = false;
    } catch (const std::exception& error) {
        const auto* const problem = dynamic_cast<const Database::Unusable*>(&error);
        _hasFoundDamage = problem && problem->isDamaged;
        if (!std::exchange(_isFailureTold, true))
            Log::Error(std::string("The accounts have no new second copy: ") + error.what());
    }
    _next = Clock::now() + rest * (Clock::now() - begin);
}

// It is on the disk itself before it takes its place.
static void Settle(const fs::path& file) {
    const int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isSettled = handle >= 0 && fsync(handle) == 0;
    const int mistake = errno;
    if (handle >= 0) close(handle);
    if (!isSettled) throw std::system_error(mistake, std::generic_category(), file.string());
}
void SecondCopy::Write() {
    // Other services may copy the same accounts.
    const fs::path unfinished = With(_file, unfinishedEnding + std::to_string(getpid()));
    const auto remove = [&](const void*) {
        std::error_code none;
        fs::remove(unfinished, none);
    };
    remove(nullptr);
    const std::unique_ptr<const void, decltype(remove)> tidy(this, remove);
    std::error_code gone;  // what is open can be copied all the same
    const fs::file_time_type time = fs::last_write_time(_file, gone);
    _accounts.CheckWhole();
    _accounts.Run("VACUUM INTO ?", {unfinished.string()});
    if (!gone) fs::last_write_time(unfinished, time);
    Settle(unfinished);
    fs::rename(unfinished, CopyOf(_file));
}
