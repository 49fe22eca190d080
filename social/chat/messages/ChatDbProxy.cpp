/*
 * Keeps channels, messages, users and one time per player in an SQL file, which InitializeDatabase
 * must open after a login. Reads and writes of rows go through Try, which does nothing without a
 * file and turns SQL errors into log lines, so callers get empty results instead of exceptions. A
 * damaged file is deleted at once, and the proxy then runs without one until InitializeDatabase is
 * called again. Writes can be gathered in nested batches that share a counter and a list of
 * changed channels; the outermost batch begins and commits the transaction. A batch has to end
 * before mFile or mFullPath changes, since its end still writes.
 */
#include "social/chat/messages/ChatDbProxy.h"

#include <algorithm>
#include <filesystem>

#include "app/platform/PlatformHelper.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/text/Join.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChannelModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatSql.h"
#include "social/chat/messages/IMMsgItem.h"

namespace Chat {

ChatDbProxy::ChatDbProxy(ChatSystem& system) : KelSystemController(system) {}
ChatDbProxy::~ChatDbProxy() = default;

// ---- the file ----

std::string ChatDbProxy::GetDbPath() const {
    const std::string& uid = Me().Uid;
    // Before a player is known, a shared default folder is used. On server 12 the folder is "s12_"
    // followed by the uid in the form that SafeName gives it.
    if (uid.empty()) return "database/chat/default";
    return Format("database/chat/s{0}_{1}", User().CurrentServerId, Files::SafeName(uid));
}

void ChatDbProxy::InitializeDatabase() {
    const std::string path = Files::DataFolder() + "/" + GetDbPath() + "/" + DB_NAME;
    if (mFile && path == mFullPath) return;  // this wasn't a login, only an automatic reconnect
    // Ending the batch writes the waiting channels and commits through mFile, so the old file must
    // still be open. mFullPath must still be the old one too: if this write finds damage,
    // RemoveDatabase deletes whatever mFullPath names.
    mFrameBatch.reset();                     // it belongs to the file before
    mFullPath = path;
    mFile = nullptr;
    constexpr int64_t reservedMb = 100;
    // With 100 MB or less free, mFile stays empty and nothing is kept. The next call tries again,
    // because the early return above needs an open file.
    if (PlatformHelper::GetFreeDiskSpaceMb() <= reservedMb) return;
    try {
        OpenFile();
    } catch (const SqlError& error) {
        Log::Warning("the chat's history can't be opened: {0}", error.what());
        mFile = nullptr;
        // Other errors leave the file on the disk for a later attempt. Only damage justifies
        // deleting it.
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
    // The tables are created before mFile takes the file over. If that throws, the local pointer
    // closes the file and mFile never holds one without tables.
    Sql::CreateTables(*file);
    mFile = std::move(file);
}

void ChatDbProxy::RemoveDatabase() {
    // Closes the file before deleting it. The empty mFile also makes the next InitializeDatabase
    // open a new one, although the path is the same.
    mFile = nullptr;
    if (!mFullPath.empty()) SqlFile::Remove(mFullPath);
}

void ChatDbProxy::OnUnloaded() {
    // Must come before the file is closed, or the batch's last writes and its commit would be
    // skipped.
    mFrameBatch.reset();
    mFile = nullptr;
}

template <class Step>
void ChatDbProxy::Try(const char* during, Step&& step) {
    // Callers set their result to an empty list or 0 beforehand, and that is what they return if
    // the step is skipped here.
    if (!mFile) return;
    try {
        step(*mFile);
    } catch (const SqlError& error) {
        Log::Warning("{0} the chat's history: {1}", during, error.what());
        // The next login begins it anew. Opening the damaged file then might succeed, and the damage would stay.
        if (error.IsDamage()) RemoveDatabase();
    }
}

// Batches count themselves: the first begins the transaction, and one made inside it merely raises
// the count from 1 to 2.
ChatDbProxy::Batch::Batch(ChatDbProxy& proxy) : mProxy(&proxy) {
    ++mProxy->mOpenBatches;
    if (mProxy->mOpenBatches == 1) mProxy->Try("writing", [](SqlFile& file) { file.Begin(); });
}

ChatDbProxy::Batch::~Batch() {
    --mProxy->mOpenBatches;
    if (mProxy->mOpenBatches > 0) return;
    // The channels are written before the commit, so they belong to the same transaction.
    // std::exchange empties the member list first, which leaves it ready for the next batch.
    for (const Ref<ChannelModel>& channel : std::exchange(mProxy->mChangedChannels, {})) mProxy->WriteChannel(*channel);
    mProxy->Try("writing", [](SqlFile& file) { file.Commit(); });
}

void ChatDbProxy::BatchThisFrame() {
    if (mFrameBatch) return;
    mFrameBatch.emplace(*this);
    // If the batch has already been ended, as by a new login, resetting the empty optional does
    // nothing.
    Timer::PostToEndOfFrame({this, [this] { mFrameBatch.reset(); }});
}

// The condition becomes part of the SQL text, while the values fill its question marks in order.
// Each found row becomes a new Row, built from args, whose columns are then read through its base
// TableRow. Rows read before an error are still returned.
template <class Row, class... Args>
RefList<Row> ChatDbProxy::QueryRows(const std::string& condition, std::initializer_list<SqlValue> values,
                                    Args&... args) {
    using Base = typename Row::TableRow;
    RefList<Row> rows;
    Try("reading", [&](SqlFile& file) {
        const std::string sql =
            Format("SELECT {0} FROM {1} {2}", Sql::ColumnNames<Base>(), Sql::Table<Base>::Name, condition);
        file.Query(sql, values, [&](const SqlRow& from) {
            Ref<Row> row = Make<Row>(args...);
            Sql::ReadColumns<Base>(*row, from);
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

// Within a batch this only remembers the channel, so what gets written is its state when the batch
// ends, not its state now. Three saves of one channel in a batch cost one write.
void ChatDbProxy::SaveChannel(const Ref<ChannelModel>& channel) {
    if (mOpenBatches == 0) return WriteChannel(*channel);
    if (!std::ranges::count(mChangedChannels, channel)) mChangedChannels.push_back(channel);
}

void ChatDbProxy::WriteChannel(const ChannelTable& channel) {
    Try("writing", [&](SqlFile& file) { Sql::Save(file, channel, channel.ChannelID); });
}

void ChatDbProxy::DeleteChannel(const ChannelTable& channel) {
    // A channel still waiting to be written would otherwise be stored again when the batch ends,
    // after its deletion.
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

// If the range holds more than a page, the newest messages win: between 100 and 150, without gaps,
// these are 149 down to 130. The next older page then needs 130 as its end.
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
    // The numbers go into the text itself, as the length of the list varies: 41 and 42 give "IN
    // (41,42)".
    const std::string where = Format("WHERE ChannelId=? AND SequenceId IN ({0})", Join(sequenceIds, ","));
    return QueryRows<IMMsgItem>(where, {channelId});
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
    // If one insert fails, the messages behind it are skipped, but the batch still tries to
    // commit.
    Try("writing", [&](SqlFile& file) {
        for (const Ref<IMMsgItem>& message : messages)
            file.Run(Sql::InsertSql<ChatTable>(), Sql::ValuesOf<ChatTable>(*message));
    });
}

void ChatDbProxy::UpdateMsgToDb(const ChatTable& message) {
    std::vector<SqlValue> values = Sql::ValuesOf(message);
    // The key follows the column values, because the update's condition comes after the columns
    // that it sets.
    values.insert(values.end(), {message.ChannelId, message.SequenceId});
    Try("writing", [&](SqlFile& file) { file.Run(Sql::UpdateSql<ChatTable>(), values); });
}

// The inner query skips the keepCount newest messages and finds the first one too many. With ids 1
// to 10 and a keepCount of 3 it skips 10, 9 and 8 and finds 7, so 1 to 7 are deleted. If there are
// no more than keepCount messages, it finds nothing, the comparison is with null, and nothing is
// deleted.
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
    Try("writing", [&](SqlFile& file) { Sql::Save(file, user, user.Uid); });
}

// ---- when rooms were last asked for ----

int32_t ChatDbProxy::QueryLastRoomUpdateTime() {
    // Stays 0 without a file, after a failed read or if the player has no row yet.
    int64_t time = 0;
    Try("reading", [&](SqlFile& file) {
        file.Query("SELECT LastRoomUpdate FROM Setting WHERE Uid=?", {Me().Uid},
                   [&](const SqlRow& row) { time = row.Int(0); });
    });
    return static_cast<int32_t>(time);
}

void ChatDbProxy::UpdateLastRoomUpdateTime(int64_t worldSeconds) {
    const Sql::SettingTable setting{Me().Uid, worldSeconds};
    Try("writing", [&](SqlFile& file) { Sql::Save(file, setting, setting.Uid); });
}

}  // namespace Chat
