/*
 * Everything here follows from the column lists in the Table specialisations: the statements, the
 * values bound to them and the reading of results walk the same list in the same order.
 * CreateTables has to run first on a file, since it makes the tables and adds columns that an
 * existing one lacks. After that Save writes a record by trying an update and then an insert,
 * while ReadColumns fills a record from a row whose columns were selected in the order of
 * ColumnNames.
 */
#pragma once
// How the chat's history is stored: a table of SQLite for each of these records, with a column for each stored field.
// Only ChatDbProxy uses it.

#include <algorithm>

#include "engine/data/SqlFile.h"
#include "engine/text/Format.h"
#include "social/chat/ChatTables.h"

namespace Chat::Sql {

// ---- the tables ----

template <class Row>
struct Column {
    const char *Name, *Type;
    SqlValue (*Get)(const Row& row);
    void (*Set)(Row& row, const SqlRow& from, int32_t column);
};

// Bools, enums and 32-bit numbers become INTEGER. SQLite gives BIGINT the same integer affinity,
// so the two differ in the schema's text, not in what they can hold.
template <class T>
constexpr const char* TypeOf() {
    if (std::is_same_v<T, std::string>) return "VARCHAR";
    return std::is_same_v<T, int64_t> ? "BIGINT" : "INTEGER";
}

template <class Row, auto Field>
constexpr Column<Row> ColumnOf(const char* name) {
    using T = std::remove_cvref_t<decltype(std::declval<Row>().*Field)>;
    return {name, TypeOf<T>(), [](const Row& row) -> SqlValue { return row.*Field; },
            [](Row& row, const SqlRow& from, int32_t column) {
                // The branch must be chosen at compile time, as a text can't be cast from a
                // number. A bool is true only for a stored 1, and enums are cast back without a
                // check of their range.
                if constexpr (std::is_same_v<T, std::string>)
                    row.*Field = from.Text(column);
                else if constexpr (std::is_same_v<T, bool>)
                    row.*Field = from.Int(column) == 1;
                else
                    row.*Field = static_cast<T>(from.Int(column));
            }};
}

// A column that is named after its field.
#define STORED(Field) ColumnOf<Row, &Row::Field>(#Field)

// Declared without a body, so a record that has no specialisation fails to compile.
template <class Row>
struct Table;

template <>
struct Table<ChannelTable> {
    using Row = ChannelTable;
    static constexpr const char *Name = "Channel", *Key = "ChannelID=?";
    static constexpr Column<Row> Columns[] = {
        STORED(TableVer),
        STORED(ChannelType),
        STORED(ChannelID),
        STORED(MemberUidString),
        STORED(RoomOwner),
        STORED(IsMember),
        STORED(ChannelName),
        {"UnreadCount", "INTEGER", [](const Row& row) -> SqlValue { return row.ListenedUnreadCount.Value(); },
         [](Row& row, const SqlRow& from, int32_t column) {
             row.ListenedUnreadCount.SetValue(static_cast<int32_t>(from.Int(column)));
         }},
        STORED(LatestId),
        STORED(LatestTime),
        STORED(LastReadTime),
        STORED(LatestModifyTime),
        STORED(Settings),
        STORED(IsMod),
        STORED(LastReadSeqId),
        STORED(CreateTime)};
};

template <>
struct Table<ChatTable> {
    using Row = ChatTable;
    // Two placeholders: an update of this table needs the channel's id and then the sequence
    // number after the column values. Save appends a single key and so suits the tables with one
    // placeholder.
    static constexpr const char *Name = "Chat", *Key = "ChannelId=? AND SequenceId=?";
    static constexpr Column<Row> Columns[] = {
        STORED(TableVer),
        STORED(SequenceId),
        STORED(Uid),
        STORED(ChannelType),
        STORED(ChannelId),
        STORED(CreateTime),
        STORED(SendLocalTime),
        STORED(Post),
        STORED(Msg),
        STORED(TranslateMsg),
        STORED(OriginalLang),
        STORED(TranslatedLang),
        STORED(SendState),
        STORED(AttachmentId),
        STORED(Media),
        STORED(TitleId),
        STORED(ServerId),
        STORED(SuperWeaponItem),
        STORED(HeadFrame),
        STORED(ChatBubbleBg),
        // Files from before this column existed contain only texts of players.
        {"ChatType", "INTEGER DEFAULT 4", [](const Row& row) -> SqlValue { return row.ChatType; },
         [](Row& row, const SqlRow& from, int32_t column) { row.ChatType = RoomChatType(from.Int(column)); }}};
};

template <>
struct Table<UserTable> {
    using Row = UserTable;
    static constexpr const char *Name = "User", *Key = "Uid=?";
    static constexpr Column<Row> Columns[] = {STORED(TableVer),
                                              STORED(Uid),
                                              STORED(UserName),
                                              STORED(AllianceId),
                                              STORED(Asn),
                                              STORED(AllianceRank),
                                              STORED(ServerId),
                                              STORED(CrossFightSrcServerId),
                                              STORED(HeadPic),
                                              STORED(HeadPicVer),
                                              STORED(OfficerName),
                                              STORED(OfficerType),
                                              STORED(HeadFrame),
                                              STORED(ChatBubbleBg),
                                              STORED(VipLevel),
                                              STORED(VipEndTime),
                                              STORED(LastUpdateTime),
                                              STORED(LastChatTime),
                                              STORED(Gmod)};
};

struct SettingTable {
    std::string Uid;
    int64_t LastRoomUpdate = 0;  // world seconds
};
template <>
struct Table<SettingTable> {
    using Row = SettingTable;
    static constexpr const char *Name = "Setting", *Key = "Uid=?";
    static constexpr Column<Row> Columns[] = {STORED(Uid), STORED(LastRoomUpdate)};
};

#undef STORED

// ---- their statements, each made once ----

template <class Row, class Part>
std::string JoinedColumns(const char* separator, Part part) {
    // part has to return a std::string, since two plain C strings can't be added. No separator is
    // put in while text is still empty, so SettingTable gives Uid,LastRoomUpdate.
    std::string text;
    for (const Column<Row>& column : Table<Row>::Columns) text += (text.empty() ? "" : separator) + part(column);
    return text;
}
template <class Row>
std::string ColumnNames() {
    return JoinedColumns<Row>(",", [](const Column<Row>& column) { return std::string(column.Name); });
}

template <class Row>
const std::string& InsertSql() {
    // A row that would break a unique index is skipped without an error.
    static const std::string sql =
        Format("INSERT OR IGNORE INTO {0} ({1}) VALUES ({2})", Table<Row>::Name, ColumnNames<Row>(),
               JoinedColumns<Row>(",", [](const Column<Row>&) { return std::string("?"); }));
    return sql;
}
template <class Row>
const std::string& UpdateSql() {
    // For SettingTable this is UPDATE Setting SET Uid=?,LastRoomUpdate=? WHERE Uid=?, so three
    // values are bound: the two columns and then the key.
    static const std::string sql =
        Format("UPDATE {0} SET {1} WHERE {2}", Table<Row>::Name,
               JoinedColumns<Row>(",", [](const Column<Row>& column) { return column.Name + std::string("=?"); }),
               Table<Row>::Key);
    return sql;
}

template <class Row>
std::vector<SqlValue> ValuesOf(const Row& row) {
    std::vector<SqlValue> values;
    values.reserve(std::size(Table<Row>::Columns) + 2);  // an update adds up to two keys
    for (const Column<Row>& column : Table<Row>::Columns) values.push_back(column.Get(row));
    return values;
}

template <class Row>
void ReadColumns(Row& row, const SqlRow& from) {
    // Fields are set by position, not by name. A SELECT * would put _Id at 0 and shift the fields
    // by one.
    int32_t index = 0;
    for (const Column<Row>& column : Table<Row>::Columns) {
        column.Set(row, from, index);
        ++index;
    }
}

// Updates the row that has this key, or adds it.
template <class Row>
void Save(SqlFile& file, const Row& row, const std::string& key) {
    std::vector<SqlValue> values = ValuesOf(row);
    values.push_back(key);
    if (file.Run(UpdateSql<Row>(), values) > 0) return;
    // The insert has no WHERE, so the key must go, or there would be one value more than
    // placeholders.
    values.pop_back();
    file.Run(InsertSql<Row>(), values);
}

// A file of an older client lacks some columns.
template <class Row>
void CreateTable(SqlFile& file) {
    const char* name = Table<Row>::Name;
    file.Run(Format(
        "CREATE TABLE IF NOT EXISTS {0} (_Id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL, {1})", name,
        JoinedColumns<Row>(",", [](const Column<Row>& each) { return Format("{0} {1}", each.Name, each.Type); })));
    std::vector<std::string> present;
    // Column 1 of table_info is the name. The query runs after the CREATE, so a new table already
    // lists its columns and nothing is altered below.
    file.Query(Format("PRAGMA table_info({0})", name), {}, [&](const SqlRow& row) { present.push_back(row.Text(1)); });
    // An added column goes to the end of the table, whatever its place in the list, so the
    // statements must name their columns. Existing rows get NULL in it unless its type carries a
    // DEFAULT, as that of ChatType does.
    for (const Column<Row>& column : Table<Row>::Columns)
        if (!std::ranges::count(present, column.Name))
            file.Run(Format("ALTER TABLE {0} ADD COLUMN {1} {2}", name, column.Name, column.Type));
}

inline void CreateTables(SqlFile& file) {
    file.Begin();
    CreateTable<ChannelTable>(file);
    CreateTable<ChatTable>(file);
    CreateTable<UserTable>(file);
    CreateTable<SettingTable>(file);
    // The version of these tables, for clients that change them later. Nobody reads it yet.
    file.Run("CREATE TABLE IF NOT EXISTS ChatVersion (_Id INTEGER, Version INTEGER)");
    file.Run("INSERT INTO ChatVersion SELECT 0, 0 WHERE NOT EXISTS (SELECT * FROM ChatVersion)");
    // This index makes the insert skip a message whose channel and sequence number are stored
    // already. The one on User isn't unique, so there it is the update in Save that keeps a uid
    // from getting a second row.
    file.Run("CREATE UNIQUE INDEX IF NOT EXISTS channelid_seqid_index ON Chat (ChannelId, SequenceId)");
    file.Run("CREATE INDEX IF NOT EXISTS User_Uid ON User (Uid)");
    file.Commit();
}

}  // namespace Chat::Sql
