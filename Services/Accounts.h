#pragma once
#include "Dal/Marrow/Common/Account.h"
#include "Database.h"

// The players, and all that is kept for them: texts under a
// name, and where there are many of a kind, under a number too.
class Accounts {
public:
    // The server by its public key: in a copy of the file it is another one.
    explicit Accounts(const std::string& file, std::string server = {});
    Database::Transaction Begin(const std::string& address = "") { return Database::Transaction(_database, address); }
    bool AreHeldLongFor(const std::string& address) { return _database.IsHeldLongFor(address); }

    struct Login {
        std::string name;                     // by which only the player himself and we know him
        std::vector<std::string> before;      // hashes of names by which he was known before
        std::vector<std::string> goesOnFrom;  // the token of the sign-in that this game had here last, or several
        bool isHome = false;                  // his game runs on this machine
        std::string asGuest;                  // the name that a copy of it would have if it came from elsewhere
        std::string address;                  // from which a guest comes
    };
    struct Entry {
        int64_t user;
        bool isNew, wasKnown;  // wasKnown: by one of the names of before
        std::string token;
    };
    // Whoever comes for the first time gets an account. The token of the sign-in before no longer holds. None for the
    // copy of a game of this machine that comes from elsewhere.
    std::optional<Entry> SignIn(const Login& login);
    std::optional<int64_t> FindByToken(const std::string& token);
    // Whether it is that of a sign-in, perhaps not the last one, of an account that is still there.
    bool Remembers(const std::string& token);
    // Whether what was made under an earlier sign-in still holds
    // under this one: no other game has changed the account since.
    bool StillHolds(int64_t user, const std::string& earlier, const std::string& token);
    void NoteChange(const std::string& token);  // made by that sign-in
    int CountChanges() { return _database.CountChanges(); }
    bool Exists(int64_t user);
    bool IsHosts(int64_t user);  // of a game of this machine, which has proved it: nobody else can sign in as he
    // The host has let him in, or he is the host's friend or himself of this machine: everybody else is a stranger.
    bool IsLetIn(int64_t user);
    void Delete(int64_t user);

    std::optional<std::string> Read(int64_t user, const std::string& name, int64_t number = 0);
    std::optional<int64_t> Find(int64_t user, const std::string& name, const std::string& text);  // its number
    std::optional<std::string> ReadOfAnybody(const std::string& name, int64_t number = 0);
    std::vector<std::string> ReadAll(int64_t user, const std::string& name);  // in the order in which they first came
    void Write(int64_t user, const std::string& name, const std::string& text, int64_t number = 0);
    // Answers its number, which nothing added before has had.
    int64_t Add(int64_t user, const std::string& name, const std::string& text);
    void Clear(int64_t user, const std::string& name);
    void Clear(int64_t user, const std::string& name, int64_t number);
    void ClearOfAll(const std::string& name, int64_t number);
    void KeepLast(int64_t user, const std::string& name, int count, int64_t bytes);  // and clear those that came before
    void Renew(const std::string& name, int64_t number);                             // as if it had come only now
    // In bytes: of all that is kept for him, for all strangers, and
    // for those of them who came first from the same address as he.
    int64_t SizeOf(int64_t user);
    int64_t SizeOfStrangers();
    int64_t SizeOfNeighbors(int64_t user);

    // Where the numbers under a name are the players' points, and each player has one: the best of all, and the place
    // that so many points reach. An account costs nothing, so of those who come from one address only the best two
    // count; of the host's own games all do.
    struct Points {
        int64_t user, points, place;
    };
    std::vector<Points> Best(const std::string& name, int count);
    int64_t PlaceOf(const std::string& name, int64_t points);
    std::optional<int64_t> PointsOf(int64_t user, const std::string& name);

private:
    std::optional<int64_t> FindOfBefore(const Login& login);
    int64_t MakeAccount();
    void Begin(int64_t user, const std::string& token, const std::vector<std::string>& goesOnFrom);

    void BeginToMeasure();
    int64_t FormOfFile();
    void HashOldAccounts();
    void WipeOldAccounts();

    Database _database;
    const std::string _server;
};
