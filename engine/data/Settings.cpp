/*
 * Keeps all settings in one Store, which loads settings.json when it is first used. The functions
 * of Settings reach it through a Slot, and reads and changes then work on the values in memory. A
 * change sets a flag, and Save writes the whole file only while that flag is set.
 */
#include "engine/data/Settings.h"

#include <variant>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"
#include "engine/data/JsonValue.h"
#include "engine/io/Files.h"

namespace {

using Value = std::variant<std::string, int32_t, float>;

class Store {
public:
    Store() : path(Files::DataFolder() + "/settings.json") { Load(); }

    template <class T>
    T Get(std::string_view key, T otherwise) const {
        const Value* found = values.Find(key);
        // Null when the setting has another type: nothing is converted, so GetInt on a float gives
        // the fallback.
        const T* value = found ? std::get_if<T>(found) : nullptr;
        return value ? *value : std::move(otherwise);
    }
    void Set(const std::string& key, Value value) {
        values.Set(key, std::move(value));
        changed = true;
    }
    void Remove(std::string_view key) { changed |= values.Remove(key); }
    void Clear() {
        // Has to be asked before the values are cleared; emptying an empty store calls for no
        // write.
        changed |= !values.IsEmpty();
        values.Clear();
    }
    bool Has(std::string_view key) const { return values.Has(key); }
    bool IsEmpty() const { return values.IsEmpty(); }

    void Save() {
        if (!changed) return;
        // Given its kind at once, so that a store without values is written as {} and not as null,
        // which Load would report as unreadable.
        JsonValue json(JsonValue::Kind::Object);
        for (const auto& [key, value] : values) std::visit([&](const auto& each) { json.Set(key, each); }, value);
        // After a failed write the flag stays set, and the next Save tries again.
        changed = !Files::Write(path, json.Text());
    }

private:
    // Fills values directly instead of through Set, so loading doesn't count as a change.
    void Load() {
        if (!Files::Exists(path)) return;
        const JsonValue json = JsonValue::Parse(Files::Read(path).value_or(""));
        // No return is needed: whatever isn't an object has no keys, and the loop doesn't run.
        if (json.GetKind() != JsonValue::Kind::Object) Log::Error("{0} can't be read; all settings are new", path);
        for (size_t i = 0; i < json.Keys().size(); ++i) {
            const JsonValue& value = json.Items()[i];
            if (value.GetKind() == JsonValue::Kind::Text)
                values.Set(json.Keys()[i], value.ToText());
            else if (value.GetKind() == JsonValue::Kind::Integer)
                values.Set(json.Keys()[i], value.ToInt());
            else if (value.GetKind() == JsonValue::Kind::Number)
                values.Set(json.Keys()[i], static_cast<float>(value.ToDouble()));
        }
    }

    const std::string path;
    OrderedMap<std::string, Value> values;
    bool changed = false;  // since the last save
};

Slot<Store> store;

}  // namespace

std::string Settings::GetText(std::string_view key, std::string otherwise) {
    return store->Get(key, std::move(otherwise));
}
int32_t Settings::GetInt(std::string_view key, int32_t otherwise) { return store->Get(key, otherwise); }
float Settings::GetFloat(std::string_view key, float otherwise) { return store->Get(key, otherwise); }
bool Settings::Has(std::string_view key) { return store->Has(key); }
bool Settings::IsEmpty() { return store->IsEmpty(); }

void Settings::SetText(const std::string& key, std::string value) { store->Set(key, std::move(value)); }
void Settings::SetInt(const std::string& key, int32_t value) { store->Set(key, value); }
void Settings::SetFloat(const std::string& key, float value) { store->Set(key, value); }
void Settings::Remove(std::string_view key) { store->Remove(key); }
void Settings::DeleteAll() { store->Clear(); }

void Settings::Save() {
    // Without this check, the arrow would create and load a Store just to save it, or throw while
    // ClearAll runs.
    if (store.IsFilled()) store->Save();
}
