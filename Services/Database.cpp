/*
 * Wraps one SQLite connection: Run prepares, binds, steps and gives back all rows as text, and
 * Check turns failures into exceptions. A Transaction takes no lock until the first Run, which
 * calls Begin; without Commit the destructor rolls back. Between transactions the database
 * remembers how its files looked, so that Commit can have them checked when something else has
 * touched them.
 */
#include "Database.h"

#include <sys/stat.h>

static std::string NameOf(sqlite3* file) {
    const char* const name = sqlite3_db_filename(file, "main");  // none in memory
    return name ? name : "";
}
static void Check(int result, sqlite3* file) {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    const std::string what = NameOf(file) + ": " + sqlite3_errmsg(file);
    // Extended codes carry the basic one in the low byte: SQLITE_IOERR_READ is 266, and 266 & 0xff
    // is 10, SQLITE_IOERR.
    switch (result & 0xff) {  // the rest says more
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
            throw Database::Unusable(what, true);
        case SQLITE_IOERR: {
            const int problem = sqlite3_extended_errcode(file);
            throw Database::Unusable(what, problem == SQLITE_IOERR_READ || problem == SQLITE_IOERR_SHORT_READ);
        }
        case SQLITE_FULL:
        case SQLITE_READONLY:
        case SQLITE_CANTOPEN:
            throw Database::Unusable(what, false);
        default:
            throw std::runtime_error(what);
    }
}

static sqlite3* Open(const std::string& name) {
    sqlite3* file = nullptr;
    const int result = sqlite3_open(name.c_str(), &file);
    if (result != SQLITE_OK) throw Database::Unusable(name + " can't be opened", false);
    return file;
}

Database::Database(const std::string& file) : _file(Open(file), &sqlite3_close) {
    constexpr int patience = 20000;  // milliseconds, while other services write to the same file
    // Comes first, as the switch to WAL may already meet another connection's lock.
    sqlite3_busy_timeout(_file.get(), patience);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
    _lastLook = LookFromOutside();
}

sqlite3_stmt* Database::Prepare(const std::string& statement) {
    const auto known = _statements.find(statement);
    if (known != _statements.end()) return known->second.get();
    sqlite3_stmt* prepared = nullptr;
    Check(sqlite3_prepare_v2(_file.get(), statement.c_str(), -1, &prepared, nullptr), _file.get());
    return _statements.emplace(statement, Statement(prepared, &sqlite3_finalize)).first->second.get();
}

// Ends a run but keeps the statement for the next one; without this, old bindings and an open read
// would linger.
static int SetBack(sqlite3_stmt* statement) {
    sqlite3_reset(statement);
    return sqlite3_clear_bindings(statement);
}
std::vector<Database::Row> Database::Run(const std::string& statement, const std::vector<Value>& values) {
    // Begin runs BEGIN IMMEDIATE through here too; _lock is set by then, so it is not called
    // again.
    if (Transaction* const own = Transaction::_own; own && !own->_lock) own->Begin();
    sqlite3_stmt* const prepared = Prepare(statement);
    const Statement held(prepared, &SetBack);
    for (size_t i = 0; i < values.size(); i++) {
        const int place = int(i) + 1;
        if (const int64_t* number = std::get_if<int64_t>(&values[i])) {
            sqlite3_bind_int64(prepared, place, *number);
            continue;
        }
        const std::string& text = std::get<std::string>(values[i]);
        sqlite3_bind_text(prepared, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    }

    std::vector<Row> rows;
    int result;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(prepared); i++) {
            // Text before bytes: the conversion to text settles the length. NULL comes out as an
            // empty string.
            const void* text = sqlite3_column_text(prepared, i);
            row.emplace_back(text ? static_cast<const char*>(text) : "", size_t(sqlite3_column_bytes(prepared, i)));
        }
    }
    Check(result, _file.get());
    return rows;
}

std::optional<Database::Row> Database::First(const std::string& statement, const std::vector<Value>& values) {
    const std::vector<Row> rows = Run(statement, values);
    return rows.empty() ? std::nullopt : std::optional(rows[0]);
}

void Database::CheckWhole() {
    const std::string found = (*First("PRAGMA integrity_check(1)"))[0];
    if (found != "ok") throw Unusable(found, true);
}

std::array<Database::Look, 2> Database::LookFromOutside() const {
    const auto look = [](const std::string& file) {
        struct stat its = {};
        if (stat(file.c_str(), &its)) return Look();
        return Look{int64_t(its.st_ino), its.st_size, its.st_mtim.tv_sec, its.st_mtim.tv_nsec};
    };
    const std::string file = NameOf(_file.get());
    // In WAL mode commits land in the -wal file first, so the main file alone may look unchanged.
    return {look(file), look(file + "-wal")};
}
// By a connection of its own, which remembers nothing.
void Database::CheckFromOutside() const {
    const std::string file = NameOf(_file.get());
    const std::array<Look, 2> now = LookFromOutside();
    const bool isReplaced = now[0].number != _lastLook[0].number;
    // A log that appears where none was is no sign of a replacement.
    const bool isLogReplaced = _lastLook[1].number && now[1].number != _lastLook[1].number;
    if (isReplaced || isLogReplaced || !now[0].size) throw Unusable(file + " is gone, or another one", true);
    Database(file).CheckWhole();
}

Database::Transaction::Transaction(Database& database, std::string address)
    : _database(database), _address(std::move(address)) {
    _own = this;
}
void Database::Transaction::Begin() {
    _database._lock.lock(_database._held.BeyondLittle(_address));
    _lock = std::unique_lock(_database._lock, std::adopt_lock);
    // Takes the write lock now, so that no other writer can change the files during the look that
    // follows.
    _database.Run("BEGIN IMMEDIATE");
    _begin = std::chrono::steady_clock::now();
    _isAsBefore = _database.LookFromOutside() == _database._lastLook;
    _changesBefore = _database.CountChanges();
}
Database::Transaction::~Transaction() {
    // Not by Run, which may throw, and a destructor must not.
    if (_lock && !_done) sqlite3_exec(_database._file.get(), "ROLLBACK", nullptr, nullptr, nullptr);
    // _lock is released only after this body, so the look still shows our own writes. If the files
    // were changed from outside and nothing was checked, the old look stays and the next
    // transaction notices it again.
    if (_lock && _isAsBefore) _database._lastLook = _database.LookFromOutside();
    if (_begin && !_address.empty()) {
        const std::chrono::duration<double> held = std::chrono::steady_clock::now() - *_begin;
        _database._held.Add(_address, held.count());
    }
    _own = nullptr;
}
void Database::Transaction::Commit() {
    // A transaction that changed nothing needs no check. If the check throws, _done stays unset
    // and the destructor rolls back.
    if (_lock && !_isAsBefore && _database.CountChanges() != _changesBefore) {
        _database.CheckFromOutside();
        _isAsBefore = true;
    }
    if (_lock) _database.Run("COMMIT");
    _done = true;
}
