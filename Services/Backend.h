#pragma once
#include <atomic>
#include <functional>
#include <map>

#include "Accounts.h"
#include "Complaints.h"
#include "DailyLimits.h"
#include "Dal/DAL/ServerKey.h"
#include "Dal/Marrow/Common/Account.h"
#include "Dal/Marrow/Common/Request.h"
#include "Dal/Marrow/Common/Response.h"
#include "Engine/Data/Json.h"
#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"
#include "Exchange.h"
#include "Friendships.h"
#include "Rooms/Tickets.h"
#include "Sessions.h"

// Answers the game's calls. What each route does stands in Routes.cpp, and in
// Belongings.cpp if it is about what is kept of a player; here is what all have in common:
// who asks, one transaction for each request, and a clean error for whatever is wrong.
class Backend {
public:
    // By their key it knows the games that run on this machine.
    explicit Backend(const std::string& file, std::optional<DAL::ServerKey> key = {});
    std::string version;  // of the game to which it belongs, for all who come
    // Whether it answers this, if only that there is no such route.
    static bool IsRoute(const std::string& path) { return path.starts_with("api/"); }
    std::vector<std::string> Paths() const;
    Answer Call(const Request& request);
    // What has become of the sign-in with this token, for whoever asks from there.
    Sessions::SignIn Look(const std::string& token, const std::string& address);
    // From now on api/time answers as if it were this date and time; nothing else changes.
    void SetTime(const DateTime& time) { _clockAhead = time - DateTime::Universal(); }
    // The accounts are damaged, and the next start brings them back as
    // they were before: what is changed until then waits with the players.
    void KeepNothingMore() { _areDamaged = true; }

private:
    using ErrorCode = Marrow::Enums::ErrorCode;
    struct Refusal {
        ErrorCode error;
    };
    struct NoRoomForStrangers {};
    struct NoTimeNow {};
    struct Caller {
        int64_t user = 0;
        const Request& request;
        const Json data = ReadData(request);  // the JSON text of the form, read before anybody has to wait for that
        // As the record that it has to be.
        template <class T>
        T Data() const {
            return data.IsObject() ? As<T>(data) : throw Refusal{ErrorCode::NotCorrectParams};
        }
        // What it brings as "Value". Without one there is nothing that could take the place of what is kept.
        template <class T>
        T Single() const {
            return data.Has("Value") ? As<T>(data["Value"]) : throw Refusal{ErrorCode::NotCorrectParams};
        }
        // The list that it brings as "Items".
        template <class T>
        std::vector<T> List() const {
            // Several times what anybody owns of a kind; nobody else is served while they are written.
            constexpr size_t most = 2'000;
            const Json list = data["Items"];
            const bool isList = data.IsObject() && (list.IsList() || list.IsNull());
            if (!isList || list.Size() > most) throw Refusal{ErrorCode::NotCorrectParams};
            std::vector<T> items;
            for (size_t i = 0; i < list.Size(); i++) items.push_back(As<T>(list[i]));
            return items;
        }
        template <class T>
        T Number(const std::string& field) const {
            try {
                return Value(request.Field(field)).As<T>();
            } catch (const BadValue&) {
                throw Refusal{ErrorCode::NotCorrectParams};
            }
        }

    private:
        static Json ReadData(const Request& request);
        template <class T>
        static T As(const Json& json) {
            // Else anything would do as a text, and null as anything.
            constexpr bool isText = std::same_as<T, std::string> || std::same_as<T, std::optional<std::string>>;
            if (json.IsNull() ? !IsOptional<T> : isText && !json.IsText()) throw Refusal{ErrorCode::NotCorrectParams};
            T value{};
            try {
                TypeOf<T>().ReadJson(&value, json);
            } catch (const std::exception&) {
                throw Refusal{ErrorCode::NotCorrectParams};
            }
            return value;
        }
    };
    // Of who asks: nothing, that the account is his, or that he may change it now.
    enum class Proof { Nothing, Owner, Token };
    using Deed = std::function<std::string(const Caller&)>;

    int64_t Prove(Proof proof, const Request& request);  // who asks; fails with a refusal
    // Changes that are true only together come one by one. They
    // are kept until the last one is there, and then made at once.
    std::string Change(const Deed& deed, const Caller& caller);
    std::string KeepForLater(const Caller& caller, int part, const std::string& whole);
    std::string MakeAll(const Deed& last, const Caller& caller, int count, const std::string& whole);
    Accounts::Login ReadLogin(const std::string& name, const Request& request) const;

    // An account costs nothing, so whatever others have to bear is counted for the address
    // behind which accounts are made: "complaints from 192.168.0.7". The host's own games
    // have no such limit. Fails with that error; what the request has done is undone then.
    void CheckLimit(const std::string& deeds, int mostInADay, ErrorCode error);
    void TellHost(const std::string& refused);

    void AddRoutes();
    void AddAccount();
    void AddProfile();
    void AddBelongings();
    void AddProgress();
    void AddBattles();
    void AddGameService();
    void AddMaps();
    void AddFriends();
    void AddComplaints();
    void AddNewsAndPurchases();
    void Add(const std::string& path, Proof proof, Deed deed) { _routes[path] = {proof, std::move(deed)}; }

    // --- Kinds of things that are kept: they are set by one route, and asked for by another.
    // Many, by their number. What comes replaces what has the same number.
    template <class T>
    void List(const std::string& set, const std::string& get, const std::string& name, std::vector<T> first = {});
    // One, as "Value".
    template <class T>
    void Single(const std::string& set, const std::string& get, const std::string& name, T first = {});
    // A number that comes as a field of the form.
    void Amount(const std::string& set, const std::string& get, const std::string& name, int first = 0);

    // What is too long is refused: Routes.cpp says how long each text may be.
    void Write(int64_t user, const std::string& name, const std::string& text, int64_t number = 0);
    void CountWork(int entries);  // whatever takes as long as writing so many
    int64_t AddNew(int64_t user, const std::string& name, const std::string& text);
    static void CheckLength(const std::string& name, const std::string& text);
    static void CheckName(const std::string& name);        // of a player
    void CheckSize(const Caller& caller, int64_t before);  // of the whole account
    void CheckShare(const Caller& caller, int64_t size);   // of what strangers may have together
    static constexpr int64_t mostOfAccount = 10'000'000;   // bytes of all together
    template <class T>
    T Read(int64_t user, const std::string& name, T first) {
        if (const auto text = _accounts.Read(user, name)) Json::Read(*text, first);
        return first;
    }
    Marrow::Common::User::UserProfile ProfileOf(int64_t user);  // that of a new player, if he has none yet
    void KeepProfile(int64_t user, const Marrow::Common::User::UserProfile& profile);
    void WearSkin(int64_t user, int16_t skin, Marrow::Legacy::Skins::SkinType type);
    template <class T>
    static std::string Value_(const T& value) {
        return R"({"Value":)" + Json::Write(value) + R"(,"Error":0})";
    }
    template <class T>
    static std::string Items(const std::vector<T>& items) {
        std::vector<std::string> all;
        for (const T& item : items) all.push_back(Json::Write(item));
        return R"({"Items":[)" + Text::Join(all, ",") + R"(],"Error":0})";
    }
    static std::string Done() { return R"({"Error":0})"; }

    struct Route {
        Proof proof;
        Deed deed;
    };
    const Route& RouteOf(const std::string& path) const;
    std::map<std::string, Route> _routes;
    const std::optional<DAL::ServerKey> _key;
    Accounts _accounts;
    Friendships _friendships{_accounts};
    Complaints _complaints;
    DailyLimits _limits;
    // By the request that this thread answers: entries, or what takes as long.
    static inline thread_local int _written = 0;
    Tickets _tickets;
    std::atomic<TimeSpan> _clockAhead{};
    std::atomic<bool> _areDamaged = false;
    std::atomic<int64_t> _host = 0;  // the player who lets friends in
};
