#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The rows of a table. Cells are parted by commas; one in quotes may hold commas, line ends and, doubled, quotes.
std::vector<std::vector<std::string>> ReadCsv(std::string_view bytes);

// The same below the first row, each cell by the name of its column.
std::vector<std::map<std::string, std::string>> ReadTable(std::string_view bytes);
