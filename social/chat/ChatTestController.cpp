/*
 * Fills the chat with test data: players found by keyword, rooms made of them, and a long history
 * written straight to the database. The players' uids come from the stored users or from searches,
 * and CreateRoomMemberList turns them into the member lists that CreateManyChatRooms uses up.
 * Searches and rooms each run as a chain in which the reply to one request sets the timer for the
 * next, until StopTest breaks it. The history needs no players and has a timer of its own.
 */
#include "social/chat/ChatTestController.h"

#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/controllers/SearchDataProvider.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "ui/core/UIManager.h"

namespace Chat {

namespace {

constexpr const char* searchKeywords[] = {"00", "11", "22", "33", "44", "55", "66", "77",
                                          "88", "99", "aa", "bb", "a1", "a2", "cc"};

Ref<IMMsgItem> TestMessage(int32_t sequenceId) {
    constexpr int64_t beginOfHistory = 1560000000;        // seconds
    const Ref<IMMsgItem> message = Make<IMMsgItem>("1");  // kingdom 1
    message->Name = "TestUser";
    message->Uid = "4388548000001";
    message->SequenceId = sequenceId;
    message->Msg = Format("Message{0}", sequenceId);
    message->ChannelType = EnumChannelType::Country;
    // One second per number keeps the order by time equal to the order by number: message 3 gets
    // 1560000003.
    message->CreateTime = message->SendLocalTime = beginOfHistory + sequenceId;
    return message;
}

}  // namespace

void ChatTestController::PrepareTest() {
    mTestUids.clear();
    for (const Ref<IMUserInfo>& user : mParentSystem.DbProxy.QueryAllUsers()) mTestUids.push_back(user->Uid);
    CreateRoomMemberList();
}

// Rooms of one, two and three with each player from the third on.
void ChatTestController::CreateRoomMemberList() {
    constexpr size_t _maxRoomNumber = 250;
    // Starting at 2 guarantees that the first two players exist; with fewer than three nothing is
    // added. The limit is checked after each group of three, so from an empty list 84 players give
    // 252 rooms.
    for (size_t i = 2; i < mTestUids.size(); ++i) {
        const std::string &uid = mTestUids[i], &first = mTestUids[0], &second = mTestUids[1];
        mRooms.insert(mRooms.end(), {{uid}, {uid, first}, {uid, first, second}});
        if (mRooms.size() >= _maxRoomNumber) return;
    }
}

void ChatTestController::StopTest() {
    // Disposing the timers doesn't recall a request under way. Its callback still comes, sees this
    // flag and sets no new timer.
    mWasStopped = true;
    mNextSearch.Dispose();
    mNextRoom.Dispose();
}

// ---- players ----

void ChatTestController::PrepareSomePlayers() {
    mWasStopped = false;
    SearchNextPlayers();
}

void ChatTestController::SearchNextPlayers() {
    if (mNextKeyword < std::size(searchKeywords)) {
        const char* keyword = searchKeywords[mNextKeyword];
        // The position moves on before the search starts, so the callback finds the next keyword,
        // and a stopped run continues where it ended.
        ++mNextKeyword;
        return Systems().Player()->SearchDataProvider.SearchPlayerAsChatUser(
            keyword, {this, &ChatTestController::OnSearchPlayerCallback}, /*page=*/1);
    }
    // "All test players were requested: {0} were found"
    UIManager::CreateToast(Format("用户测试数据已经请求完成，共找到{0}个用户", mTestUids.size()));
    CreateRoomMemberList();
}

void ChatTestController::OnSearchPlayerCallback(const SearchResultProperty<Ref<IMUserInfo>>& result) {
    for (const Ref<IMUserInfo>& user : result.ResultList) mTestUids.push_back(user->Uid);
    if (!mWasStopped) mNextSearch = Timer::After(0.5, {this, &ChatTestController::SearchNextPlayers});
}

// ---- rooms ----

void ChatTestController::CreateManyChatRooms() {
    mWasStopped = false;
    CreateNextRoom();
}

void ChatTestController::CreateNextRoom() {
    if (mRooms.empty())  // "There is nothing to test with", "{0} rooms were made"
        return UIManager::CreateToast(mMadeRooms == 0 ? "当前无可用测试样本"
                                                      : Format("创建聊天室成功，共创建了{0}个聊天室", mMadeRooms));
    // A copy, since the erase below destroys the entry.
    const std::vector<std::string> members = mRooms.front();
    mRooms.erase(mRooms.begin());
    mParentSystem.Channel.CreateChatChannelRoom(members, {this, &ChatTestController::OnCreateTestRoom});
}

void ChatTestController::OnCreateTestRoom(const Ref<ChatContext>& room) {
    // Without a room nothing is sent, but the chain still goes on to the next member list.
    if (room) {
        ++mSentMessages;
        room->SendMessage(Format("Test ({0})", mSentMessages));
    }
    if (mWasStopped) return;
    ++mMadeRooms;
    mNextRoom = Timer::After(1, {this, &ChatTestController::CreateNextRoom});
}

// ---- history ----

void ChatTestController::CreateManyChats() {
    constexpr int32_t batches = 20, perBatch = 500;
    // The counter lives in the lambda and carries on from batch to batch: 1 to 500, then 501 to
    // 1000, up to 20 * 500 = 10000. The timer spreads the batches instead of inserting everything
    // in one go.
    const auto insert = [this, next = 1]() mutable {
        MsgItems messages;
        for (int32_t i = 0; i < perBatch; ++i, ++next) messages.push_back(TestMessage(next));
        mParentSystem.DbProxy.BatchInsertMessage(messages);
    };
    mInsertion = Timer::Every(0.001, {this, insert}, batches);
}

void ChatInputFieldTest::Open() { UIManager::CreateView<ChatInputFieldTest>(ViewLayer::Max); }

}  // namespace Chat
