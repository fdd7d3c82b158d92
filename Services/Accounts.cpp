/*
 * Keeps players' accounts, names, sign-ins and texts in one SQLite database. SignIn finds or makes
 * the account behind a name, gives it a new token and records the sign-in, so that later calls can
 * be matched to a user and to what was changed in between. Names and tokens are hashed before they
 * are stored or looked up, so the plain token exists only in what SignIn returns. Triggers on
 * `kept` carry every change of a text into `sizes`, from which the totals are read. Apart from the
 * constructor nothing here opens a transaction: steps that belong together need one held by the
 * caller.
 */
#include "Accounts.h"

#include <sodium.h>

#include "Engine/Data/Bytes.h"
#include "Engine/Log/Log.h"

// The database knows neither accounts nor tokens themselves: whoever reads it can't act as a player.
static std::string Hash(const std::string& secret) { return Bytes::Hash(secret); }
// 32 bytes are ten groups of three and a rest of two; Base64 makes four characters of each group
// and fills up the last, so 11 * 4 = 44.
static std::string MakeToken() {
    char bytes[32];  // 44 characters, as many as fit into the registration of a session
    randombytes_buf(bytes, sizeof bytes);
    return Bytes::ToBase64({bytes, sizeof bytes});
}

Accounts::Accounts(const std::string& file, std::string server) : _database(file), _server(std::move(server)) {
    // A negative result alone is a failure: 1 means that libsodium was ready already, as when a
    // second Accounts is made.
    if (sodium_init() < 0) throw std::runtime_error("there is no source of chance");
    Database::Transaction transaction(_database);
    // AUTOINCREMENT keeps the number of a deleted account from being given out again, and it
    // maintains the row in sqlite_sequence that MakeAccount reads.
    _database.Run(
        "CREATE TABLE IF NOT EXISTS accounts"
        " (user INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT UNIQUE, device TEXT, token TEXT)");
    // An account may have many names; `home` says which ones only games of this machine
    // may use, `server` to whom it was said. Those that stand in the table above are of
    // a time when every server heard the same ones: they prove nothing any more.
    _database.Run("CREATE TABLE IF NOT EXISTS names (name TEXT PRIMARY KEY, user INTEGER, home INTEGER, server TEXT)");
    // Those of one line go on from each other without a change by others in between.
    _database.Run(
        "CREATE TABLE IF NOT EXISTS sign_ins"
        " (number INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, token TEXT, line INTEGER, changed INTEGER)");
    _database.Run("CREATE INDEX IF NOT EXISTS sign_ins_of_users ON sign_ins (user)");
    _database.Run("CREATE INDEX IF NOT EXISTS sign_ins_by_token ON sign_ins (token)");
    // `place` is the order of arrival, by which ReadAll and KeepLast sort. The UNIQUE columns are
    // what Write needs for its ON CONFLICT.
    _database.Run(
        "CREATE TABLE IF NOT EXISTS kept"
        " (place INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, name TEXT, number INTEGER, text TEXT,"
        " UNIQUE (user, name, number))");
    _database.Run("CREATE INDEX IF NOT EXISTS tokens ON accounts (token)");
    _database.Run("CREATE INDEX IF NOT EXISTS numbers ON kept (name, number)");
    _database.Run("CREATE INDEX IF NOT EXISTS names_at_home ON names (user) WHERE home");
    // Its triggers hang on `kept`, so that table has to be there first.
    BeginToMeasure();
    HashOldAccounts();
    transaction.Commit();
    // Only after the commit, since SQLite refuses VACUUM within a transaction.
    WipeOldAccounts();
}

// Files of before held the accounts themselves.
enum Form { Plain, Hashed, Wiped };
// A new file has user_version 0, which is Plain: it runs through both steps below with no rows to
// change. The values of Form stand in files, so their order must stay.
int64_t Accounts::FormOfFile() { return std::stoll((*_database.First("PRAGMA user_version"))[0]); }
// The new hashes and the new version are committed together. Otherwise a start after a broken one
// could hash the hashes again, and FindOfBefore would no longer find these accounts.
void Accounts::HashOldAccounts() {
    if (FormOfFile() != Plain) return;
    const std::string hash = "UPDATE accounts SET account = ?, device = NULL WHERE user = ?";
    for (const Database::Row& row : _database.Run("SELECT user, account FROM accounts"))
        _database.Run(hash, {Hash(row[1]), std::stoll(row[0])});
    _database.Run("PRAGMA user_version = " + std::to_string(Hashed));
}
// What was replaced still stands in unused parts of the file.
void Accounts::WipeOldAccounts() {
    // The version becomes Wiped only after both steps have succeeded. After a failure it stays
    // Hashed, and the accounts can be used meanwhile.
    if (FormOfFile() != Hashed) return;
    try {
        // VACUUM writes the database anew without its unused pages. With a write-ahead log the old
        // pages remain in the main file until the checkpoint copies the new ones over them and
        // empties the log.
        _database.Run("VACUUM");
        _database.Run("PRAGMA wal_checkpoint(TRUNCATE)");
        _database.Run("PRAGMA user_version = " + std::to_string(Wiped));
    } catch (const std::exception& error) {
        Log::Error(std::string("The next start will wipe what is left of old accounts: ") + error.what());
    }
}

// How much is kept for each player the database counts itself, at
// each change. To add it up would take longer than most changes.
void Accounts::BeginToMeasure() {
    // The table and its triggers are made in one transaction, so where the table is, the triggers
    // are too.
    if (_database.First("SELECT name FROM sqlite_master WHERE name = 'sizes'")) return;
    const auto sizeOf = [](const std::string& row) {
        const std::string aroundText = "50";  // about what the file needs for each beside it
        // LENGTH of a text counts characters, of a BLOB bytes, hence the CAST. A text of 10 bytes
        // under "friends" counts 10 + 7 + 50 = 67. The outer parentheses are needed: they make the
        // call of SUM below, and let the whole be subtracted.
        return "(LENGTH(CAST(" + row + ".text AS BLOB)) + LENGTH(" + row + ".name) + " + aroundText + ")";
    };
    _database.Run("CREATE TABLE sizes (user INTEGER PRIMARY KEY, bytes INTEGER NOT NULL DEFAULT 0, address TEXT)");
    // Counts what was kept before there were triggers.
    _database.Run("INSERT INTO sizes (user, bytes) SELECT user, SUM" + sizeOf("kept") + " FROM kept GROUP BY user");
    const auto whenever = [&](const std::string& change, const std::string& counts) {
        _database.Run("CREATE TRIGGER " + change + " ON kept BEGIN " + counts + "; END");
    };
    const std::string more = sizeOf("NEW"), less = sizeOf("OLD");
    const std::string begin = "INSERT INTO sizes (user, bytes) VALUES (NEW.user, " + more + ")";
    const std::string count = "UPDATE sizes SET bytes = bytes ";
    whenever("kept_new AFTER INSERT", begin + " ON CONFLICT (user) DO UPDATE SET bytes = bytes + excluded.bytes");
    // When Write replaces a text, this one fires and not kept_new: from 10 bytes to 30 it adds 20.
    // Renew changes only `place`, so it doesn't fire.
    whenever("kept_changed AFTER UPDATE OF text", count + "+ " + more + " - " + less + " WHERE user = NEW.user");
    whenever("kept_gone AFTER DELETE", count + "- " + less + " WHERE user = OLD.user");
}

// --- Who comes

std::optional<Accounts::Entry> Accounts::SignIn(const Login& login) {
    const std::string name = Hash(login.name), token = MakeToken();
    const auto known = _database.First("SELECT user, home FROM names WHERE name = ?", {name});
    // A name of this machine without the proof of it: refused before anything is written.
    if (known && (*known)[1] == "1" && !login.isHome) return {};

    // Needed even if the name is known, because wasKnown in the answer depends on it.
    const std::optional<int64_t> before = FindOfBefore(login);
    const bool isNew = !known && !before;
    // The present name goes before older ones; only if neither leads to an account is one made.
    const int64_t user = known ? std::stoll((*known)[0]) : before ? *before : MakeAccount();
    const auto keep = [&](const std::string& hash) {
        // A name already there keeps its user, `home` and `server`; IGNORE changes nothing in it.
        _database.Run("INSERT OR IGNORE INTO names (name, user, home, server) VALUES (?, ?, ?, ?)",
            {hash, user, int64_t(login.isHome), _server});
    };
    keep(name);
    // Kept as a name of this machine, so that a copy of the game that comes from elsewhere under
    // it is refused by the check above.
    if (!login.asGuest.empty()) keep(Hash(login.asGuest));
    // Now that a guest is known here, what he told the other server opens his account no more, whoever repeats it.
    if (!login.isHome) _database.Run("UPDATE names SET server = ? WHERE user = ? AND NOT home", {_server, user});
    // An account has one valid token. From here on FindByToken no longer finds the one before,
    // while Remembers still does.
    _database.Run("UPDATE accounts SET token = ? WHERE user = ?", {Hash(token), user});
    // The row may exist already, made by the trigger for a first text and still without an
    // address. An address once set stays, whatever later sign-ins bring.
    _database.Run(
        "INSERT INTO sizes (user, address) VALUES (?, ?)"
        " ON CONFLICT (user) DO UPDATE SET address = IFNULL(address, excluded.address)",
        {user, login.address});
    Begin(user, token, login.goesOnFrom);
    return Entry{user, isNew, before == user, token};
}
// Only this machine's games find its own players, and those of a time when every server heard the same name. A guest is
// found by what he told the server of which this one is a copy, and never by what he tells this one: its hash, which
// other copies hear, must not open his account.
std::optional<int64_t> Accounts::FindOfBefore(const Login& login) {
    // These are hashes already, so they are compared as they come. The first one that leads to an
    // account decides.
    for (const std::string& hash : login.before) {
        auto known = login.isHome
            ? _database.First("SELECT user FROM names WHERE name = ? AND home", {hash})
            : _database.First("SELECT user FROM names WHERE name = ? AND NOT home AND server <> ?", {hash, _server});
        if (!known && login.isHome) known = _database.First("SELECT user FROM accounts WHERE account = ?", {hash});
        if (known) return std::stoll((*known)[0]);
    }
    return {};
}
// Takes the larger of firstUser and the highest number ever given plus one. Without a row in
// sqlite_sequence that is MAX(100001, 0 + 1) = 100001, and the next account gets 100002.
int64_t Accounts::MakeAccount() {
    constexpr int64_t firstUser = 100001;
    _database.Run(
        "INSERT INTO accounts (user) VALUES"
        " ((SELECT MAX(?, IFNULL((SELECT seq FROM sqlite_sequence WHERE name = 'accounts'), 0) + 1)))",
        {firstUser});
    return _database.LastId();
}

// --- Whose changes hold

void Accounts::Begin(int64_t user, const std::string& token, const std::vector<std::string>& goesOnFrom) {
    constexpr int64_t most = 100;  // of each account; what is older no longer holds
    // Inserted without a line, as its own number may have to become the line. With `changed` 0 it
    // can't stand in the way of the search below.
    _database.Run("INSERT INTO sign_ins (user, token, changed) VALUES (?, ?, 0)", {user, Hash(token)});
    const int64_t number = _database.LastId();
    std::optional<Database::Row> line;
    const std::string unlessOthersChanged =
        "SELECT line FROM sign_ins AS last WHERE user = ? AND token = ?"
        " AND NOT EXISTS (SELECT * FROM sign_ins WHERE user = last.user AND number > last.number AND changed)";
    for (auto earlier = goesOnFrom.begin(); !line && earlier != goesOnFrom.end(); ++earlier)
        line = _database.First(unlessOthersChanged, {user, Hash(*earlier)});
    _database.Run("UPDATE sign_ins SET line = ? WHERE number = ?", {line ? std::stoll((*line)[0]) : number, number});
    // OFFSET 100 finds the 101st newest, which goes with all older ones. With fewer there is none,
    // and a comparison with NULL deletes nothing.
    _database.Run(
        "DELETE FROM sign_ins WHERE user = ? AND number <="
        " (SELECT number FROM sign_ins WHERE user = ? ORDER BY number DESC LIMIT 1 OFFSET ?)",
        {user, user, most});
}
// Both must be in one line, as Begin has assigned them. An earlier sign-in that is unknown, or
// deleted as too old, holds no more; without the check of `line` two unknown ones would count as
// equal.
bool Accounts::StillHolds(int64_t user, const std::string& earlier, const std::string& token) {
    const auto lineOf = [&](const std::string& signIn) {
        return _database.First("SELECT line FROM sign_ins WHERE user = ? AND token = ?", {user, Hash(signIn)});
    };
    const auto line = lineOf(earlier);
    return line && line == lineOf(token);
}
void Accounts::NoteChange(const std::string& token) {
    // Only the first change of a sign-in writes; later ones find no row with 0.
    _database.Run("UPDATE sign_ins SET changed = 1 WHERE token = ? AND changed = 0", {Hash(token)});
}

// --- What is kept

std::optional<int64_t> Accounts::FindByToken(const std::string& token) {
    if (token.empty()) return {};
    const auto found = _database.First("SELECT user FROM accounts WHERE token = ?", {Hash(token)});
    return found ? std::optional<int64_t>(std::stoll((*found)[0])) : std::nullopt;
}
// Looks among the recorded sign-ins, not at the one valid token. So Backend::Look can tell a
// replaced sign-in from an unknown one.
bool Accounts::Remembers(const std::string& token) {
    return bool(_database.First("SELECT user FROM sign_ins WHERE token = ?", {Hash(token)}));
}
bool Accounts::Exists(int64_t user) {
    return bool(_database.First("SELECT user FROM accounts WHERE user = ?", {user}));
}
bool Accounts::IsHosts(int64_t user) {
    return bool(_database.First("SELECT user FROM names WHERE user = ? AND home", {user}));
}

// Friendships keeps each friend under his number.
static const std::string letIn =
    "(SELECT user FROM names WHERE home UNION SELECT user FROM kept WHERE name = 'let in' UNION"
    " SELECT number FROM kept WHERE name = 'friends' AND json_extract(text, '$.State') = 3"
    " AND user IN (SELECT user FROM names WHERE home))";
// A friendship counts only if an account of this machine keeps it, so a stranger can't let himself
// in by what he keeps himself. The query answers one row in any case, 1 or 0.
bool Accounts::IsLetIn(int64_t user) { return (*_database.First("SELECT ? IN " + letIn, {user}))[0] == "1"; }

// What others keep under his number stays; ClearOfAll removes such entries, one name at a time.
void Accounts::Delete(int64_t user) {
    _database.Run("DELETE FROM accounts WHERE user = ?", {user});
    for (const char* const table : {"kept", "names", "sign_ins", "sizes"})
        _database.Run(std::string("DELETE FROM ") + table + " WHERE user = ?", {user});
}

std::optional<std::string> Accounts::Read(int64_t user, const std::string& name, int64_t number) {
    const auto found =
        _database.First("SELECT text FROM kept WHERE user = ? AND name = ? AND number = ?", {user, name, number});
    return found ? std::optional((*found)[0]) : std::nullopt;
}
std::optional<int64_t> Accounts::Find(int64_t user, const std::string& name, const std::string& text) {
    const auto found =
        _database.First("SELECT number FROM kept WHERE user = ? AND name = ? AND text = ?", {user, name, text});
    return found ? std::optional<int64_t>(std::stoll((*found)[0])) : std::nullopt;
}
// Without a user the number has to be unique among all players, as those from Add are; otherwise
// it is open whose text comes.
std::optional<std::string> Accounts::ReadOfAnybody(const std::string& name, int64_t number) {
    const auto found = _database.First("SELECT text FROM kept WHERE name = ? AND number = ?", {name, number});
    return found ? std::optional((*found)[0]) : std::nullopt;
}
std::vector<std::string> Accounts::ReadAll(int64_t user, const std::string& name) {
    std::vector<std::string> texts;
    const auto rows = _database.Run("SELECT text FROM kept WHERE user = ? AND name = ? ORDER BY place", {user, name});
    for (const Database::Row& row : rows) texts.push_back(row[0]);
    return texts;
}
// A replaced text keeps its row and so its place in ReadAll.
void Accounts::Write(int64_t user, const std::string& name, const std::string& text, int64_t number) {
    _database.Run(
        "INSERT INTO kept (user, name, number, text) VALUES (?, ?, ?, ?)"
        " ON CONFLICT (user, name, number) DO UPDATE SET text = excluded.text",
        {user, name, number, text});
}
int64_t Accounts::Add(int64_t user, const std::string& name, const std::string& text) {
    // Its place, which nothing else ever gets, whatever numbers others have written.
    const auto last = _database.First("SELECT seq FROM sqlite_sequence WHERE name = 'kept'");
    // Before the first insert there is no row, hence 1. With 41 there the answer is 42, and the
    // insert raises the count, so the next call gets a higher one. Nothing may be inserted between
    // this reading and Write: the caller's transaction sees to that.
    const int64_t number = last ? std::stoll((*last)[0]) + 1 : 1;
    Write(user, name, text, number);
    return number;
}
void Accounts::Clear(int64_t user, const std::string& name) {
    _database.Run("DELETE FROM kept WHERE user = ? AND name = ?", {user, name});
}
void Accounts::Clear(int64_t user, const std::string& name, int64_t number) {
    _database.Run("DELETE FROM kept WHERE user = ? AND name = ? AND number = ?", {user, name, number});
}
void Accounts::ClearOfAll(const std::string& name, int64_t number) {
    _database.Run("DELETE FROM kept WHERE name = ? AND number = ?", {name, number});
}
// Counts and adds up from the newest back. With at most 3 texts and 100 bytes, sizes of 40, 50, 30
// and 10 add up to 40, 90, 120 and 130: the first two stay. As the sums only grow, no older text
// outlives a newer one. A newest text that is too long by itself goes too. Only the texts count
// here, without what `sizes` adds for each.
void Accounts::KeepLast(int64_t user, const std::string& name, int count, int64_t bytes) {
    _database.Run(
        "DELETE FROM kept WHERE place IN (SELECT place FROM"
        " (SELECT place, COUNT(*) OVER newest AS count, SUM(LENGTH(CAST(text AS BLOB))) OVER newest AS bytes"
        " FROM kept WHERE user = ? AND name = ? WINDOW newest AS (ORDER BY place DESC)) WHERE count > ? OR bytes > ?)",
        {user, name, count, bytes});
}
// Puts the entry behind all others of the table. Name and number may fit one row at most, since
// two can't share a place.
void Accounts::Renew(const std::string& name, int64_t number) {
    _database.Run(
        "UPDATE kept SET place = (SELECT MAX(place) + 1 FROM kept) WHERE name = ? AND number = ?", {name, number});
}
int64_t Accounts::SizeOf(int64_t user) {
    const auto size = _database.First("SELECT bytes FROM sizes WHERE user = ?", {user});
    return size ? std::stoll((*size)[0]) : 0;
}
// Built from letIn when the program starts, so it must stay below it: within a file such values
// are made in the order in which they stand.
static const std::string sizeOfStrangers = "SELECT IFNULL(SUM(bytes), 0) FROM sizes WHERE user NOT IN " + letIn;
int64_t Accounts::SizeOfStrangers() { return std::stoll((*_database.First(sizeOfStrangers))[0]); }
// If he is a stranger, his own bytes are in the sum. Without a known address the comparison is
// with NULL, fits nobody, and the answer is 0.
int64_t Accounts::SizeOfNeighbors(int64_t user) {
    const std::string fromThere = " AND address = (SELECT address FROM sizes WHERE user = ?)";
    return std::stoll((*_database.First(sizeOfStrangers + fromThere, {user}))[0]);
}

// --- Tables of scores

// Of equal ones whoever came first stands above. The host's own have no address.
static const std::string counted =
    "(SELECT * FROM (SELECT kept.user, number, place, IFNULL(address, '') AS address,"
    " ROW_NUMBER() OVER (PARTITION BY address ORDER BY number DESC, place) AS nth"
    " FROM kept LEFT JOIN sizes USING (user) WHERE name = ?) WHERE nth <= 2 OR address = '')";
// Ranks are given after `counted` has chosen: if one address has 90, 80 and 70 and another 75, the
// 70 drops out and 75 is third. Equal points share a place: 90, 80, 80, 70 stand at 1, 2, 2, 4.
std::vector<Accounts::Points> Accounts::Best(const std::string& name, int count) {
    std::vector<Points> best;
    const std::string ranked = "SELECT user, number, RANK() OVER (ORDER BY number DESC) FROM " + counted;
    for (const auto& row : _database.Run(ranked + " ORDER BY number DESC, place LIMIT ?", {name, int64_t(count)}))
        best.push_back({std::stoll(row[0]), std::stoll(row[1]), std::stoll(row[2])});
    return best;
}
// One more than the number of better ones, which agrees with RANK in Best: among 90, 80, 80, 70
// the place of 80 is 2. Points that nobody has get a place as well, 75 the fourth.
int64_t Accounts::PlaceOf(const std::string& name, int64_t points) {
    const auto better = _database.First("SELECT COUNT(*) FROM " + counted + " WHERE number > ?", {name, points});
    return 1 + std::stoll((*better)[0]);
}
std::optional<int64_t> Accounts::PointsOf(int64_t user, const std::string& name) {
    const auto found = _database.First("SELECT MAX(number) FROM kept WHERE user = ? AND name = ?", {user, name});
    // MAX over no rows still answers a row, with NULL in it, so the row alone doesn't prove that
    // there are points.
    return found && !(*found)[0].empty() ? std::optional<int64_t>(std::stoll((*found)[0])) : std::nullopt;
}
