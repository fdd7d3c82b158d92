#pragma once
#include <sqlite3.h>

#include <array>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

#include "HeldTime.h"
#include "QueueLock.h"

// The SQLite file of the accounts. Values are always bound, never written into a statement.
class Database {
public:
    using Value = std::variant<int64_t, std::string>;
    using Row = std::vector<std::string>;

    // The file can't be used: its disk is full, or it is damaged.
    struct Unusable : std::runtime_error {
        Unusable(const std::string& what, bool damaged) : std::runtime_error(what), isDamaged(damaged) {}
        bool isDamaged;
    };

    explicit Database(const std::string& file);
    void CheckWhole();  // reads all of it, and fails if it is damaged

    std::vector<Row> Run(const std::string& statement, const std::vector<Value>& values = {});
    std::optional<Row> First(const std::string& statement, const std::vector<Value>& values = {});
    int64_t LastId() { return sqlite3_last_insert_rowid(_file.get()); }
    int CountChanges() { return sqlite3_total_changes(_file.get()); }  // of rows, since it was opened

    // Whether transactions for this address have lately kept the others waiting for long.
    bool IsHeldLongFor(const std::string& address) { return _held.IsTooLong(address); }

    // All that happens while one lives is kept together from Commit on, or not at all, whatever happens to this
    // program. Only one thread at a time is in one; it begins with its first statement, so that whoever still reads
    // what he was sent holds up nobody. SQLite goes on for long with a file that somebody has damaged, and what changes
    // then is gone at the next start: so Commit fails when others have written to it and it isn't whole any more.
    class Transaction {
    public:
        // For whoever asks from that address, if anybody does.
        explicit Transaction(Database& database, std::string address = "");
        ~Transaction();
        void Commit();

    private:
        friend class Database;
        void Begin();

        static inline thread_local Transaction* _own = nullptr;  // of this thread
        Database& _database;
        const std::string _address;
        std::unique_lock<QueueLock> _lock;
        std::optional<std::chrono::steady_clock::time_point> _begin;
        bool _done = false, _isAsBefore = false;
        int _changesBefore = 0;
    };

private:
    // How the file looks from outside, and the one that SQLite keeps beside it.
    struct Look {
        int64_t number = 0, size = 0, seconds = 0, nanoseconds = 0;  // 0: it isn't there
        bool operator==(const Look&) const = default;
    };
    std::array<Look, 2> LookFromOutside() const;
    void CheckFromOutside() const;

    using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;
    sqlite3_stmt* Prepare(const std::string& statement);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _file;
    std::map<std::string, Statement> _statements;  // to prepare one takes longer than most of them do
    QueueLock _lock;
    HeldTime _held;
    std::array<Look, 2> _lastLook;  // after the last transaction
};
