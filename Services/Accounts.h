#pragma once
#include "Dal/Marrow/Common/Account.h"
#include "Database.h"

// The players, and all that is kept for them: texts under a name, and where there are many of a kind, under a number too.
class Accounts {
public:
    explicit Accounts(const std::string& file);
    Database::Transaction Begin() { return Database::Transaction(_database); }

    struct Entry {
        int64_t user;
        bool isNew;
        std::string token;
    };
    // Whoever comes for the first time gets an account. The token of the sign-in before no longer holds.
    Entry SignIn(const std::string& accountId);
    std::optional<int64_t> FindByToken(const std::string& token);
    bool Exists(int64_t user);
    void Delete(int64_t user);

    std::optional<std::string> Read(int64_t user, const std::string& name, int64_t number = 0);
    std::vector<std::string> ReadAll(int64_t user, const std::string& name);  // in the order in which they first came
    void Write(int64_t user, const std::string& name, const std::string& text, int64_t number = 0);
    int64_t Add(int64_t user, const std::string& name, const std::string& text);  // answers its number, which nothing else of that name has

private:
    int64_t FormOfFile();
    void HashOldAccounts();
    void WipeOldAccounts();

    Database _database;
};
