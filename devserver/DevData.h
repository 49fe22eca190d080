#pragma once
// The files of content/server/, read as one. DevServer.h tells how they are written.

#include "devserver/DevValue.h"
#include "engine/data/JsonValue.h"

class DevData {
public:
    using Path = std::initializer_list<std::string_view>;

    static const DevData& In(const std::string& folder);  // read once in a program; throws for a file that is no JSON
    explicit DevData(std::vector<JsonValue> files) : files(std::move(files)) {}

    static bool IsKind(std::string_view name);  // of a player: "new", "settled", "veteran"
    // What all files together say there for a player of this kind, with times counted from `now`. Keys to which two files
    // give different values are added to `clashes`; the later file holds.
    DevValue Read(Path path, std::string_view kind, int64_t now, std::vector<std::string>* clashes = nullptr) const;

private:
    std::vector<JsonValue> files;
};
