#include "social/chat/messages/ChatDbProxy.h"

#include <algorithm>
#include <filesystem>

#include "app/platform/PlatformHelper.h"
#include "engine/core/Log.h"
#include "engine/data/SqlFile.h"
#include "engine/io/Files.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChannelModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/IMMsgItem.h"

namespace Chat {
namespace {

// ---- the tables ----

template <class Row>
struct Column {
    const char *Name, *Type;
    SqlValue (*Get)(const Row& row);
    void (*Set)(Row& row, const SqlRow& from, int32_t column);
};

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
                if constexpr (std::is_same_v<T, std::string>)
                    row.*Field = from.Text(column);
                else if constexpr (std::is_same_v<T, bool>)
                    row.*Field = from.Int(column) == 1;
                else
                    row.*Field = static_cast<T>(from.Int(column));
            }};
}

#define STORED(Field) ColumnOf<Row, &Row::Field>(#Field)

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

// ---- their statements, each made once ----

template <class Row, class Part>
std::string JoinedColumns(const char* separator, Part part) {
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
    static const std::string sql =
        Format("INSERT OR IGNORE INTO {0} ({1}) VALUES ({2})", Table<Row>::Name, ColumnNames<Row>(),
               JoinedColumns<Row>(",", [](const Column<Row>&) { return std::string("?"); }));
    return sql;
}
template <class Row>
const std::string& UpdateSql() {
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
    file.Query(Format("PRAGMA table_info({0})", name), {}, [&](const SqlRow& row) { present.push_back(row.Text(1)); });
    for (const Column<Row>& column : Table<Row>::Columns)
        if (!std::ranges::count(present, column.Name))
            file.Run(Format("ALTER TABLE {0} ADD COLUMN {1} {2}", name, column.Name, column.Type));
}

void CreateTables(SqlFile& file) {
    file.Begin();
    CreateTable<ChannelTable>(file);
    CreateTable<ChatTable>(file);
    CreateTable<UserTable>(file);
    CreateTable<SettingTable>(file);
    // The version of these tables, for clients that change them later. Nobody reads it yet.
    file.Run("CREATE TABLE IF NOT EXISTS ChatVersion (_Id INTEGER, Version INTEGER)");
    file.Run("INSERT INTO ChatVersion SELECT 0, 0 WHERE NOT EXISTS (SELECT * FROM ChatVersion)");
    file.Run("CREATE UNIQUE INDEX IF NOT EXISTS channelid_seqid_index ON Chat (ChannelId, SequenceId)");
    file.Run("CREATE INDEX IF NOT EXISTS User_Uid ON User (Uid)");
    file.Commit();
}

}  // namespace

ChatDbProxy::ChatDbProxy(ChatSystem& system) : KelSystemController(system) {}
ChatDbProxy::~ChatDbProxy() = default;

// ---- the file ----

std::string ChatDbProxy::GetDbPath() const {
    const std::string& uid = Me().Uid;
    if (uid.empty()) return "database/chat/default";
    return Format("database/chat/s{0}_{1}", User().CurrentServerId, Files::SafeName(uid));
}

void ChatDbProxy::InitializeDatabase() {
    const std::string path = Files::DataFolder() + "/" + GetDbPath() + "/" + DB_NAME;
    if (mFile && path == mFullPath) return;  // this wasn't a login, only an automatic reconnect
    mFrameBatch.reset();                     // it belongs to the file before
    mFullPath = path;
    mFile = nullptr;
    constexpr int64_t reservedMb = 100;
    if (PlatformHelper::GetFreeDiskSpaceMb() <= reservedMb) return;
    try {
        OpenFile();
    } catch (const SqlError& error) {
        Log::Warning("the chat's history can't be opened: {0}", error.what());
        mFile = nullptr;
        if (!error.IsDamage()) return;
        // All of it comes back from the server.
        SqlFile::Remove(mFullPath);
        Guard("beginning the chat's history anew", [this] { OpenFile(); });
    }
}

void ChatDbProxy::OpenFile() {
    std::error_code failure;  // ignored: without the folder, the file can't be opened either
    std::filesystem::create_directories(std::filesystem::path(mFullPath).parent_path(), failure);
    auto file = std::make_unique<SqlFile>(mFullPath);
    CreateTables(*file);
    mFile = std::move(file);
}

void ChatDbProxy::RemoveDatabase() {
    mFile = nullptr;
    if (!mFullPath.empty()) SqlFile::Remove(mFullPath);
}

void ChatDbProxy::OnUnloaded() {
    mFrameBatch.reset();
    mFile = nullptr;
}

template <class Step>
void ChatDbProxy::Try(const char* during, Step&& step) {
    if (!mFile) return;
    try {
        step(*mFile);
    } catch (const SqlError& error) {
        Log::Warning("{0} the chat's history: {1}", during, error.what());
        // The next login begins it anew. Opening the damaged file then might succeed, and the damage would stay.
        if (error.IsDamage()) RemoveDatabase();
    }
}

ChatDbProxy::Batch::Batch(ChatDbProxy& proxy) : mProxy(&proxy) {
    ++mProxy->mOpenBatches;
    if (mProxy->mOpenBatches == 1) mProxy->Try("writing", [](SqlFile& file) { file.Begin(); });
}

ChatDbProxy::Batch::~Batch() {
    --mProxy->mOpenBatches;
    if (mProxy->mOpenBatches > 0) return;
    for (const Ref<ChannelModel>& channel : std::exchange(mProxy->mChangedChannels, {})) mProxy->WriteChannel(*channel);
    mProxy->Try("writing", [](SqlFile& file) { file.Commit(); });
}

void ChatDbProxy::BatchThisFrame() {
    if (mFrameBatch) return;
    mFrameBatch.emplace(*this);
    Timer::PostToEndOfFrame({this, [this] { mFrameBatch.reset(); }});
}

template <class Row, class... Args>
RefList<Row> ChatDbProxy::QueryRows(const std::string& condition, std::initializer_list<SqlValue> values,
                                    Args&... args) {
    using Base = typename Row::TableRow;
    RefList<Row> rows;
    Try("reading", [&](SqlFile& file) {
        const std::string sql = Format("SELECT {0} FROM {1} {2}", ColumnNames<Base>(), Table<Base>::Name, condition);
        file.Query(sql, values, [&](const SqlRow& from) {
            Ref<Row> row = Make<Row>(args...);
            ReadColumns<Base>(*row, from);
            rows.push_back(row);
        });
    });
    return rows;
}

// ---- channels ----

RefList<ChannelModel> ChatDbProxy::QueryAllChannels() { return QueryRows<ChannelModel>("", {}, mParentSystem); }

RefList<ChannelModel> ChatDbProxy::QueryChannelsByType(EnumChannelType type) {
    return QueryRows<ChannelModel>("WHERE ChannelType=?", {static_cast<int32_t>(type)}, mParentSystem);
}

Ref<ChannelModel> ChatDbProxy::TryQueryOneChannel(const std::string& channelId) {
    const RefList<ChannelModel> channels =
        QueryRows<ChannelModel>("WHERE ChannelID=? LIMIT 1", {channelId}, mParentSystem);
    return channels.empty() ? nullptr : channels.front();
}

void ChatDbProxy::SaveChannel(const Ref<ChannelModel>& channel) {
    if (mOpenBatches == 0) return WriteChannel(*channel);
    if (!std::ranges::count(mChangedChannels, channel)) mChangedChannels.push_back(channel);
}

void ChatDbProxy::WriteChannel(const ChannelTable& channel) {
    Try("writing", [&](SqlFile& file) { Save(file, channel, channel.ChannelID); });
}

void ChatDbProxy::DeleteChannel(const ChannelTable& channel) {
    std::erase_if(mChangedChannels,
                  [&](const Ref<ChannelModel>& each) { return each->ChannelID == channel.ChannelID; });
    const Batch batch(*this);
    Try("writing", [&](SqlFile& file) {
        file.Run("DELETE FROM Channel WHERE ChannelID=?", {channel.ChannelID});
        file.Run("DELETE FROM Chat WHERE ChannelId=?", {channel.ChannelID});
    });
}

// ---- messages ----

MsgItems ChatDbProxy::QueryLatestMessage(const std::string& channelId, int32_t count) {
    return QueryRows<IMMsgItem>("WHERE ChannelId=? ORDER BY SequenceId DESC LIMIT ?", {channelId, count});
}

MsgItems ChatDbProxy::QueryChatWithRange(const std::string& channelId, int32_t startSeqId, int32_t endSeqId) {
    return QueryRows<IMMsgItem>("WHERE ChannelId=? AND SequenceId>? AND SequenceId<? ORDER BY SequenceId DESC LIMIT ?",
                                {channelId, startSeqId, endSeqId, DB_MAX_PULL_SIZE});
}

int32_t ChatDbProxy::GetMaxSequenceIdLessThan(const std::string& channelId, int32_t sequenceId) {
    int64_t highest = 0;
    Try("reading", [&](SqlFile& file) {
        file.Query("SELECT MAX(SequenceId) FROM Chat WHERE ChannelId=? AND SequenceId<?", {channelId, sequenceId},
                   [&](const SqlRow& row) { highest = row.Int(0); });
    });
    return static_cast<int32_t>(highest);
}

MsgItems ChatDbProxy::QueryMessageBySequenceIds(const std::string& channelId, const std::vector<int32_t>& sequenceIds) {
    std::string ids;
    for (int32_t id : sequenceIds) ids += (ids.empty() ? "" : ",") + std::to_string(id);
    return QueryRows<IMMsgItem>(Format("WHERE ChannelId=? AND SequenceId IN ({0})", ids), {channelId});
}

bool ChatDbProxy::IsPreDataExistInDb(const std::string& channelId, int32_t sequenceId) {
    return sequenceId != 0 && !QueryMessageBySequenceIds(channelId, {sequenceId - 1}).empty();
}

bool ChatDbProxy::IsNextDataExistInDb(const std::string& channelId, int32_t sequenceId) {
    return !QueryMessageBySequenceIds(channelId, {sequenceId + 1}).empty();
}

void ChatDbProxy::BatchInsertMessage(const MsgItems& messages) {
    if (messages.empty()) return;
    const Batch batch(*this);
    Try("writing", [&](SqlFile& file) {
        for (const Ref<IMMsgItem>& message : messages) file.Run(InsertSql<ChatTable>(), ValuesOf<ChatTable>(*message));
    });
}

void ChatDbProxy::UpdateMsgToDb(const ChatTable& message) {
    std::vector<SqlValue> values = ValuesOf(message);
    values.insert(values.end(), {message.ChannelId, message.SequenceId});
    Try("writing", [&](SqlFile& file) { file.Run(UpdateSql<ChatTable>(), values); });
}

void ChatDbProxy::DeleteOldMessages(const std::string& channelId, int32_t keepCount) {
    Try("writing", [&](SqlFile& file) {
        file.Run(
            "DELETE FROM Chat WHERE ChannelId=? AND SequenceId<="
            "(SELECT SequenceId FROM Chat WHERE ChannelId=? ORDER BY SequenceId DESC LIMIT 1 OFFSET ?)",
            {channelId, channelId, keepCount});
    });
}

// ---- users ----

RefList<IMUserInfo> ChatDbProxy::QueryAllUsers() { return QueryRows<IMUserInfo>("", {}); }

Ref<IMUserInfo> ChatDbProxy::QueryUserById(const std::string& uid) {
    const RefList<IMUserInfo> users = QueryRows<IMUserInfo>("WHERE Uid=? LIMIT 1", {uid});
    return users.empty() ? nullptr : users.front();
}

void ChatDbProxy::SaveUser(const UserTable& user) {
    Try("writing", [&](SqlFile& file) { Save(file, user, user.Uid); });
}

// ---- when rooms were last asked for ----

int32_t ChatDbProxy::QueryLastRoomUpdateTime() {
    int64_t time = 0;
    Try("reading", [&](SqlFile& file) {
        file.Query("SELECT LastRoomUpdate FROM Setting WHERE Uid=?", {Me().Uid},
                   [&](const SqlRow& row) { time = row.Int(0); });
    });
    return static_cast<int32_t>(time);
}

void ChatDbProxy::UpdateLastRoomUpdateTime(int64_t worldSeconds) {
    const SettingTable setting{Me().Uid, worldSeconds};
    Try("writing", [&](SqlFile& file) { Save(file, setting, setting.Uid); });
}

}  // namespace Chat
