#pragma once
// The form of templates and assets in content/: an entry a line, indented under the one it belongs to. Behind its words
// stand its fields as JSON, which may go on over the next lines. Blank lines and lines that start with # say nothing.
//
//   Top  {"size": [640, 80]}
//       + Image {"sprite": "frame"}
//       "a name: {odd} "

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct ContentEntry {
    int line;      // from 1
    size_t depth;  // how many entries it stands under
    std::string words;
    std::string json;  // from { to }, or empty
    int jsonLine;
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
