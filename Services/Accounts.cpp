#include "Accounts.h"

#include <sodium.h>

#include "Engine/Data/Bytes.h"
#include "Engine/Log/Log.h"

// The database knows neither accounts nor tokens themselves: whoever reads it can't act as a player.
static std::string Hash(const std::string& secret) {
    unsigned char hash[crypto_generichash_BYTES];
    crypto_generichash(hash, sizeof hash, reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), nullptr, 0);
    return Bytes::ToBase64({reinterpret_cast<const char*>(hash), sizeof hash});
}
static std::string MakeToken() {
    char bytes[32];  // 44 characters, as many as fit into the registration of a session
    randombytes_buf(bytes, sizeof bytes);
    return Bytes::ToBase64({bytes, sizeof bytes});
}

Accounts::Accounts(const std::string& file) : _database(file) {
    if (sodium_init() < 0) throw std::runtime_error("there is no source of chance");
    Database::Transaction transaction(_database);
    _database.Run("CREATE TABLE IF NOT EXISTS accounts (user INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT UNIQUE, device TEXT, token TEXT)");
    _database.Run(
        "CREATE TABLE IF NOT EXISTS kept (place INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, name TEXT, number INTEGER, text TEXT, UNIQUE (user, name, number))");
    _database.Run("CREATE INDEX IF NOT EXISTS tokens ON accounts (token)");
    _database.Run("CREATE INDEX IF NOT EXISTS numbers ON kept (name, number)");
    HashOldAccounts();
    transaction.Commit();
    WipeOldAccounts();
}

// Files of before held the accounts themselves.
enum Form { Plain, Hashed, Wiped };
int64_t Accounts::FormOfFile() { return std::stoll((*_database.First("PRAGMA user_version"))[0]); }
void Accounts::HashOldAccounts() {
    if (FormOfFile() != Plain) return;
    for (const Database::Row& row : _database.Run("SELECT user, account FROM accounts"))
        _database.Run("UPDATE accounts SET account = ?, device = NULL WHERE user = ?", {Hash(row[1]), std::stoll(row[0])});
    _database.Run("PRAGMA user_version = " + std::to_string(Hashed));
}
// What was replaced still stands in unused parts of the file.
void Accounts::WipeOldAccounts() {
    if (FormOfFile() != Hashed) return;
    try {
        _database.Run("VACUUM");
        _database.Run("PRAGMA wal_checkpoint(TRUNCATE)");
        _database.Run("PRAGMA user_version = " + std::to_string(Wiped));
    } catch (const std::exception& error) {
        Log::Error(std::string("The next start will wipe what is left of old accounts: ") + error.what());
    }
}

Accounts::Entry Accounts::SignIn(const std::string& accountId) {
    constexpr int64_t firstUser = 100001;
    const std::string token = MakeToken(), account = Hash(accountId);
    if (const auto known = _database.First("SELECT user FROM accounts WHERE account = ?", {account})) {
        _database.Run("UPDATE accounts SET token = ? WHERE account = ?", {Hash(token), account});
        return {std::stoll((*known)[0]), false, token};
    }
    _database.Run("INSERT INTO accounts (user, account, token) VALUES ((SELECT MAX(?, IFNULL((SELECT seq FROM sqlite_sequence WHERE name = 'accounts'), 0) + 1)), ?, ?)",
        {firstUser, account, Hash(token)});
    return {_database.LastId(), true, token};
}

std::optional<int64_t> Accounts::FindByToken(const std::string& token) {
    const auto found = token.empty() ? std::nullopt : _database.First("SELECT user FROM accounts WHERE token = ?", {Hash(token)});
    return found ? std::optional<int64_t>(std::stoll((*found)[0])) : std::nullopt;
}
bool Accounts::Exists(int64_t user) { return bool(_database.First("SELECT user FROM accounts WHERE user = ?", {user})); }
void Accounts::Delete(int64_t user) {
    _database.Run("DELETE FROM accounts WHERE user = ?", {user});
    _database.Run("DELETE FROM kept WHERE user = ?", {user});
}

std::optional<std::string> Accounts::Read(int64_t user, const std::string& name, int64_t number) {
    const auto found = _database.First("SELECT text FROM kept WHERE user = ? AND name = ? AND number = ?", {user, name, number});
    return found ? std::optional((*found)[0]) : std::nullopt;
}
std::vector<std::string> Accounts::ReadAll(int64_t user, const std::string& name) {
    std::vector<std::string> texts;
    for (const Database::Row& row : _database.Run("SELECT text FROM kept WHERE user = ? AND name = ? ORDER BY place", {user, name})) texts.push_back(row[0]);
    return texts;
}
void Accounts::Write(int64_t user, const std::string& name, const std::string& text, int64_t number) {
    _database.Run("INSERT INTO kept (user, name, number, text) VALUES (?, ?, ?, ?) ON CONFLICT (user, name, number) DO UPDATE SET text = excluded.text",
        {user, name, number, text});
}
int64_t Accounts::Add(int64_t user, const std::string& name, const std::string& text) {
    const int64_t number = std::stoll((*_database.First("SELECT IFNULL(MAX(number), 0) + 1 FROM kept WHERE name = ?", {name}))[0]);
    Write(user, name, text, number);
    return number;
}
