#pragma once
// The format of templates and assets in content/: one entry per line, indented under its parent. Its fields follow as
// JSON, which may continue on the next lines. Blank lines and lines that start with # are ignored.
//
//   Top  {"size": [640, 80]}
//       + Image {"sprite": "frame"}
//       "a name: {odd} "

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct ContentEntry {
    int line;      // from 1; its JSON begins there, too
    size_t depth;  // how many entries it stands under
    std::string words;
    std::string json;  // from { to }, or empty
};

// Something that can't be packed, and where it stands.
struct ContentProblem {
    std::string file;
    int line;
    std::string what;
    std::string Text() const { return file + ":" + std::to_string(line) + ": " + what; }
};

// Entries that can't be read are left out and become problems.
std::vector<ContentEntry> ParseContentText(std::string_view text, const std::string& file,
                                           std::vector<ContentProblem>& problems);
