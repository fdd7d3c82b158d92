/*
 * Cuts the project's sources into statements, going through the letters rather than parsing C++.
 * The constructor of Statements eats `_rest` from the front; what is kept gathers in `_statement`,
 * and End moves that to `all`, indented by the blocks in `_open`. Whether a brace opens a block or
 * a list of values decides where statements end, and that is judged from the text before it.
 */
#include "Code.h"

#include <algorithm>

#include "Engine/Content/Resources.h"
#include "Folders.h"

static bool IsOneOf(std::string_view letters, char letter) { return letters.find(letter) != letters.npos; }

namespace {
    class Statements {
    public:
        explicit Statements(std::string_view text) : _rest(text) {
            while (!_rest.empty()) Read(_rest[0]);
            if (!_statement.empty()) End();
        }
        std::vector<std::string> all;

    private:
        static constexpr char Block = 'B', Values = '{', Round = '(';  // the kinds of brackets

        void Read(char letter) {
            // A line comment leaves its line break in place, so that SkipBlanks still sees where
            // the line ended.
            if (_rest.starts_with("//")) SkipComment(_rest.find('\n'));
            else if (_rest.starts_with("/*")) SkipComment(_rest.find("*/") + 2);
            else if (IsOneOf(" \n", letter)) SkipBlanks();
            else if (letter == '"') Take(SizeOfText());
            else if (letter == '\'' && !std::isxdigit(Last())) Take(_rest.find('\'', _rest[1] == '\\' ? 3 : 2) + 1);
            else if (letter == '{') Open(BeginsBlock() ? Block : Values);
            else if (letter == '(') Open(Round);
            else if (IsOneOf(")}", letter)) Close();
            else TakeLetter(letter);
        }

        void SkipComment(size_t size) {
            _rest.remove_prefix(std::min(size, _rest.size()));
            _statement.erase(_statement.find_last_not_of(' ') + 1);
        }
        void SkipBlanks() {
            const size_t size = std::min(_rest.find_first_not_of(" \n"), _rest.size());
            const bool isBroken = IsOneOf(_rest.substr(0, size), '\n');
            _rest.remove_prefix(size);
            if (_statement.empty() || _rest.empty()) return;
            if (isBroken && EndsWithLine()) return End();
            // `Sell(` with `a` on the next line becomes `Sell(a`, but a blank within one line
            // stays.
            const bool isTight = IsOneOf("({<", Last()) || IsOneOf(".)}", _rest[0]) || _rest.starts_with("->");
            if (!isBroken || !isTight) _statement += ' ';
        }
        size_t SizeOfText() const {
            // A raw string is taken to end at the first `)"`, so one with a delimiter of its own
            // is not understood.
            if (Last() == 'R') return _rest.find(")\"") + 2;
            size_t end = 1;
            while (_rest[end] != '"') end += _rest[end] == '\\' ? 2 : 1;
            return end + 1;
        }
        void Open(char bracket) {
            Take(1);
            // End comes before the bracket is counted, so the opening line stands as deep as its
            // surroundings. Close counts down before it takes the brace for the same reason.
            if (bracket == Block) End();
            _open += bracket;
        }
        void Close() {
            const bool isBlock = Innermost() == Block;
            if (isBlock && !_statement.empty()) End();  // the names of an enumeration
            if (!_open.empty()) _open.pop_back();
            Take(1);
            // The brace stays with what follows in `};` or `});`, else it is a statement of its
            // own.
            const size_t next = _rest.find_first_not_of(" \n");
            if (isBlock && (next == _rest.npos || !IsOneOf(";,.()", _rest[next]))) End();
        }
        void TakeLetter(char letter) {
            Take(1);
            if (letter == ';' && Innermost() == Block) End();
            if (_statement == "public:" || _statement == "protected:" || _statement == "private:") End();
        }
        void Take(size_t size) {
            _statement += _rest.substr(0, size);
            _rest.remove_prefix(std::min(size, _rest.size()));
        }
        void End() {
            all.push_back(std::string(4 * std::ranges::count(_open, Block), ' ') + _statement);
            _statement.clear();
        }

        char Last() const { return _statement.empty() ? ' ' : _statement.back(); }
        char Innermost() const { return _open.empty() ? Block : _open.back(); }
        // Else it begins a list of values: `names{`, `= {`, `{{`.
        bool BeginsBlock() const {
            const std::string_view before =
                std::string_view(_statement).substr(0, _statement.find_last_not_of(' ') + 1);
            if (before.empty()) return true;
            // In `if (a) {` the blank tells a block, in `int a{1}` its absence tells values. After
            // a colon, `case 1: {` is a block, but in `for (int i : {1, 2})` the round bracket is
            // innermost, so these are values.
            const bool isValue = IsOneOf("=,({", before.back()) || before.ends_with("return");
            return Last() == ' ' && !isValue && (before.back() != ':' || Innermost() == Block);
        }
        // An #include, or BEGINS_ANEW(...)
        bool EndsWithLine() const {
            if (_statement[0] == '#') return true;
            const size_t name = _statement.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_");
            return Last() == ')' && Innermost() == Block && name == _statement.find('(');
        }

        std::string_view _rest;
        std::string _statement, _open;  // the one that is being read, and the brackets around this place
    };
}

std::vector<CodeFile> ReadCode(std::initializer_list<const char*> folders) {
    const std::filesystem::path top = std::filesystem::path(ASSETS).parent_path();
    std::vector<CodeFile> files;
    for (const char* const folder : folders)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(top / folder)) {
            const std::filesystem::path& path = entry.path();
            if (path.extension() != ".h" && path.extension() != ".cpp") continue;
            // Statements does all its reading in the constructor, so the temporary text of the
            // file lives long enough for the view on it.
            files.push_back({path.lexically_relative(top), Statements(Resources::ReadFile(path)).all});
        }
    return files;
}
