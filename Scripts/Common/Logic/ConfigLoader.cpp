/*
 * Requests the configuration, turns its XML into a flat table and makes it the current one. Only
 * then does Use take the chances from it and set Ready, and only after that is onDone called.
 */
#include "ConfigLoader.h"

#include "BadWordsHandler.h"
#include "ConfigurationValues.h"
#include "Engine/Data/Xml.h"
#include "Engine/Program/Device.h"
#include "RetriedRequests.h"
#include "ServerConfigHelper.h"

std::string ConfigLoader::CurrentConfigLink() { return ServerConfigHelper::CONFIG_LINK() + Device::Version() + ".xml"; }

void ConfigLoader::LoadConfig(std::function<void()> onDone, std::function<void()> onFail) {
    const auto take = [this, onDone, onFail](const std::string& text) {
        // Filled apart, so that a text that can't be parsed leaves the old ConfigData in place.
        Table table;
        if (!CreateTable(text, table)) return onFail();
        ConfigData = std::move(table);
        Use();
        onDone();
    };
    const auto fail = [onFail](const std::string&) { onFail(); };
    Start(RetriedRequests::RequestGet(CurrentConfigLink(), take, fail, REPEAT_CONNECTION, onFail));
}

void ConfigLoader::Use() {
    // Nothing waits for this routine; onDone may run before the words are there.
    Start(BadWordsHandler::BadWordsLoaderRoutine());
    ChanceToBonusCreateInBattleRoyal = ConfigurationValues::GetConfigInt("ChanceToBonusCreateInBattleRoyal", 0);
    ChanceToResourceCreateInBattleRoyal = ConfigurationValues::GetConfigInt("ChanceToResourceCreateInBattleRoyal", 0);
    Ready = true;
}

static void AddLeaves(const Xml& element, ConfigLoader::Table& table, std::map<std::string, int>& repeats) {
    for (const Xml& child : element.Children()) AddLeaves(child, table, repeats);
    // An element with children gives no entry of its own, so its name and any text beside them are
    // dropped.
    if (!element.Children().empty()) return;
    // Three leaves named "A" become "A", "A_0" and "A_1". If "A_0" is taken by an element of that
    // very name, the loop counts on to the next free number.
    std::string key = element.Name();
    while (table.contains(key)) key = element.Name() + "_" + std::to_string(repeats[element.Name()]++);
    table[key] = element.Text();
}
bool ConfigLoader::CreateTable(const std::string& text, Table& outputDict) {
    const std::optional<Xml> top = Xml::Parse(text);
    std::map<std::string, int> repeats;  // the next number behind each name
    if (top) AddLeaves(*top, outputDict, repeats);
    return bool(top);
}
