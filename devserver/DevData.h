#pragma once
// The files of content/server/, read as one. DevServer.h describes how they are written.

#include <map>
#include <optional>

#include "devserver/DevValue.h"
#include "engine/data/JsonValue.h"

class DevData {
public:
    using Path = std::initializer_list<std::string_view>;

    static const DevData& In(const std::string& folder);  // read once in a program; throws for a file that isn't JSON
    explicit DevData(std::vector<JsonValue> files) : mFiles(std::move(files)) {}

    static bool IsKind(std::string_view name);  // of a player: "new", "settled", "veteran"
    // The joined value of all files at this path for a player of this kind, with times counted from `now`.
    DevValue Read(Path path, std::string_view kind, int64_t now) const;
    // For tests: keys to which two files give different values; the later file wins.
    std::vector<std::string> Clashes(Path path, std::string_view kind) const;

private:
    struct Time {
        std::vector<int32_t> place;  // the index or key at each level, from the outside
        int64_t unit;                // in milliseconds
    };
    struct Section {
        DevValue value;
        int64_t readAt;                          // the `now` of that value
        std::optional<std::vector<Time>> times;  // none until it is read for another `now`
    };

    DevValue Join(Path path, std::string_view kind, int64_t now, std::vector<std::string>* clashes = nullptr) const;
    static void FindTimes(const DevValue& sooner, const DevValue& later, std::vector<int32_t>& place,
                          std::vector<Time>& times);

    std::vector<JsonValue> mFiles;
    mutable std::map<std::string, Section> mSections;  // a cache, by kind and path
};
