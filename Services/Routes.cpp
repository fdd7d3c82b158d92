/*
 * Answers the game's requests about accounts, profiles, scores, friends, complaints and purchases.
 * AddRoutes registers the paths in groups, each path with the proof it asks for and a lambda that
 * reads its fields from the Caller, loads what is kept and answers with Json. Entries are usually
 * kept through Write, which checks their length and counts the work before the account is touched.
 * A request that can't be granted ends with a thrown Refusal and its ErrorCode. Routes share
 * _accounts, _friendships and _host, the last of which is set when the host's game signs in and is
 * told to guests who sign in later.
 */
#include <algorithm>

#include "Backend.h"
#include "Content.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Dal/Marrow/Common/Friends.h"
#include "Dal/Marrow/Common/GameService.h"
#include "Dal/Marrow/Common/News.h"
#include "Dal/Marrow/Common/Purchases.h"
#include "Dal/Marrow/Common/Rooms.h"
#include "Dal/Marrow/Legacy/Progress.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Text/Text.h"

// What each call of the game does, and what a new player has.

using namespace Marrow;
using namespace Marrow::Common;
using namespace Marrow::Legacy;

static const std::string old = "api/Legacy/";  // most routes begin so

// --- How much is kept: more than the largest honest account needs, and so little that nobody fills the disk with it.
static constexpr size_t mostLettersOfName = 50;
static constexpr size_t mostOfText = 5'000;  // bytes of each, also the proof of a purchase, but for
static constexpr std::pair<const char*, size_t> longTexts[] = {
    {"painted skins", 100'000},      // one: its picture has up to 40,000 letters
    {"map", 1'000'000},              // blocks of 40,000 triangles
    {"shared maps", 1'000'000},      // the same, or a battle's loot
    {"battle royale", 100'000},      // also all blueprints
    {"achievements", 100'000},       // all of them
    {"waiting changes", 5'000'000},  // one, perhaps of many painted skins
};
// The name counts with the text, because some names carry what the game sent, such as the proof of
// a purchase. A name has to match a row of longTexts entirely to get the larger limit: "map" may
// have 1,000,000 bytes together with its name, "map 2" only 5,000.
void Backend::CheckLength(const std::string& name, const std::string& text) {
    const auto its = std::ranges::find(longTexts, name, [](const auto& one) { return std::string(one.first); });
    const size_t most = its == std::end(longTexts) ? mostOfText : its->second;
    if (name.size() + text.size() > most) throw Refusal{ErrorCode::NotCorrectParams};
}
// Games read over marks of color: "Ann[x]" is shown as "Ann". An honest one takes them out before it sends a name.
static bool HasMarks(const std::string& name) {
    // A mark needs at least one letter between its brackets: "Ann[]" passes and "Ann[x]" doesn't.
    // An opening bracket that is never closed is no mark either. Each one is tried, since a later
    // one may begin a mark where an earlier one didn't.
    for (size_t at = name.find('['); at != name.npos; at = name.find('[', at + 1))
        if (const size_t end = name.find(']', at); end != name.npos && end > at + 1) return true;
    return false;
}
void Backend::CheckName(const std::string& name) {
    // The cast matters where char is signed: the bytes of letters beyond ASCII would be negative
    // there and count as control characters.
    const auto isControl = [](char c) { return uint8_t(c) < ' ' || c == 0x7f; };  // a line break hides what follows
    if (HasMarks(name) || std::ranges::any_of(name, isControl)) throw Refusal{ErrorCode::NotCorrectParams};
    if (Text::Length(name) > mostLettersOfName) throw Refusal{ErrorCode::NotCorrectParams};
}
// Takes the size from before the change, to tell growth from the rest. An account that stays as
// large or shrinks is not held to the shares, so a player can still make room when they are full.
// The limit of a single account holds for everybody, also for those who are let in.
void Backend::CheckSize(const Caller& caller, int64_t before) {
    const int64_t size = _accounts.SizeOf(caller.user);
    if (size > mostOfAccount) throw Refusal{ErrorCode::NotCorrectParams};
    if (size > before && !_accounts.IsLetIn(caller.user)) CheckShare(caller, size);
}
// Whoever has little, as all have who only play, may go on for longer. Nothing
// is lost: the player's game keeps what is refused, and sends it again.
void Backend::CheckShare(const Caller& caller, int64_t size) {
    // With 120,000,000 bytes kept by all strangers, an account of 150,000 goes on, since its limit
    // for all is 200,000,000, while one of 300,000 is refused at 100,000,000. The share of an
    // address is asked only of accounts above 200,000; one of exactly that size still has little.
    constexpr int64_t little = 200'000, mostBehindAddress = 40'000'000;         // bytes
    constexpr int64_t mostOfAll = 100'000'000, mostWithLittle = 2 * mostOfAll;  // bytes
    const int64_t all = _accounts.SizeOfStrangers();
    const bool isAllFull = all > (size > little ? mostOfAll : mostWithLittle);
    if (!isAllFull && (size <= little || _accounts.SizeOfNeighbors(caller.user) <= mostBehindAddress)) return;
    const std::string which = isAllFull ? "strangers" : "strangers from " + caller.request.address;
    TellHost("No more room for what " + which + " keep, but for those whom you let in");
    throw NoRoomForStrangers();
}
// The count is raised before it is compared, so the entry that brings it to 20,000 still passes
// and the next is refused. Callers that write many entries at once can count them in one call.
void Backend::CountWork(int entries) {
    constexpr int most = 20'000;  // also of many changes that are made together: nobody else is served meanwhile
    if ((_written += entries) > most) throw Refusal{ErrorCode::NotCorrectParams};
}
// Both checks throw before the account is touched. The number tells apart entries of the same
// name, as with the places of achievements.
void Backend::Write(int64_t user, const std::string& name, const std::string& text, int64_t number) {
    CheckLength(name, text);
    CountWork(1);
    _accounts.Write(user, name, text, number);
}
// For entries that gather under one name, as purchases do, which are later read together with
// ReadAll. It checks the length like Write but doesn't count toward CountWork.
int64_t Backend::AddNew(int64_t user, const std::string& name, const std::string& text) {
    CheckLength(name, text);
    return _accounts.Add(user, name, text);
}

// Also stands in for a profile that isn't kept yet. LastNewGame is then the moment of asking and
// would differ each time, which is why signing in stores the profile of a new player at once.
static User::UserProfile NewProfile() {
    User::UserProfile profile;
    profile.Coins = 50;
    profile.Energy = 10;
    profile.Level = 1;
    profile.LastNewGame = DateTime::Universal();
    return profile;
}
// Never fails for want of a profile: a number that belongs to nobody gets a new player's values
// too. Where that matters, the caller has to ask _accounts.Exists first.
User::UserProfile Backend::ProfileOf(int64_t user) { return Read(user, "profile", NewProfile()); }
void Backend::KeepProfile(int64_t user, const User::UserProfile& profile) {
    Write(user, "profile", Json::Write(profile));
}

// The groups only register their routes here; nothing is read or written for a player until a
// request comes.
void Backend::AddRoutes() {
    AddAccount();
    AddProfile();
    AddBelongings();
    AddProgress();
    AddBattles();
    AddGameService();
    AddMaps();
    AddFriends();
    AddComplaints();
    AddNewsAndPurchases();
}

void Backend::AddAccount() {
    Add("api/time", Proof::Nothing, [this](const Caller&) { return PrintText(DateTime::Universal() + _clockAhead); });
    // It can't ask for proof, since this is where the game gets its token. Logins from elsewhere
    // may be turned away for a time, and that is checked before SignIn, so a refused one doesn't
    // reach the accounts.
    Add("api/Account/Authorization", Proof::Nothing, [this](const Caller& caller) {
        const auto request = caller.Data<Account::AuthorizationRequest>();
        if (request.AccountUid.empty()) throw Refusal{ErrorCode::NotCorrectParams};
        const Accounts::Login login = ReadLogin(request.AccountUid, caller.request);
        if (!login.isHome && _accounts.AreHeldLongFor(login.address)) throw NoTimeNow{};
        const std::optional<Accounts::Entry> known = _accounts.SignIn(login);
        if (!known) throw Refusal{ErrorCode::AccountOfHost};
        const Accounts::Entry& entry = *known;
        // Eight guests behind one address may each bring fourteen partners, and each of these has an account.
        constexpr int mostNewPlayers = 150;
        if (entry.isNew && !login.isHome)
            CheckLimit("new players from " + login.address, mostNewPlayers, ErrorCode::TooManyNewPlayers);
        // Has to come before the answer is filled: MadeAt is read back from the kept profile, and
        // would otherwise be that of an empty one.
        if (entry.isNew) KeepProfile(entry.user, NewProfile());
        Account::AuthorizationResponse response;
        response.Error = ErrorCode::NotError;
        response.UserId = entry.user;
        response.Token = entry.token;
        response.VersionId = 1;
        response.LastEnter = DateTime::Universal();
        response.MadeAt = Read(entry.user, "profile", User::UserProfile()).LastNewGame;
        response.IsNewUser = response.IsNewAccount = response.IsNewDevice = entry.isNew;
        response.IsMigratedNow = entry.wasKnown;
        // Only a login from home that carries the note makes its player the host. Guests who
        // signed in earlier were told of none, and learn of him when they sign in again.
        if (login.isHome && caller.request.Note(DAL::Notes::LetsFriendsIn) == "1") _host = entry.user;
        if (!login.isHome && _host) {
            response.HostId = _host;
            response.HostName = ProfileOf(_host).Name;
        }
        return Json::Write(response);
    });
    // The name and whether he is the host's are sealed into the ticket as they are now, so a later
    // change of name shows only with the next ticket. The ticket and key are raw bytes and go as
    // Base64 to fit into the text of the answer.
    Add("api/Rooms/Enter", Proof::Token, [this](const Caller& caller) {
        const std::string name = ProfileOf(caller.user).Name;
        const Tickets::Ticket ticket = _tickets.Write({caller.user, name, _accounts.IsHosts(caller.user)});
        return Value_(Rooms::Admission{Bytes::ToBase64(ticket.text), Bytes::ToBase64(ticket.key), version});
    });
    // The code is made when it is first asked for and kept, so later requests give the same one
    // and an address that was opened before goes on working.
    Add("api/UserData/DeleteGuid/Get", Proof::Owner, [this](const Caller& caller) {
        Profiles::UserDelete known = Read(caller.user, "delete", Profiles::UserDelete());
        if (known.SystemGuid.IsEmpty()) Write(caller.user, "delete", Json::Write(known = {Guid::Make()}));
        return Value_(known);
    });
    // The page that the game's options open asks for it: its address holds the code, which only the player knows.
    Add("api/UserData/Delete", Proof::Nothing, [this](const Caller& caller) {
        const auto user = caller.Number<int64_t>("ad");
        const Guid code = Read(user, "delete", Profiles::UserDelete()).SystemGuid;
        // An account that never asked for a code has an empty one. It is refused by itself, or
        // else the printed form of an empty Guid would open every such account.
        if (code.IsEmpty() || code.Print() != caller.request.Field("guid")) throw Refusal{ErrorCode::UserNotExist};
        _friendships.EndAll(user);
        _accounts.Delete(user);
        return Done();
    });
}

void Backend::AddProfile() {
    Add("api/UserData/Profile/Get", Proof::Owner,
        [this](const Caller& caller) { return Value_(ProfileOf(caller.user)); });
    // Sets one number of the profile: the whole of it is read, one field is changed, and all is
    // written back. A type that isn't listed throws before anything is kept.
    Add(old + "UserData/Num/Set", Proof::Token, [this](const Caller& caller) {
        using Field = DAL::Legacy::UserAPI::FieldType;
        auto profile = ProfileOf(caller.user);
        const int value = caller.Number<int>("val");
        // For the fields of one byte. Without the check 256 would be stored as 0 and 300 as 44.
        const auto small = [&] {
            return value >= 0 && value <= 255 ? uint8_t(value) : throw Refusal{ErrorCode::NotCorrectParams};
        };
        switch (Field(caller.Number<int>("type"))) {
            case Field::Rate:
                profile.Rate = value;
                break;
            case Field::Coins:
                profile.Coins = value;
                break;
            case Field::Energy:
                profile.Energy = value;
                break;
            case Field::Keys:
                profile.Keys = value;
                break;
            case Field::TrainingState:
                profile.TrainingState = small();
                break;
            case Field::Level:
                profile.Level = small();
                break;
            case Field::AnalyticsTutorial:
                break;  // only for the makers' counts
            case Field::Score:
                profile.Score = value;
                break;
            default:
                throw Refusal{ErrorCode::NotCorrectParams};
        }
        KeepProfile(caller.user, profile);
        return Done();
    });
    Add("api/UserData/Name/Set", Proof::Token, [this](const Caller& caller) {
        auto profile = ProfileOf(caller.user);
        const std::string name = caller.request.Field("val");
        if (name.empty()) throw Refusal{ErrorCode::NotCorrectParams};
        CheckName(name);
        // The first one is none, nor one that was only sent again.
        const bool isChange = !profile.Name.empty() && name != profile.Name;
        // The count stays at 255 instead of beginning again at 0, which a byte would do after
        // that.
        if (isChange) profile.NameChanged = uint8_t(std::min(profile.NameChanged + 1, 255));
        profile.Name = name;
        KeepProfile(caller.user, profile);
        return Done();
    });
    Add("api/User/Setup", Proof::Token, [this](const Caller& caller) {
        const auto setup = caller.Single<User::SetupInfo>();
        auto profile = ProfileOf(caller.user);
        CheckName(setup.Name);
        // An empty name passes CheckName and leaves the one he has. The gender is set either way.
        if (!setup.Name.empty()) profile.Name = setup.Name;
        profile.Gender = setup.Gender;
        KeepProfile(caller.user, profile);
        // A SkinId of 0 means that none was chosen, and what he wears stays.
        if (setup.SkinId) WearSkin(caller.user, setup.SkinId, setup.SkinType);
        return Done();
    });
    // There are no tiers to tell, so the list is empty for everybody.
    Add("api/User/GetAdsTier", Proof::Owner, [](const Caller&) { return Items<Ads::AdsNumber>({}); });
}

void Backend::AddGameService() {
    Add("api/GameService/SignIn", Proof::Owner, [this](const Caller& caller) {
        const std::string name = ProfileOf(caller.user).Name;
        return Value_(GameService::Player{std::to_string(caller.user), name});
    });
    // The place in the list is what gets stored, for achievements as well as tables. New names
    // therefore belong at the end: one put in the middle would move those behind it, and players
    // would have other achievements than they earned. An unknown name is refused.
    const auto placeIn = [](const auto& names, const std::string& name) {
        const auto found = std::ranges::find(names, name, [](const char* one) { return std::string(one); });
        return found == std::end(names) ? throw Refusal{ErrorCode::ItemNotExist} : int64_t(found - names);
    };
    Add("api/GameService/Unlock", Proof::Token, [this, placeIn](const Caller& caller) {
        // All places are looked up before the first is written, so one unknown achievement refuses
        // the whole list and unlocks none of it. Unlocking one again writes the same entry.
        std::vector<int64_t> places;
        for (const auto& one : caller.List<GameService::Achievement>())
            places.push_back(placeIn(GameService::Achievements, one.Id));
        for (const int64_t place : places) Write(caller.user, "unlocked", "1", place);
        return Done();
    });
    Add("api/GameService/Achievements", Proof::Owner, [this, placeIn](const Caller& caller) {
        std::vector<GameService::Achievement> all;
        for (const char* const id : GameService::Achievements) {
            const auto unlocked = _accounts.Read(caller.user, "unlocked", placeIn(GameService::Achievements, id));
            all.push_back({id, unlocked.has_value()});
        }
        return Items(all);
    });
    // It is no change of the account, which other games of the player
    // would have to know: only the best one counts, whoever tells it.
    const auto tableOf = [placeIn](const Caller& caller) {
        return "scores " + std::to_string(placeIn(GameService::Tables, caller.request.Field("table")));
    };
    Add("api/GameService/Score", Proof::Owner, [this, tableOf](const Caller& caller) {
        // 75 waves of the arena; with its pauses they take more than an hour without a fall.
        constexpr int most = 1'000'000;
        const std::string table = tableOf(caller);
        const int points = caller.Number<int>("points");
        if (points <= 0 || points > most) throw Refusal{ErrorCode::NotCorrectParams};
        // The player's game tells it again once he has one.
        const bool isNameless = ProfileOf(caller.user).Name.empty();
        // Who has no points yet counts as having 0, so his first score is kept. An equal one isn't
        // better and changes nothing. The game hears the same answer in each case and needn't tell
        // whether it was kept.
        if (isNameless || points <= _accounts.PointsOf(caller.user, table).value_or(0)) return Done();
        // The points are the number of the entry, with an empty text. Writing 500 after 300 would
        // leave both, so the old entry goes first.
        _accounts.Clear(caller.user, table);
        Write(caller.user, table, "", points);
        return Done();
    });
    Add("api/GameService/Scores", Proof::Owner, [this, tableOf](const Caller& caller) {
        const std::string table = tableOf(caller);
        std::vector<Accounts::Points> best = _accounts.Best(table, GameService::ShownScores);
        const std::optional<int64_t> own = _accounts.PointsOf(caller.user, table);
        // The player always sees his own row if he has points. When the list is full, its last row
        // gives way to his: with ten shown and him in place 37, the tenth is dropped and his
        // follows the ninth, still with place 37. A list that isn't full just grows by his.
        if (own && !std::ranges::count(best, caller.user, &Accounts::Points::user)) {
            if (best.size() == GameService::ShownScores) best.pop_back();
            best.push_back({caller.user, *own, _accounts.PlaceOf(table, *own)});
        }
        std::vector<GameService::Score> shown;
        for (const auto& [user, points, place] : best) {
            const std::string name = ProfileOf(user).Name;
            // The cast loses nothing, since no more than 1,000,000 points are taken.
            shown.push_back({int32_t(place), name, int32_t(points), user == caller.user});
        }
        return Items(shown);
    });
}

void Backend::AddFriends() {
    Add("api/Friend/Get", Proof::Owner, [this](const Caller& caller) { return Items(_friendships.Of(caller.user)); });
    Add("api/Friend/Get/Alone", Proof::Owner, [this](const Caller& caller) {
        Friends::FriendFat one;
        one.Id = caller.Number<int64_t>("friendId");
        // Asked first, because ProfileOf would show a new player's profile for a number that
        // nobody has.
        if (!_accounts.Exists(one.Id)) throw Refusal{ErrorCode::UserNotExist};
        const auto profile = ProfileOf(one.Id);
        one.State = _friendships.Between(caller.user, one.Id);
        one.Name = profile.Name;
        one.Level = profile.Level;
        one.Score = profile.Score;
        // A friend looks to others as his own game hears it.
        const auto tell = [&](const std::string& route, auto answer) {
            const ::Request asked{old + route, {}};
            Json::Read(RouteOf(asked.path).deed({one.Id, asked}), answer);
            return answer;
        };
        const auto worn = tell("Skins/Used/Get", Skins::SkinCurrentResponse());
        one.SkinId = worn.SkinId;
        one.SkinType = int16_t(worn.Type);
        one.WeaponUsed = tell("Weapons/Used/Get", AloneValueResponse<Weapons::UserWeaponUsed>()).Value;
        one.ArmorUsed = tell("Armors/Used/Get", AloneValueResponse<Armors::UserArmorUsed>()).Value;
        const auto battles = tell("BattleInfo/Get/Alone", AloneValueResponse<Statistics::BattleStatisticInfo>());
        // The answer may hold no battles at all, and then the wins of an empty statistic are
        // shown.
        one.Wins = battles.Value.value_or(Statistics::BattleStatisticInfo()).Wins;
        return Value_(one);
    });
    // No change of the account that his other games would have to know: each asks for the list anew.
    Add("api/Friend/Act", Proof::Owner, [this](const Caller& caller) {
        // To one player: eight guests behind one address may all want the same friend.
        constexpr int mostQuestions = 10;
        const auto other = caller.Number<int64_t>("friendId");
        // Asked before and after the act, because only a new question counts toward the limit.
        // Accepting, ending or asking once more leaves either both answers true or the second one
        // false.
        const auto hasAsked = [&] {
            return _friendships.Between(caller.user, other) == Enums::FriendshipStatus::InviteSent;
        };
        const bool hadAsked = hasAsked();
        const auto act = Enums::FriendshipAct(caller.Number<uint8_t>("act"));
        const ErrorCode error = _friendships.Act(caller.user, other, act);
        if (error != ErrorCode::NotError) throw Refusal{error};
        // The name of the limit holds both the player who is asked and the address, so questions
        // to one player don't use up those to another. The host's own are not counted.
        const std::string questions = "questions to player " + std::to_string(other);
        if (!hadAsked && hasAsked() && !_accounts.IsHosts(caller.user))
            CheckLimit(questions + " from " + caller.request.address, mostQuestions, Friends::TooManyWait);
        return Done();
    });
    // The host's own game says whom the host has let in, and nobody else's may.
    Add("api/Friend/LetIn", Proof::Owner, [this](const Caller& caller) {
        const auto guest = caller.Number<int64_t>("friendId");
        if (!_accounts.IsHosts(caller.user)) throw Refusal{ErrorCode::NotCorrectParams};
        if (!_accounts.Exists(guest)) throw Refusal{ErrorCode::UserNotExist};
        // The mark is kept with the guest's account, not the host's, and letting him in again only
        // renews its time.
        _accounts.Write(guest, "let in", PrintText(DateTime::Universal()));
        return Done();
    });
    Add("api/Friend/Clear", Proof::Owner, [this](const Caller& caller) {
        _friendships.EndAll(caller.user);
        return Done();
    });
}

void Backend::AddComplaints() {
    Add("api/Complaint", Proof::Owner, [this](const Caller& caller) {
        constexpr int most = 10, mostBehindAddress = 50;
        const auto about = caller.Number<int64_t>("player");
        if (!_accounts.Exists(about)) throw Refusal{ErrorCode::UserNotExist};
        if (!_accounts.IsHosts(caller.user)) {
            // The limit of the account comes first, so what it refuses isn't counted against the
            // address. Five players with ten complaints each use up the fifty of their address,
            // and a sixth behind it is refused from his first. The host has no limit.
            CheckLimit("complaints of player " + std::to_string(caller.user), most, ErrorCode::TooManyComplaints);
            CheckLimit("complaints from " + caller.request.address, mostBehindAddress, ErrorCode::TooManyComplaints);
        }
        // The names are handed over with the numbers as they are at this moment, so the complaint
        // shows what the players were called when it was made.
        const auto known = [&](int64_t user) { return Complaints::Player{user, ProfileOf(user).Name}; };
        const auto& form = caller.request;
        if (!_complaints.Add(known(caller.user), known(about), form.Field("reason"), form.Field("match")))
            throw Database::Unusable("the complaint can't be written", false);
        return Done();
    });
}

void Backend::AddNewsAndPurchases() {
    Add("api/News/Get/Alone", Proof::Nothing,
        [](const Caller& caller) { return Items(Content::News(caller.Number<int>("lang"), caller.request.host)); });
    Add("api/Purchases/Buy", Proof::Token, [this](const Caller& caller) {
        const auto request = caller.Data<Purchases::PurchaseRequest>();
        Purchases::PurchaseResponse response;
        response.Error = ErrorCode::NotError;
        response.Outcomes.emplace();
        // A game that missed the answer asks again with the same order,
        // and hears the same. For any other order the proof is used up.
        const std::string proof = "proof " + request.Token, order = std::to_string(caller.user) + " " + request.OrderId;
        const std::optional<std::string> known = _accounts.ReadOfAnybody(proof);
        // Valid in two cases: nobody has used this proof, or the same player used it for the same
        // order. If player 7 used it for order A, "7 A" is kept; he may ask again for A, but "7 B"
        // and "8 A" differ and are not valid. The Error stays NotError even then, and only IsValid
        // tells the game.
        response.IsValid = !request.Token.empty() && !request.OrderId.empty() && known.value_or(order) == order;
        // An order that is asked again is valid but known, so it is answered without being entered
        // a second time.
        if (response.IsValid && !known) {
            const std::string bought = Json::Write(Purchases::PurchaseInfo{request.PurName, DateTime::Universal()});
            CheckLength("purchases", bought);  // before the proof is used up
            // Kept in the buyer's account, but looked up above in all accounts, so a proof can't
            // serve a second player either.
            Write(caller.user, proof, order);
            AddNew(caller.user, "purchases", bought);
        }
        return Json::Write(response);
    });
    Add("api/Purchases/Get/All", Proof::Owner, [this](const Caller& caller) {
        std::vector<Purchases::PurchaseInfo> all;
        // Each text is one purchase, as Buy added it, so they are read one by one into the list.
        // Something bought twice with two proofs appears twice.
        for (const std::string& text : _accounts.ReadAll(caller.user, "purchases"))
            Json::Read(text, all.emplace_back());
        return Items(all);
    });
}
