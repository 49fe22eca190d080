#pragma once
// The config database: where tables get their files from, what is kept of them in memory, and the list of all tables.
// A table is read at its first use. Main thread only.

#include <functional>
#include <memory>
#include <new>
#include <string>

#include "config/Cells.h"
#include "engine/io/Bytes.h"
#include "engine/io/Stream.h"

// What others need to know of a table without its type: tools, tests, readers that find a column by name.
struct TableInfo {
    const char* name;
    std::span<const Column> columns;
    int32_t (*dataCount)();
    const void* (*lineAt)(int32_t index);
};

namespace ConfigDb {

// From a table's name to its file; none when it can't be opened, which the opener logs.
using Opener = std::function<Ref<Stream>(const std::string& table)>;

// Forgets all rows and whatever was worked out from them, and reads from `opener` from now on.
void Reset(Opener opener);

// The tables that come from files, in registry order.
std::span<const TableInfo> Tables();
const TableInfo* FindTable(std::string_view name);

// Something made from tables, until the next Reset.
class Kept {
protected:
    constexpr Kept() = default;
    void Enlist();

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
        if (!made) [[unlikely]] {
            new (&value) T(make());
            Enlist();
            made = true;
        }
        return value;
    }

private:
    void Drop() override {
        made = false;
        value.~T();
    }

    union {
        T value;
    };
    bool made = false;
};

template <auto Make>
inline constinit KeptValue<decltype(Make())> kept;

// The result of a function over tables, worked out once: Once<&FindHighestLevel>().
template <auto Make>
const auto& Once() {
    return kept<Make>.Get(Make);
}

// Opens the table's file for `read` and answers its bytes, into which the rows' texts point. None when that fails, after
// a line in the log.
std::unique_ptr<const std::string> ReadFile(const char* table, const std::function<void(ByteReader&)>& read);

}  // namespace ConfigDb

// The registry's face for those who know tables by number.
namespace ConfigLoader {
int32_t ConfigCount();
void LoadConfigByIndex(int32_t index);
}  // namespace ConfigLoader
