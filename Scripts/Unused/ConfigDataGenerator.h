#pragma once
#include "Engine/Data/Json.h"
#include "Engine/Engine.h"
#include "Prize.h"

// Writes settings for the server's configuration into the log, to be
// copied from there: each with its comment and for each platform.
class ConfigDataGenerator : public Component {
public:
    struct Block {
        std::string key, data, comment;

        DESCRIBE(Block, (), (key, data, comment))
    };

    void Generate() {
        std::string text;
        for (const Block& block : blocks) {
            text += "<!-- " + block.comment + " -->\n";
            for (const std::string platform : {"Android", "IOS"})
                text += "<" + block.key + platform + ">" + block.data + "</" + block.key + platform + ">\n";
            text += "\n";
        }
        Log::Information(text);
    }
    void GeneratePrizes() { Log::Information(Json::Write(prizes)); }

private:
    std::vector<Block> blocks;
    std::vector<Prize> prizes;

    DESCRIBE(ConfigDataGenerator, (Component), (Generate, GeneratePrizes), (blocks, prizes))
};
