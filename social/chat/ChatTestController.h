#pragma once
// What the debug tools do with the chat: it is filled with rooms of many players and with a long history, and its field
// is tried out alone.

#include "app/KelBaseSystem.h"
#include "social/chat/ChatContext.h"
#include "ui/core/UIView.h"

template <class T>
struct SearchResultProperty;

namespace Chat {

class IMUserInfo;

class ChatTestController : public KelSystemController<ChatSystem> {
public:
    using KelSystemController::KelSystemController;

    void PrepareTest();  // with the players whom the history knows
    size_t GetTestUserCount() const { return mTestUids.size(); }
    void PrepareSomePlayers();   // searches for more, key by key
    void CreateManyChatRooms();  // one a second, with a message in each
    void CreateManyChats();      // 10,000 stored messages of the world
    void StopTest();             // ends the search and the making of rooms, once the present request is answered
    const std::vector<std::vector<std::string>>& RoomMembersList() const { return mRooms; }
    void CreateRoomMemberList();

    std::vector<std::string> mTestUids;

private:
    void SearchNextPlayers();
    void OnSearchPlayerCallback(const SearchResultProperty<Ref<IMUserInfo>>& result);
    void CreateNextRoom();
    void OnCreateTestRoom(const Ref<ChatContext>& room);

    size_t mNextKeyword = 0;
    std::vector<std::vector<std::string>> mRooms;
    int32_t mMadeRooms = 0, mSentMessages = 0;
    bool mWasStopped = false;
    SerialDisposable mNextSearch, mNextRoom, mInsertion;
};

class ChatInputFieldTest : public UIView {
public:
    static void Open();  // over everything
};

}  // namespace Chat
