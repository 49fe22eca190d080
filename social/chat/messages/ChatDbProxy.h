#pragma once
// The history on the disk: a file for each player and server. It only saves requests, so errors are never fatal: a full
// disk or a damaged file costs history, and without a file every query finds nothing.

#include <memory>
#include <optional>

#include "app/KelBaseSystem.h"
#include "social/chat/ChatTables.h"

class ChatSystem;
class SqlFile;
class SqlValue;

namespace Chat {

class ChannelModel;
class IMUserInfo;
struct IMMsgItem;
using MsgItems = RefList<IMMsgItem>;

class ChatDbProxy : public KelSystemController<ChatSystem> {
public:
    static constexpr const char* DB_NAME = "ChatDatabase.db";
    static constexpr int32_t DB_MAX_PULL_SIZE = 20;  // messages of a page

    explicit ChatDbProxy(ChatSystem& system);
    ~ChatDbProxy() override;

    void InitializeDatabase();  // opens the file of the player who has logged in
    bool HasFile() const { return mFile != nullptr; }
    void RemoveDatabase();

    // All that is written while one of these exists is one transaction, which writes each channel once.
    class Batch {
    public:
        explicit Batch(ChatDbProxy& proxy);
        ~Batch();
        Batch(const Batch&) = delete;

    private:
        const Ref<ChatDbProxy> mProxy;
    };
    // Makes a batch of this frame: many messages may come in one. If the game is cut off before its end, the server
    // sends them again at the next login.
    void BatchThisFrame();

    RefList<ChannelModel> QueryAllChannels();
    RefList<ChannelModel> QueryChannelsByType(EnumChannelType type);
    Ref<ChannelModel> TryQueryOneChannel(const std::string& channelId);  // none: it isn't stored
    void SaveChannel(const Ref<ChannelModel>& channel);
    void DeleteChannel(const ChannelTable& channel);  // with its messages

    // ---- messages of a channel, the newest first ----
    MsgItems QueryLatestMessage(const std::string& channelId, int32_t count);
    MsgItems QueryChatWithRange(const std::string& channelId, int32_t startSeqId, int32_t endSeqId);  // both excluded
    int32_t GetMaxSequenceIdLessThan(const std::string& channelId, int32_t sequenceId);               // 0: none
    MsgItems QueryMessageBySequenceIds(const std::string& channelId, const std::vector<int32_t>& sequenceIds);
    bool IsPreDataExistInDb(const std::string& channelId, int32_t sequenceId);   // the message before this one
    bool IsNextDataExistInDb(const std::string& channelId, int32_t sequenceId);  // the one behind it
    void BatchInsertMessage(const MsgItems& messages);                           // only those that aren't stored yet
    void UpdateMsgToDb(const ChatTable& message);
    void DeleteOldMessages(const std::string& channelId, int32_t keepCount);

    RefList<IMUserInfo> QueryAllUsers();
    Ref<IMUserInfo> QueryUserById(const std::string& uid);  // none: nothing is stored of that player
    void SaveUser(const UserTable& user);

    int32_t QueryLastRoomUpdateTime();  // world seconds; 0: never
    void UpdateLastRoomUpdateTime(int64_t worldSeconds);

private:
    void OnUnloaded() override;
    std::string GetDbPath() const;  // only the folder, within the game's data folder
    void OpenFile();
    void WriteChannel(const ChannelTable& channel);
    // Runs the step on the file, if there is one. An error becomes a line in the log: "writing the chat's history:
    // ...".
    template <class Step>
    void Try(const char* during, Step&& step);
    template <class Row, class... Args>
    RefList<Row> QueryRows(const std::string& condition, std::initializer_list<SqlValue> values, Args&... args);

    std::string mFullPath;
    std::unique_ptr<SqlFile> mFile;          // none: nothing is kept
    int32_t mOpenBatches = 0;                // they may lie within each other: only the outermost writes
    RefList<ChannelModel> mChangedChannels;  // of the running batch
    std::optional<Batch> mFrameBatch;        // until the end of this frame
};

}  // namespace Chat
