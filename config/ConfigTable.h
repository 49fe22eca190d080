#pragma once
// A config table: its rows in file order, and look-ups. Declare it after the row's list of columns:
//
//   struct Help_LinkConfig : ConfigTable<Help_LinkConfigColumns> {};
//
// All tables are used in the same way: `if (auto row = Help_LinkConfig::GetDataById(id)) row->Help_Id`. Further members
// can be added to the table's or the row's struct. A row's `void OnLoaded()` parses text cells once after loading; it
// must not use its own table.
//
// A table whose rows are part of the program derives from CompiledTable, and its .cpp contains
//
//   static const Battlemap_Line rows[] = {{1, "map", 7}, ...};
//   ROWS(Battlemap, rows)

#include <algorithm>
#include <bit>

#include "config/ConfigDb.h"
#include "config/RowReader.h"
#include "engine/core/Ref.h"

// A key of two columns: LastBy<&Line::Place>(KeyOfTwo(x, y)), where Place() is the same of the row.
constexpr int64_t KeyOfTwo(int32_t a, int32_t b) { return static_cast<int64_t>(a) << 32 | static_cast<uint32_t>(b); }

// Finds rows by a key. The rows of a key are in the order of the table.
template <class Line, class Key>
class RowIndex {
public:
    using Rows = std::span<const Line* const>;

    template <class KeyOf>
    RowIndex(const std::vector<Line>& lines, KeyOf keyOf)
        : mLines(lines.data()),
          mCount(static_cast<uint32_t>(lines.size())),
          mSlots(std::bit_ceil(lines.size() * 2 + 2)),
          mRows(lines.size()),
          mGroups(lines.size()) {
        std::vector<uint32_t> before(lines.size());  // the row of the same key before this one, + 1
        for (uint32_t row = 0; row < lines.size(); ++row) {
            const Key key = std::invoke(keyOf, lines[row]);
            Slot& slot = mSlots[SlotOf(key)];
            slot.key = key;
            before[row] = std::exchange(slot.last, row + 1);
        }
        size_t end = lines.size();  // mRows is filled from its end, as each row only knows the one before it
        for (const Slot& slot : mSlots) {
            if (slot.last == 0) continue;
            const size_t groupEnd = end;
            for (uint32_t row = slot.last; row != 0; row = before[row - 1]) {
                --end;
                mRows[end] = &lines[row - 1];
            }
            mGroups[slot.last - 1] = Rows(&mRows[end], groupEnd - end);
        }
        if constexpr (std::is_same_v<Key, int32_t>) DetectStep(keyOf);
    }

    const Line* Last(const Key& key) const {
        if constexpr (std::is_same_v<Key, int32_t>) {
            if (mStep != 0) {
                const uint32_t distance = static_cast<uint32_t>(key) - static_cast<uint32_t>(mFirst);
                return distance % mStep == 0 && distance / mStep < mCount ? mLines + distance / mStep : nullptr;
            }
        }
        const uint32_t last = mSlots[SlotOf(key)].last;
        return last == 0 ? nullptr : mLines + last - 1;
    }
    Rows All(const Key& key) const {
        const uint32_t last = mSlots[SlotOf(key)].last;
        return last == 0 ? Rows() : mGroups[last - 1];
    }

private:
    struct Slot {
        Key key = Key();
        uint32_t last = 0;  // the key's last row, + 1; 0 is free
    };

    // The slot of the key, or the free slot for it. The factor was found by trial: the product's highest bits give
    // nearly every id its own slot if ids rise in steps of 1, 10 or 100.
    size_t SlotOf(const Key& key) const {
        size_t slot = (std::hash<Key>()(key) * 0x4F9B5561F3131ADBu) >> mShift;
        while (mSlots[slot].key != key && mSlots[slot].last != 0) slot = (slot + 1) & (mSlots.size() - 1);
        return slot;
    }

    // In half of the tables ids rise in even steps: then the place of a row follows from its id, without the slots.
    template <class KeyOf>
    void DetectStep(KeyOf keyOf) {
        if (mCount < 2) return;
        mFirst = std::invoke(keyOf, mLines[0]);
        const int64_t distance = std::invoke(keyOf, mLines[1]) - int64_t{mFirst};
        for (int64_t row = 1; row < mCount; ++row)
            if (std::invoke(keyOf, mLines[row]) != mFirst + row * distance) return;
        if (distance > 0) mStep = static_cast<uint32_t>(distance);
    }

    const Line* mLines;
    const uint32_t mCount;
    int32_t mFirst = 0;
    uint32_t mStep = 0;  // 0: the keys don't rise in even steps
    std::vector<Slot> mSlots;
    const int mShift = std::countl_zero(mSlots.size()) + 1;  // leaves the bits of a slot's number
    std::vector<const Line*> mRows;                          // sorted by key
    std::vector<Rows> mGroups;                               // the rows of a key, stored at the index of its last row
};

// The common part of tables from files and tables in the program. `Source` provides the rows.
template <class Columns, class Source>
class TableOf {
public:
    using Line = typename Columns::Line;

    static const std::vector<Line>& DataList() { return ConfigDb::Once<&Source::Load>().lines; }
    static int32_t DataCount() { return static_cast<int32_t>(DataList().size()); }
    static Ptr<const Line> LineAt(int32_t index) {
        return index >= 0 && index < DataCount() ? &DataList()[index] : nullptr;
    }

    // Finds rows by a column or a function of the row: LastBy<&Line::Type>(type). There are functions for all of them,
    // the first, and the last.
    template <auto KeyOf, class Key>
    static std::span<const Line* const> AllBy(const Key& key) {
        return IndexBy<KeyOf>().All(key);
    }
    template <auto KeyOf, class Key>
    static Ptr<const Line> FirstBy(const Key& key) {
        auto rows = AllBy<KeyOf>(key);
        return rows.empty() ? nullptr : rows.front();
    }
    template <auto KeyOf, class Key>
    static Ptr<const Line> LastBy(const Key& key) {
        return IndexBy<KeyOf>().Last(key);
    }
    template <auto KeyOf>
    static const auto& IndexBy() {
        return ConfigDb::Once<&MakeIndex<KeyOf>>();
    }

    static constexpr TableInfo Info() {
        return {Columns::Name, Columns::List, &DataCount,
                [](int32_t index) -> const void* { return LineAt(index).Raw(); }};
    }

protected:
    using IdType = std::remove_cvref_t<std::invoke_result_t<decltype(Columns::Key), const Line&>>;

private:
    template <auto KeyOf>
    static auto MakeIndex() {
        using Key = std::remove_cvref_t<std::invoke_result_t<decltype(KeyOf), const Line&>>;
        return RowIndex<Line, Key>(DataList(), KeyOf);
    }
};

template <class Line>
struct LoadedRows {
    std::vector<Line> lines;
    std::unique_ptr<const std::string> file;  // the rows' texts point into it

    void OnLoaded() {
        if constexpr (requires(Line& line) { line.OnLoaded(); })
            for (Line& line : lines) line.OnLoaded();
    }
};

template <class Columns>
class ConfigTable : public TableOf<Columns, ConfigTable<Columns>> {
public:
    using Table = TableOf<Columns, ConfigTable<Columns>>;
    using Line = typename Columns::Line;

    // If an id has several rows, the last one. Compiled-in tables take the first.
    static Ptr<const Line> GetDataById(const typename Table::IdType& id) {
        return Table::template LastBy<Columns::Key>(id);
    }
    static void StaticLoad() { Table::DataList(); }
    static void StaticLoadAndBuild() { Table::template IndexBy<Columns::Key>(); }

    static LoadedRows<Line> Load() {
        LoadedRows<Line> rows;
        rows.file = ConfigDb::ReadFile(Columns::Name, [&rows](ByteReader& in) {
            RowReader reader(in, Columns::List);
            rows.lines.reserve(reader.Count());
            for (size_t i = 0; i < reader.Count(); ++i) reader.Read(&rows.lines.emplace_back());
        });
        if (!rows.file) rows.lines.clear();
        rows.OnLoaded();
        return rows;
    }
};

template <class Columns>
class CompiledTable : public TableOf<Columns, CompiledTable<Columns>> {
public:
    using Table = TableOf<Columns, CompiledTable<Columns>>;
    using Line = typename Columns::Line;

    static Ptr<const Line> GetLineData(const typename Table::IdType& id) {
        return Table::template FirstBy<Columns::Key>(id);
    }
    // In the order of their ids; DataList has the order of the file.
    static const std::vector<const Line*>& SortedLines() { return ConfigDb::Once<&Sort>(); }

    static LoadedRows<Line> Load() {
        LoadedRows<Line> rows;
        rows.lines.assign(Columns::Rows().begin(), Columns::Rows().end());
        rows.OnLoaded();
        return rows;
    }

private:
    static std::vector<const Line*> Sort() {
        std::vector<const Line*> lines;
        for (const Line& line : Table::DataList()) lines.push_back(&line);
        std::sort(lines.begin(), lines.end(),
                  [](const Line* a, const Line* b) { return a->*Columns::Key < b->*Columns::Key; });
        return lines;
    }
};

#define ROWS(Table, rows) \
    std::span<const Table::Line> Table##Columns::Rows() { return rows; }
