#pragma once
#include <filesystem>
#include <string>
#include <vector>

// The project's own code, for tests that look for something in it.
struct CodeFile {
    std::filesystem::path path;  // from the top of the project
    // Without comments, and each as if it had room on one line. What opens or closes a block is one of its own. Blanks
    // before it tell how deep it stands: four for each block around it.
    std::vector<std::string> statements;
};
std::vector<CodeFile> ReadCode(std::initializer_list<const char*> folders);
