#pragma once
// A SQLite file. Values are bound to the places of a statement, and are never a part of its text:
//
//   SqlFile file(path);
//   file.Run("DELETE FROM Chat WHERE ChannelId=?", {id});
//   file.Query("SELECT Msg, Post FROM Chat WHERE ChannelId=?", {id}, [&](const SqlRow& row) { ...row.Text(0)... });
//
// Errors throw SqlError. A statement is prepared once, by its text: keep texts few, and don't run one while it gives
// rows.

#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

struct SqlError : std::runtime_error {
    SqlError(const std::string& what, int32_t code) : std::runtime_error(what), Code(code) {}
    const int32_t Code;
    bool IsDamage() const;  // the file is broken, or never was one
};

// An integer, a truth, an enumeration or a text. The text must last until the statement has run.
class SqlValue {
public:
    template <class T, class = std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>>>
    SqlValue(T value) : value(static_cast<int64_t>(value)) {}
    SqlValue(std::string_view value) : value(value) {}
    SqlValue(const std::string& value) : value(std::string_view(value)) {}
    SqlValue(const char* value) : value(std::string_view(value)) {}

private:
    friend class SqlFile;
    std::variant<int64_t, std::string_view> value;
};

// Columns count from 0. What is missing or of another type reads as SQLite converts it: 0, or an empty text.
class SqlRow {
public:
    int64_t Int(int32_t column) const;
    std::string Text(int32_t column) const;

private:
    friend class SqlFile;
    explicit SqlRow(sqlite3_stmt* statement) : statement(statement) {}
    sqlite3_stmt* statement;
};

class SqlFile {
public:
    using Values = std::span<const SqlValue>;
    using OnRow = std::function<void(const SqlRow&)>;

    explicit SqlFile(const std::string& path);  // made when missing
    ~SqlFile();
    SqlFile(const SqlFile&) = delete;
    SqlFile& operator=(const SqlFile&) = delete;
    static void Remove(const std::string& path);  // with the files that SQLite keeps beside it

    int32_t Run(std::string_view sql, Values values = {});  // answers how many rows it changed
    int32_t Run(std::string_view sql, std::initializer_list<SqlValue> values) {
        return Run(sql, Values(values.begin(), values.size()));
    }
    void Query(std::string_view sql, Values values, const OnRow& onRow);
    void Query(std::string_view sql, std::initializer_list<SqlValue> values, const OnRow& onRow) {
        Query(sql, Values(values.begin(), values.size()), onRow);
    }

    // Writes between Begin and Commit take effect together, or not at all. An inner pair belongs to the outer one.
    // Commit after a failed statement, too, or drop the file: otherwise all later writes wait for it.
    void Begin();
    void Commit();

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    struct RunningStatement;
    sqlite3_stmt* Prepare(std::string_view sql);
    void Check(int32_t code, std::string_view during) const;

    sqlite3* file = nullptr;
    std::unordered_map<std::string, sqlite3_stmt*, Hash, std::equal_to<>> statements;
    int32_t depth = 0;  // of Begins without their Commit
};
