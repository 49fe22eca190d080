#pragma once
// What the chat knows of a player. ChatUserManager keeps one record of each.

#include "app/specs/SmallSpecs.h"
#include "social/chat/ChatTables.h"

class ChatSystem;
class PlayerModel;
class SFSObject;

namespace Chat {

struct IMMsgItem;

class IMUserInfo : public UserTable {
public:
    IMUserInfo() = default;
    explicit IMUserInfo(std::string uid) { Uid = std::move(uid); }
    static Ref<IMUserInfo> FromSearchResult(const SFSObject& player);
    // Of the player's alliance. Nobody calls it yet.
    static Ref<IMUserInfo> FromAllianceMemberDict(const SFSObject& member);

    double Power = 0;
    std::string Language;                        // nothing sets it
    bool IsPendingNewDataInThisSession = false;  // new data were requested, or will be

    static constexpr int32_t INVALID_HEAD_PIC_VER = PlayerHeadSpec::HeroHeads;
    static bool IsNpcUid(std::string_view uid);  // a visitor made up by the game: the uid is the id of a config row
    bool IsNpc() const { return IsNpcUid(Uid); }
    const std::string& Name() const { return UserName.empty() ? Uid : UserName; }
    bool IsUserDataNotReady() const { return Name() == Uid; }
    bool IsMyAlliance() const;
    int32_t GetAllianceRank() const;  // as the list of his alliance's members has it, if this player is in it
    const char* MakeGmodStr() const;  // the sprite of a moderator's badge, which only private chats show; empty: none
    bool IsCustomHeadImage() const { return PlayerHeadSpec::HasCustomizedPicture(HeadPicVer); }
    virtual bool IsSelf() const { return false; }

    void UpdatePropertyWithNetDic(const SFSObject& user);
    void UpdatePropertyWithAllianceMemberDict(const SFSObject& member);
    bool TrySyncPropertyWithMsg(const IMMsgItem& message);  // true: the message had new data
    bool SyncWithPlayerModel(const PlayerModel& player);    // likewise, but only for this session
    void SaveToDb() const;

private:
    int64_t mLastMessageTime = 0;  // when the last message that had new data was sent
};

// The player himself. His record is updated from the game's data.
class CurrentChatUser : public IMUserInfo {
public:
    int64_t NoticeBanTime = 0;  // world seconds
    bool IsNoticeBan() const;   // nobody asks yet
    ReactiveProperty<bool> AllianceSignInToday;

    bool IsSelf() const override { return true; }
    void Refresh();
};

}  // namespace Chat
