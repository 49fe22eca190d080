#include "engine/data/SqlFile.h"

#include <sqlite3.h>

#include "engine/io/Files.h"
#include "engine/text/Format.h"

// The lowest byte is the kind of error; SQLite puts details above it.
bool SqlError::IsDamage() const { return (Code & 0xff) == SQLITE_CORRUPT || (Code & 0xff) == SQLITE_NOTADB; }

int64_t SqlRow::Int(int32_t column) const { return sqlite3_column_int64(statement, column); }

std::string SqlRow::Text(int32_t column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : std::string();
}

SqlFile::SqlFile(const std::string& path) {
    try {
        Check(sqlite3_open(path.c_str(), &file), "opening " + path);
        // Changes are appended to a second file, which is fast. A crash may lose those of the last moment.
        Run("PRAGMA journal_mode=WAL");
        Run("PRAGMA synchronous=NORMAL");
    } catch (...) {
        for (const auto& [sql, statement] : statements) sqlite3_finalize(statement);
        sqlite3_close(file);
        throw;
    }
}

SqlFile::~SqlFile() {
    for (const auto& [sql, statement] : statements) sqlite3_finalize(statement);
    sqlite3_close(file);
}

void SqlFile::Remove(const std::string& path) {
    for (const char* beside : {"", "-wal", "-shm", "-journal"}) Files::Remove(path + beside);
}

void SqlFile::Check(int32_t code, std::string_view during) const {
    if (code == SQLITE_OK || code == SQLITE_DONE || code == SQLITE_ROW) return;
    throw SqlError(Format("{0}: {1}", during, file ? sqlite3_errmsg(file) : sqlite3_errstr(code)), code);
}

sqlite3_stmt* SqlFile::Prepare(std::string_view sql) {
    if (auto found = statements.find(sql); found != statements.end()) return found->second;
    sqlite3_stmt* statement = nullptr;
    Check(sqlite3_prepare_v2(file, sql.data(), static_cast<int>(sql.size()), &statement, nullptr), sql);
    return statements.emplace(sql, statement).first->second;
}

// A statement with its values. However it ends, it is ready for the next run.
struct SqlFile::RunningStatement {
    RunningStatement(SqlFile& file, std::string_view sql, Values values)
        : file(file), sql(sql), statement(file.Prepare(sql)) {
        int32_t place = 0;
        for (const SqlValue& each : values) {
            ++place;
            if (const int64_t* number = std::get_if<int64_t>(&each.value)) {
                file.Check(sqlite3_bind_int64(statement, place, *number), sql);
            } else {
                const std::string_view text = std::get<std::string_view>(each.value);
                const char* start = text.data() ? text.data() : "";  // a null pointer would bind NULL
                file.Check(sqlite3_bind_text(statement, place, start, static_cast<int>(text.size()), SQLITE_STATIC),
                           sql);
            }
        }
    }
    ~RunningStatement() {
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
    }
    // True: there is another row. False: it is done.
    bool Step() {
        const int32_t code = sqlite3_step(statement);
        file.Check(code, sql);
        return code == SQLITE_ROW;
    }

    SqlFile& file;
    const std::string_view sql;
    sqlite3_stmt* const statement;
};

int32_t SqlFile::Run(std::string_view sql, Values values) {
    RunningStatement running(*this, sql, values);
    while (running.Step()) {
    }
    return sqlite3_changes(file);
}

void SqlFile::Query(std::string_view sql, Values values, const OnRow& onRow) {
    RunningStatement running(*this, sql, values);
    while (running.Step()) onRow(SqlRow(running.statement));
}

void SqlFile::Begin() {
    if (depth == 0) Run("BEGIN");
    ++depth;
}

void SqlFile::Commit() {
    if (depth == 0) return;  // its Begin has failed
    --depth;
    if (depth > 0) return;
    try {
        if (!sqlite3_get_autocommit(file)) Run("COMMIT");  // a full disk may have ended it already
    } catch (...) {
        if (!sqlite3_get_autocommit(file)) sqlite3_exec(file, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}
