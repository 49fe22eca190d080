#pragma once
// The config database: opens the tables' files, keeps what was read from them, and has the list of all tables. A table
// is read at its first use. Main thread only.

#include <functional>
#include <memory>
#include <new>
#include <string>

#include "config/Cells.h"
#include "engine/io/Bytes.h"
#include "engine/io/Stream.h"

// Describes a table without its type, for tools, tests, and code that finds columns by name.
struct TableInfo {
    const char* name;
    std::span<const Column> columns;
    int32_t (*dataCount)();
    const void* (*lineAt)(int32_t index);
};

namespace ConfigDb {

// Opens the file of a table. If it can't, it logs that and returns null.
using Opener = std::function<Ref<Stream>(const std::string& table)>;

// Deletes all rows and everything computed from them. From now on, files are opened by `opener`.
void Reset(Opener opener);

// The tables that come from files, in registry order.
std::span<const TableInfo> Tables();
const TableInfo* FindTable(std::string_view name);

// A value computed from tables. It is kept until the next Reset.
class Kept {
protected:
    constexpr Kept() = default;
    void Enlist();  // for the next Reset

private:
    friend struct State;
    virtual void Drop() = 0;
};

template <class T>
class KeptValue final : Kept {
public:
    constexpr KeptValue() {}
    ~KeptValue() {}

    const T& Get(T (*make)()) {
        if (!mMade) [[unlikely]]
            Fill(make);
        return mValue;
    }

private:
    [[gnu::noinline]] void Fill(T (*make)()) {  // hundreds of places call Get: there it stays short
        new (&mValue) T(make());
        Enlist();
        mMade = true;
    }
    void Drop() override {
        mMade = false;
        mValue.~T();
    }

    union {
        T mValue;  // only if mMade
    };
    bool mMade = false;
};

template <auto Make>
inline constinit KeptValue<decltype(Make())> kept;

// The result of a function that uses tables, computed only once: Once<&FindHighestLevel>().
template <auto Make>
const auto& Once() {
    return kept<Make>.Get(Make);
}

// Opens the table's file for `read`, and returns its bytes: the rows' texts point into them. If that fails, logs it and
// returns null.
std::unique_ptr<const std::string> ReadFile(const char* table, const std::function<void(ByteReader&)>& read);

}  // namespace ConfigDb

// Access to the list of tables by number.
namespace ConfigLoader {
int32_t ConfigCount();
void LoadConfigByIndex(int32_t index);
}  // namespace ConfigLoader
