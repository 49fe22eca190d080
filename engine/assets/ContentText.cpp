/*
 * Reads text line by line into a flat list of entries, each with its line, depth, words and raw
 * JSON. Parse walks over the text with one position, `at`, and hands each line that isn't blank or
 * a remark to ReadEntry, which may run on over several lines to the end of the JSON. The tree
 * exists only as depths, which come from a stack of indents. The JSON itself isn't checked here
 * beyond finding its end.
 */
#include "engine/assets/ContentText.h"

#include <algorithm>

namespace {

// From the { at `start` to behind its }, or npos.
size_t EndOfJson(std::string_view text, size_t start) {
    int open = 0;
    bool quoted = false;
    // Braces in quoted text don't count: in {"a": "}"} only the last one brings `open` back to 0.
    for (size_t at = start; at < text.size(); ++at) {
        char c = text[at];
        if (quoted) {
            // Passes over the escaped character, so that \" doesn't end the quoted text.
            if (c == '\\') ++at;
            if (c == '"') quoted = false;
        } else if (c == '"') {
            quoted = true;
        } else if (c == '{') {
            ++open;
        } else if (c == '}') {
            --open;
            if (open == 0) return at + 1;
        }
    }
    return std::string_view::npos;
}

std::string_view TrimRight(std::string_view text) {
    while (!text.empty() && (text.back() == ' ' || text.back() == '\r')) text.remove_suffix(1);
    return text;
}

class Parser {
public:
    // Keeps a view and references only: text, file name and problems must outlive the parser.
    Parser(std::string_view text, const std::string& file, std::vector<ContentProblem>& problems)
        : text(text), file(file), problems(problems) {}

    std::vector<ContentEntry> Parse() {
        // The byte order mark of UTF-8 would otherwise become part of the first name.
        if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
        while (at < text.size()) {
            ++line;
            // At the end of the text the search gives npos; the minimum keeps `at` a valid
            // position.
            size_t start = std::min(text.find_first_not_of(" \t", at), text.size());
            std::string_view indent = text.substr(at, start - at);
            at = start;
            std::string_view rest = TrimRight(text.substr(start, text.find('\n', start) - start));
            if (rest.empty() || rest[0] == '#') {
                SkipLine();
                continue;
            }
            // The entry is read all the same, with a tab counted as one character of indent.
            if (indent.find('\t') != indent.npos) problems.push_back({file, line, "blanks indent a line, not tabs"});
            ReadEntry(indent.size());
        }
        return std::move(entries);
    }

private:
    void ReadEntry(size_t indent) {
        // Takes the line before the JSON moves it on, and the depth even if the entry is dropped
        // below.
        ContentEntry entry{line, Depth(indent), "", ""};
        ReadWords(entry);
        if (at < text.size() && text[at] == '{') {
            size_t end = EndOfJson(text, at);
            if (end == text.npos) {
                problems.push_back({file, line, "a { without its }"});
                // Nobody can tell where the next entry begins, so the rest of the text is given
                // up.
                at = text.size();
                return;
            }
            entry.json = text.substr(at, end - at);
            // JSON over three lines holds two line breaks; Parse adds the next one itself. A
            // problem behind the JSON thus gets the line where the JSON ends.
            line += static_cast<int>(std::count(entry.json.begin(), entry.json.end(), '\n'));
            at = end;
        }
        size_t lineEnd = std::min(text.find('\n', at), text.size());
        if (!TrimRight(text.substr(at, lineEnd - at)).empty())
            problems.push_back({file, line, "nothing may follow the fields"});
        SkipLine();
        entries.push_back(std::move(entry));
    }

    // Up to the fields or the end of the line; a name in quotes is taken as it stands.
    void ReadWords(ContentEntry& entry) {
        size_t lineEnd = std::min(text.find('\n', at), text.size());
        if (text[at] == '"') {
            size_t close = text.find('"', at + 1);
            // A quote that closes on a later line, or nowhere (npos), doesn't count: the words are
            // then read as unquoted ones.
            if (close < lineEnd) {
                entry.words = text.substr(at + 1, close - at - 1);
                at = std::min(text.find_first_not_of(' ', close + 1), text.size());
                return;
            }
        }
        size_t end = at;
        bool isQuoted = false;
        for (; end < lineEnd && (isQuoted || text[end] != '{'); ++end)
            if (text[end] == '"') isQuoted = !isQuoted;
        entry.words = TrimRight(text.substr(at, end - at));
        at = end;
    }

    // Drops the indents that aren't smaller, so the stack keeps rising and what is left are the
    // parents. After indents 0, 4 and 8, another 4 leaves only 0 below it and gets depth 1.
    size_t Depth(size_t indent) {
        while (!indents.empty() && indents.back() >= indent) indents.pop_back();
        indents.push_back(indent);
        return indents.size() - 1;
    }

    void SkipLine() {
        size_t end = text.find('\n', at);
        at = end == text.npos ? text.size() : end + 1;
    }

    std::string_view text;
    const std::string& file;
    std::vector<ContentProblem>& problems;
    std::vector<ContentEntry> entries;
    std::vector<size_t> indents;
    size_t at = 0;
    int line = 0;
};

}  // namespace

std::vector<ContentEntry> ParseContentText(std::string_view text, const std::string& file,
                                           std::vector<ContentProblem>& problems) {
    return Parser(text, file, problems).Parse();
}
