#include "Content.h"

#include <map>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Csv.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/Text.h"

static std::string servicesPort = "4441", roomsPort = "4442";

void Content::SetPorts(int services, int rooms) { servicesPort = std::to_string(services), roomsPort = std::to_string(rooms); }

static std::string Read(const std::string& path, const char* ending) { return Resources::ReadFile(Resources::Find(path, ending)); }

// The game loads texts of one name only once, so each change gives them another one.
static std::string NameOfTexts() { return "texts_" + Bytes::Md5(Content::Texts()).substr(0, 8) + ".csv"; }

std::string Content::Configuration() {
    std::string text = Read("Services/config", ".xml");
    for (const auto& [what, with] : std::vector<std::pair<std::string, std::string>>{
             {"texts_1.csv", NameOfTexts()}, {"{services}:4441", "localhost:" + servicesPort}, {"{services}", "localhost"}, {">4442<", ">" + roomsPort + "<"}})
        text = Text::Replace(text, what, with);
    return text;
}

std::string Content::Tables() {
    Json tables;
    tables.SetObject();
    for (const std::string& path : Resources::All("Tables", ".csv")) {
        Json schema = tables.Add(path.substr(path.rfind('/') + 1));
        schema.SetObject();
        const std::vector<std::vector<std::string>> rows = ReadCsv(Read(path, ".csv"));
        for (size_t i = 1; i < rows.size(); i++) {
            if (rows[i][0].empty() || rows[i][0] == "#") continue;
            Json item = schema.Add(rows[i][0]);
            item.SetObject();
            for (size_t j = 1; j < rows[i].size() && j < rows[0].size(); j++)
                if (rows[0][j] != "note" && !rows[i][j].empty()) item.Add(rows[0][j]).SetText(Text::Replace(rows[i][j], "|", "\n"));
        }
    }
    return tables.Print();
}

static std::string Quoted(const std::string& cell) { return "\"" + Text::Replace(cell, "\"", "\"\"") + "\""; }

std::string Content::Texts() {
    std::string table = "key,English,Русский\n";
    for (const std::string& path : Resources::All("Texts", ".csv"))
        for (const std::map<std::string, std::string>& row : ReadTable(Read(path, ".csv")))
            if (row.at("key") != "#" && !row.at("key").empty()) table += row.at("key") + "," + Quoted(row.at("English")) + "," + Quoted(row.at("Русский")) + "\n";
    return table;
}

std::vector<Marrow::Common::News::News> Content::News(int language) {
    std::vector<Marrow::Common::News::News> all;
    Json::Read(Text::Replace(Read("Services/news", ".json"), "{services}:4441", "localhost:" + servicesPort), all);
    std::erase_if(all, [&](const auto& news) { return !news.Active || int(news.Lang) != language; });
    return all;
}

static std::string Page(const std::string& title, const std::string& text) {
    return "<!DOCTYPE html><meta charset=\"utf-8\"><title>" + title + "</title><h1>" + title + "</h1><p>" + text + "</p>";
}

Answer Content::File(const std::string& path) {
    if (path.starts_with("config_") && path.ends_with(".xml")) return {200, Configuration(), "text/xml"};
    if (path.starts_with("gamedata_") && path.ends_with(".zip")) return {200, Bytes::ToBase64(Bytes::Compress(Tables())), "text/plain"};
    if (path.starts_with("texts_") && path.ends_with(".csv")) return {200, Texts(), "text/csv"};
    if (path == "badwords.xml") return {200, "<Settings><w>idiot</w><w>moron</w><w>идиот</w><w>придурок</w></Settings>", "text/xml"};
    if (path == "Update.xml")
        return {200,
            "<Update><Active>0</Active><Version>1.0</Version><Link>https://localhost:" + servicesPort +
                "/pages/game</Link><English>The harbor has been repainted.</English><Русский>Порт перекрасили.</Русский></Update>",
            "text/xml"};
    static const std::map<std::string, std::string> pages{
        {"pages/game",
            Page("The harbor", "A game in a harbor built of blocks: you drop from a carrier, gather and build, and fight inside a shrinking storm until one is left.")},
        {"pages/news", Page("News", "The harbor has been repainted.")},
        {"pages/privacy",
            Page("Privacy", "Your progress and your purchases are stored as long as you have an account. Counts of what happens in the game are stored for a year.")}};
    const auto page = pages.find(path);
    return page == pages.end() ? Answer{404, "", "text/plain"} : Answer{200, page->second, "text/html; charset=utf-8"};
}
