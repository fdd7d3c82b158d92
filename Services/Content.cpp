/*
 * Answers each download with a status, a body and a type, made anew from the assets. File chooses
 * by the path: configuration, tables and texts are generated, all else goes to PlainFile. The
 * configuration names the texts by a hash of what Texts gives, so both change together. The ports
 * from SetPorts take the place of the default ones in what is handed out.
 */
#include "Content.h"

#include "Engine/Content/Resources.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Csv.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/Text.h"

static std::string servicesPort = "4441", roomsPort = "4442", chatPort = "4443";

void Content::SetPorts(int services, int rooms, int chat) {
    servicesPort = std::to_string(services);
    roomsPort = std::to_string(rooms);
    chatPort = std::to_string(chat);
}

static std::string Read(const std::string& path, const char* ending) {
    return Resources::ReadFile(Resources::Find(path, ending));
}

// The game loads texts of one name only once, so each change gives them another one.
static std::string NameOfTexts() { return "texts_" + Bytes::Md5(Content::Texts()).substr(0, 8) + ".csv"; }

// The longer pattern goes first: replacing {services} alone would leave the 4441 behind it. With
// port 5000, {services}:4441 becomes localhost:5000.
static std::string WithAddress(const std::string& text, const std::string& host) {
    return Text::Replace(Text::Replace(text, "{services}:4441", host + ":" + servicesPort), "{services}", host);
}

std::string Content::Configuration(const std::string& host) {
    std::string text = Text::Replace(Read("Services/config", ".xml"), "texts_1.csv", NameOfTexts());
    // The brackets keep the match to an element that holds just the port, so 4442 inside a longer
    // number stays.
    text = Text::Replace(WithAddress(text, host), ">4442<", ">" + roomsPort + "<");
    return Text::Replace(text, ">4443<", ">" + chatPort + "<");
}

std::string Content::Tables() {
    Json tables;
    tables.SetObject();
    for (const std::string& path : Resources::All("Tables", ".csv")) {
        Json schema = tables.Add(path.substr(path.rfind('/') + 1));
        schema.SetObject();
        const std::vector<std::vector<std::string>> rows = ReadCsv(Read(path, ".csv"));
        // Row 0 holds the column names; each further row becomes an object under its first cell.
        for (size_t i = 1; i < rows.size(); i++) {
            if (rows[i][0].empty() || rows[i][0] == "#") continue;
            Json item = schema.Add(rows[i][0]);
            item.SetObject();
            // Cells beyond the header and empty ones are left out, so a missing field stands for
            // an empty cell. A cell a|b becomes two lines.
            for (size_t j = 1; j < rows[i].size() && j < rows[0].size(); j++)
                if (rows[0][j] != "note" && !rows[i][j].empty())
                    item.Add(rows[0][j]).SetText(Text::Replace(rows[i][j], "|", "\n"));
        }
    }
    return tables.Print();
}

// CSV doubles a quote within quotes: a"b becomes "a""b".
static std::string Quoted(const std::string& cell) { return "\"" + Text::Replace(cell, "\"", "\"\"") + "\""; }

std::string Content::Texts() {
    std::string table = "key,English,Русский\n";
    for (const std::string& path : Resources::All("Texts", ".csv"))
        for (const std::map<std::string, std::string>& row : ReadTable(Read(path, ".csv")))
            if (row.at("key") != "#" && !row.at("key").empty())
                table += row.at("key") + "," + Quoted(row.at("English")) + "," + Quoted(row.at("Русский")) + "\n";
    return table;
}

std::vector<Marrow::Common::News::News> Content::News(int language, const std::string& host) {
    std::vector<Marrow::Common::News::News> all;
    Json::Read(WithAddress(Read("Services/news", ".json"), host), all);
    std::erase_if(all, [&](const auto& news) { return !news.Active || int(news.Lang) != language; });
    return all;
}

// All else is handed out as it stands in Assets/Services/Files, but for the
// address of the services themselves. Pages are asked for without their ending.
static Answer PlainFile(const std::string& path, const std::string& host) {
    // The name lacks the ending, since Find takes that apart: for a/b.jpg it is
    // Services/Files/a/b.
    const std::string file = "Services/Files/" + path, name = file.substr(0, file.rfind('.'));
    if (path.find("..") != path.npos) return {404, "", "text/plain"};
    if (!Resources::Find(file, ".html").empty())
        return {200, WithAddress(Read(file, ".html"), host), "text/html; charset=utf-8"};
    if (path.ends_with(".xml") && !Resources::Find(name, ".xml").empty())
        return {200, WithAddress(Read(name, ".xml"), host), "text/xml"};
    if (path.ends_with(".jpg") && !Resources::Find(name, ".jpg").empty())
        return {200, Read(name, ".jpg"), "image/jpeg"};
    return {404, "", "text/plain"};
}

Answer Content::File(const std::string& path, const std::string& host) {
    // What stands between prefix and ending is ignored, so an old texts_ name also gets the
    // present texts.
    if (path.starts_with("config_") && path.ends_with(".xml")) return {200, Configuration(host), "text/xml"};
    // The body is Base64 text, hence text/plain in spite of the .zip.
    if (path.starts_with("gamedata_") && path.ends_with(".zip"))
        return {200, Bytes::ToBase64(Bytes::Compress(Tables())), "text/plain"};
    if (path.starts_with("texts_") && path.ends_with(".csv")) return {200, Texts(), "text/csv"};
    if (path.starts_with("pages/offers/")) return PlainFile("pages/offers", host);  // one for all players
    return PlainFile(path, host);
}
