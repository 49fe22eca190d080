#pragma once
// Records in memory, by their class, and the storage that they come from.
//
//   struct Shop : BasicConfig::Data { std::string Name; void ListFields(Fields& f) override { f("Name", Name); } };
//   Data::Register<Shop>("shops");
//   Data::Load<Shop, FolderConfig>();        class FolderConfig : public IConfig
//   Data::Find<Shop>(5)->Name
//
// Only tests use them.

#include <typeindex>

#include "engine/core/OrderedMap.h"
#include "engine/core/Slot.h"
#include "engine/object/Fields.h"

namespace BasicConfig {

class Data : public Counted {
public:
    int32_t id = 0;
    virtual void ListFields(Fields& fields) = 0;

    struct Table {
        std::string name;
        Ref<Data> (*make)() = nullptr;
        RefList<Data> records;
    };

    template <class T>
    static void Register(const std::string& name) {  // a name that is taken stays with its class
        for (const auto& [type, table] : *tables)
            if (table.name == name) return;
        (*tables)[typeid(T)] = {name, []() -> Ref<Data> { return Make<T>(); }, {}};
    }
    template <class T, class TConfig>
    static void Load() {
        if (Table* table = tables->Find(std::type_index(typeid(T)))) TConfig().Load(*table);
    }
    template <class TConfig>
    void Save() {
        Table* table = tables->Find(std::type_index(typeid(*this)));
        if (!table) return;
        TConfig().Save(table->name, *this);
        table->records.push_back(Ref<Data>(this));  // saved twice, it stands there twice
    }

    template <class T, class Match>
    static RefList<T> GetDataSet(Match&& match) {
        RefList<T> found;
        if (const Table* table = tables->Find(std::type_index(typeid(T))))
            for (const Ref<Data>& each : table->records)
                if (T& record = static_cast<T&>(*each); match(record)) found.push_back(&record);
        return found;
    }
    template <class T>
    static RefList<T> GetAll() {
        return GetDataSet<T>([](const T&) { return true; });
    }
    template <class T, class Match>
    static Ref<T> GetData(Match&& match) {  // the first
        RefList<T> found = GetDataSet<T>(match);
        return found.empty() ? nullptr : found[0];
    }
    template <class T>
    static Ref<T> Find(int32_t id) {
        return GetData<T>([&](const T& record) { return record.id == id; });
    }
    template <class T>
    static int32_t GetCount() {
        return static_cast<int32_t>(GetAll<T>().size());
    }

private:
    static inline Slot<OrderedMap<std::type_index, Table>> tables;
};

// Where the records of a table are stored.
class IConfig {
public:
    virtual ~IConfig() = default;
    virtual void Load(Data::Table& table) = 0;  // adds its records
    virtual void Save(const std::string& cfgName, Data& data) = 0;
};

}  // namespace BasicConfig
