#pragma once
// The base of all tables of the tower defence. A table is its list of columns, in the order of the file's cells:
//
//   TD_TABLE(t_boxBean, (Int, t_id), (Words, t_award))
//
//   if (Ptr<const t_boxBean> box = t_boxBean::GetConfig(7)) ...box->t_award...
//
// Each has a twin, t_boxBeanHF ("hot fix", for code that could be replaced on its own), with rows of its own from the
// same file; either will do. A row lasts until ClearConfig, which nobody calls yet.

#include <memory>
#include <unordered_map>

#include "engine/core/ForEach.h"
#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "towerdefence/tables/DataManager.h"

namespace TD {

namespace Cell {
using Int = int32_t;
using Long = int64_t;  // no present table has one
using Words = std::string;
inline void Read(const std::string& cell, Int& column) { column = NumberOrZero<Int>(cell); }
inline void Read(const std::string& cell, Long& column) { column = NumberOrZero<Long>(cell); }
inline void Read(const std::string& cell, Words& column) { column = cell; }
}  // namespace Cell

template <class Bean>
class BeanBase {
public:
    int32_t GetId() const { return static_cast<const Bean*>(this)->t_id; }

    // None, after one warning, for an id that the file lacks.
    static Ptr<const Bean> GetConfig(int32_t key) {
        auto known = mRows->find(key);
        if (known == mRows->end()) known = mRows->emplace(key, LoadRow(key)).first;
        return known->second.get();
    }

    static const std::vector<int32_t>& GetKeys() {
        if (mKeys->empty()) DataManager::GetKeys(Bean::TableName, *mKeys);
        return *mKeys;
    }
    static int32_t Count() { return static_cast<int32_t>(mKeys->size()); }  // 0 before GetKeys
    static void ClearConfig() { mRows->clear(); }                           // its rows are gone then
    void CopyFrom(const Bean& source) { static_cast<Bean&>(*this) = source; }

private:
    static std::unique_ptr<Bean> LoadRow(int32_t key) {
        const DataManager::Row* cells = DataManager::BeginRead(std::string(Bean::TableName) + ".csv", key);
        if (!cells) {
            Log::Warning("The table {0} has no row {1}", Bean::ClassName, key);
            return nullptr;
        }
        auto row = std::make_unique<Bean>();
        row->ReadCells(*cells);  // throws for a short one
        return row;
    }

    static inline Slot<std::unordered_map<int32_t, std::unique_ptr<Bean>>> mRows;
    static inline Slot<std::vector<int32_t>> mKeys;
};

}  // namespace TD

// A column, such as (Int, t_id), is the list of arguments for one of these two.
#define TD_COLUMN_FIELD(Type, name) Cell::Type name{};
#define TD_COLUMN_READ(Type, name) Cell::Read(cells.at(next++), name);
#define TD_COLUMN(Use, column) Use column

#define TD_BEAN(Class, Table, ...)                                            \
    struct Class : BeanBase<Class> {                                          \
        static constexpr const char *ClassName = #Class, *TableName = #Table; \
        FOR_EACH(TD_COLUMN, TD_COLUMN_FIELD, __VA_ARGS__)                     \
        void ReadCells(const DataManager::Row& cells) {                       \
            size_t next = 0;                                                  \
            FOR_EACH(TD_COLUMN, TD_COLUMN_READ, __VA_ARGS__)                  \
        }                                                                     \
    };
#define TD_TABLE(Table, ...) TD_BEAN(Table, Table, __VA_ARGS__) TD_BEAN(Table##HF, Table, __VA_ARGS__)
