// 1,000 messages that come into an open page of 10,000, and the frame that shows them, beside bare SQLite writing the
// same rows into a table of the same size, each in a transaction of its own and with the same journal. Ours share one,
// as they come in one frame.

#include <sqlite3.h>

#include "app/KelSystemManager.h"
#include "devserver/GameAtHome.h"
#include "engine/io/Files.h"
#include "engine/test/Beside.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"

namespace {

constexpr int32_t held = 10000;
constexpr const char* text = "My scouts found nothing near the lake. Try the hills to the north.";

// Builds one incoming message; only its number and times differ from the others. Number 5 gets the
// time 1700000005000 in milliseconds and the sendLocalTime "1700000005", the same moment in
// seconds. The product is worked out in 32 bits, which holds for numbers up to 2147483.
SFSObject Push(int32_t number) {
    SFSObject data;
    data.PutInt("type", 0);
    data.PutUtfString("senderUid", "200004");
    data.PutUtfString("senderName", "Carla");
    data.PutUtfString("asn", "OAK");
    data.PutUtfString("msg", text);
    data.PutInt("post", 0);
    data.PutLong("time", 1700000000000 + number * 1000);
    data.PutUtfString("sendLocalTime", std::to_string(1700000000 + number));
    data.PutInt("seqId", number);
    return data;
}

class BareTable {
public:
    BareTable() {
        const std::string path = Files::DataFolder() + "/bare.db";
        // A table left by an earlier run would make CREATE TABLE fail, and its rows would clash
        // with the new ones in the unique index.
        std::remove(path.c_str());
        sqlite3_open(path.c_str(), &file);
        for (const char* sql :
             {"PRAGMA journal_mode=WAL", "PRAGMA synchronous=NORMAL",
              "CREATE TABLE Chat (_Id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL, TableVer INTEGER, SequenceId "
              "INTEGER, "
              "Uid VARCHAR, ChannelType INTEGER, ChannelId VARCHAR, CreateTime BIGINT, SendLocalTime BIGINT, "
              "Post INTEGER, Msg VARCHAR, TranslateMsg VARCHAR, OriginalLang VARCHAR, TranslatedLang VARCHAR, "
              "SendState INTEGER, AttachmentId VARCHAR, Media VARCHAR, TitleId INTEGER, ServerId INTEGER, "
              "SuperWeaponItem VARCHAR, HeadFrame INTEGER, ChatBubbleBg INTEGER, ChatType INTEGER)",
              "CREATE UNIQUE INDEX channelid_seqid_index ON Chat (ChannelId, SequenceId)"})
            sqlite3_exec(file, sql, nullptr, nullptr, nullptr);
        // Prepared once and run again for each row, which needs the table to exist already. The
        // NULL lets SQLite number _Id itself.
        sqlite3_prepare_v2(
            file,
            "INSERT INTO Chat VALUES (NULL, 0, ?, '200004', 0, '1', ?, ?, 0, ?, '', '', '', 2, '', '', 0, "
            "0, '', 0, 0, 4)",
            -1, &insert, nullptr);
        // One transaction around the whole filling spares a commit for each of the 10,000 rows.
        // After COMMIT the connection is back in autocommit, so each later Add is a transaction by
        // itself.
        sqlite3_exec(file, "BEGIN", nullptr, nullptr, nullptr);
        while (count < held) Add();
        sqlite3_exec(file, "COMMIT", nullptr, nullptr, nullptr);
    }
    ~BareTable() {
        // SQLite refuses to close a connection that still has a prepared statement.
        sqlite3_finalize(insert);
        sqlite3_close(file);
    }
    void Add() {
        // Raised before it is bound, so the numbers start at 1 and never repeat, as the unique
        // index demands; the first row after the filling is 10,001.
        ++count;
        sqlite3_bind_int(insert, 1, count);
        sqlite3_bind_int64(insert, 2, 1700000000 + count);
        sqlite3_bind_int64(insert, 3, 1700000000 + count);
        sqlite3_bind_text(insert, 4, text, -1, SQLITE_STATIC);
        sqlite3_step(insert);
        sqlite3_reset(insert);
    }

private:
    sqlite3* file = nullptr;
    sqlite3_stmt* insert = nullptr;
    int32_t count = 0;
};

// At most three times as long.
void ChatPushes(benchmark::State& state) {
    GameAtHome game;
    ChatSystem& chat = *Systems().Chat();
    const Ref<Chat::ChatContext> world = chat.Channel.GetWorldChannelContext();
    chat.ShowChatView(Chat::EnumChatTab::World);
    for (int frame = 0; frame < 3; ++frame) Engine::RunFrame();
    // Goes on from the newest number held, or from 0 if there is none. A gap would make the list
    // begin anew, and the loop below waits for its size to grow.
    int32_t number = world->Channel->GetMaxSequenceId();
    const auto push = [&] { chat.NetManager.ReceiveChatPush(Push(++number)); };
    while (world->MsgList().size() < held) push();
    BareTable bare;
    constexpr int32_t pushes = 1000;
    const auto takeAndShow = [&] {
        for (int32_t i = 0; i < pushes; ++i) push();
        Engine::RunFrame();
    };
    Beside(state, takeAndShow, [&] {
        for (int32_t i = 0; i < pushes; ++i) bare.Add();
    });
}
BENCHMARK(ChatPushes)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
