#pragma once
#include <functional>
#include <string>
#include <vector>

// Reads all of the content and gives back every mistake, with file and line. The tests demand that there is none.
class ContentCheck {
public:
    static std::vector<std::string> Run();

    // A check of other files than those that objects are made of:
    // `static const ContentCheck::Part sounds(&CheckSounds);`
    // It reads its files through DataFile, or reports what it finds by itself.
    struct Part {
        using Report = std::function<void(const std::string& mistake)>;
        Part(void (*check)(const Report& report));
    };
};
