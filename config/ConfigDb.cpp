/*
 * Holds what config tables share: the function that opens their files, and the list of values made
 * since the last Reset. ReadFile hands a file's bytes to the caller's `read`, and a value enlists
 * itself once it is made. Reset drops the whole list before it takes the new opener.
 */
#include "config/ConfigDb.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace ConfigDb {

struct State {
    Opener opener;
    std::vector<Kept*> kept;

    ~State() { Drop(); }
    void Drop() {
        while (!kept.empty()) {  // newest first, as an index points into older rows
            Kept* newest = kept.back();
            kept.pop_back();
            newest->Drop();
        }
    }
};

namespace {

Slot<State> state;

}  // namespace

void Reset(Opener opener) {
    state->Drop();
    state->opener = std::move(opener);
}

void Kept::Enlist() { state->kept.push_back(this); }

const TableInfo* FindTable(std::string_view name) {
    for (const TableInfo& table : Tables())
        if (table.name == name) return &table;
    return nullptr;
}

std::unique_ptr<const std::string> ReadFile(const char* table, const std::function<void(ByteReader&)>& read) {
    std::unique_ptr<const std::string> file;
    const bool done = Guard(Format("config table {0}", table), [&] {
        if (!state->opener) throw std::logic_error("nobody has said yet where tables are");
        Ref<Stream> stream = state->opener(table);
        if (!stream) return;
        file = std::make_unique<const std::string>(stream->ReadToEnd());
        ByteReader in(*file);
        read(in);
    });
    // When `read` throws midway, `file` is already set, so `done` decides what is returned.
    return done ? std::move(file) : nullptr;
}

}  // namespace ConfigDb

int32_t ConfigLoader::ConfigCount() { return static_cast<int32_t>(ConfigDb::Tables().size()); }

void ConfigLoader::LoadConfigByIndex(int32_t index) {
    // Asking for the row count is what loads the table. An index out of range is ignored.
    if (index >= 0 && index < ConfigCount()) ConfigDb::Tables()[index].dataCount();
}
