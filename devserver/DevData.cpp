#include "devserver/DevData.h"

#include <algorithm>
#include <map>

#include "engine/io/Files.h"

namespace {

// The variants of a file that hold for a kind of player, each on top of the one before.
const std::map<std::string_view, std::vector<std::string_view>> variantsOf = {
    {"new", {"new"}},
    {"settled", {"settled"}},
    {"veteran", {"settled", "veteran"}},
};

// Times that a file gives as seconds from now.
JsonValue WithTimes(const JsonValue& value, int64_t now) {
    if (value.GetKind() == JsonValue::Kind::List) {
        JsonValue list(JsonValue::Kind::List);
        for (const JsonValue& each : value.Items()) list.Add(WithTimes(each, now));
        return list;
    }
    if (value.GetKind() != JsonValue::Kind::Object) return value;
    JsonValue map(JsonValue::Kind::Object);
    for (size_t i = 0; i < value.Keys().size(); ++i) {
        const std::string& key = value.Keys()[i];
        const JsonValue& item = value.Items()[i];
        if (key.ends_with(":ms"))
            map.Set(key.substr(0, key.size() - 2) + "long", now + item.ToLong() * 1000);
        else if (key.ends_with(":s"))
            map.Set(key.substr(0, key.size() - 1) + "int", now / 1000 + item.ToLong());
        else
            map.Set(key, WithTimes(item, now));
    }
    return map;
}

DevValue ValueAt(const JsonValue& root, DevData::Path path, int64_t now) {
    const JsonValue* part = &root;
    for (std::string_view key : path) part = &(*part)[key];
    if (part->GetKind() != JsonValue::Kind::Object) return {};
    return SFSObject::FromJsonValue(WithTimes(*part, now));
}

// Merges another file's values into `merged`.
void Add(DevValue& merged, const DevValue& added, const std::string& path, std::vector<std::string>* clashes) {
    if (merged.IsObject() && added.IsObject()) {
        for (const std::string& key : added.Keys()) Add(merged[key], added[key], path + "/" + key, clashes);
    } else if (merged.IsList() && added.IsList()) {
        for (const DevValue& each : added) merged.Add(each);
    } else if (!added.IsNone()) {
        if (clashes && !merged.IsNone() && merged != added) clashes->push_back(path);
        merged = added;
    }
}

}  // namespace

const DevData& DevData::In(const std::string& folder) {
    static std::map<std::string, DevData> known;
    if (const auto found = known.find(folder); found != known.end()) return found->second;
    std::vector<JsonValue> files;
    for (const Files::Found& file : Files::FilesIn(folder, /*withSubfolders=*/true)) {
        files.push_back(JsonValue::Parse(Files::Read(file.path).value_or("")));
        if (files.back().GetKind() != JsonValue::Kind::Object)
            throw std::runtime_error(file.path + " is no JSON object");
    }
    return known.emplace(folder, std::move(files)).first->second;
}

bool DevData::IsKind(std::string_view name) { return variantsOf.contains(name); }

DevValue DevData::Join(Path path, std::string_view kind, int64_t now, std::vector<std::string>* clashes) const {
    DevValue all;
    for (const JsonValue& file : mFiles) {
        DevValue part = ValueAt(file, path, now);
        for (std::string_view variant : variantsOf.at(kind)) part.Merge(ValueAt(file[variant], path, now));
        Add(all, part, std::string(*path.begin()), clashes);
    }
    return all;
}

std::vector<std::string> DevData::Clashes(Path path, std::string_view kind) const {
    std::vector<std::string> clashes;
    Join(path, kind, 0, &clashes);
    return clashes;
}

// A value that differs when it is read for a second later is a time.
void DevData::FindTimes(const DevValue& sooner, const DevValue& later, std::vector<int32_t>& place,
                        std::vector<Time>& times) {
    if (sooner.Size() == 0 && sooner != later) times.push_back({place, 1000 / (later.Long() - sooner.Long())});
    place.push_back(0);
    for (auto soonerEntry = sooner.begin(), laterEntry = later.begin(); soonerEntry != sooner.end();
         ++soonerEntry, ++laterEntry, ++place.back())
        FindTimes(*soonerEntry, *laterEntry, place, times);
    place.pop_back();
}

// Cached: each login sends most of the files, and joining them takes long.
DevValue DevData::Read(Path path, std::string_view kind, int64_t now) const {
    std::string name(kind);
    for (std::string_view key : path) name.append("/").append(key);
    auto found = mSections.find(name);
    if (found == mSections.end())
        found = mSections.emplace(std::move(name), Section{Join(path, kind, now), now, std::nullopt}).first;
    auto& [value, readAt, times] = found->second;
    DevValue read = value;
    if (now == readAt) return read;  // as in most of a login
    if (!times) {
        std::vector<int32_t> place;
        FindTimes(read, Join(path, kind, readAt + 1000), place, times.emplace());
    }
    for (const Time& time : *times) {
        DevValue* part = &read;
        for (int32_t index : time.place) part = &part->At(index);
        *part += now / time.unit - readAt / time.unit;
    }
    return read;
}
