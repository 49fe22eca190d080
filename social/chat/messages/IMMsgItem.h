#pragma once
// A message, with what is known of its sender and how it is shown.

#include <functional>
#include <optional>

#include "engine/math/Vector.h"
#include "net/data/SFSObject.h"
#include "social/chat/ChatTables.h"

class Command;

namespace Chat {

class IMUserInfo;

// What a feature adds to a message that it sends: the parameters of its text, and keys beside them.
struct MsgExtras {
    std::optional<SFSArray> MsgArr;
    std::function<void(Command& command)> PutMore;

    MsgExtras() = default;
    MsgExtras(const std::vector<std::string>& params);
};

struct IMMsgItem : ChatTable {
    IMMsgItem() = default;
    explicit IMMsgItem(std::string channelId) { ChannelId = std::move(channelId); }

    // ---- its sender ----
    std::string Name, Asn;
    int32_t Vip = 0;
    int32_t Gmod = 0;  // unused: a moderator's badge comes from the record
    std::string HeadPic;
    int32_t HeadPicVer = 0;
    std::string OfficerName;
    int32_t OfficerType = 0;     // a row of OfficeConfig; 0: none
    int64_t LastUpdateTime = 0;  // when this was known of the sender
    bool IsSelfMsg = false;
    Ref<IMUserInfo> UserInfo() const;  // never none
    // Fills in what the message lacks from the sender's record. `force`: takes everything from there.
    void MergeWithUserInfo(bool force);
    // Takes over the values of the server's copy. Nobody calls it yet, as that copy replaces the local one.
    void MergeWithNetBackMsg(const IMMsgItem& other);

    // ---- its text ----
    bool IsNewMsg = false;  // until he has it translated
    bool IsTransLating = false;
    bool ShowTransLate = true;  // if there is a translation
    bool HasTranslated() const { return !TranslateMsg.empty() && TranslateMsg != Msg; }
    bool IsUseTranslate() const { return HasTranslated() && ShowTransLate && Post != POST_TYPE_ALLIANCE_INTERACT; }
    const std::string& RealUsePureMsg() const { return IsUseTranslate() ? TranslateMsg : Msg; }  // as it was typed

    // ---- what kind it is ----
    bool IsSystemMessage() const;  // it looks official, whoever wrote it
    bool IsHornMessage() const { return Post == POST_TYPE_NOTICE; }
    bool IsBattleReportMessage() const { return Post == POST_TYPE_BATTLE_SHARE; }
    bool IsDetectReportMessage() const { return Post == POST_TYPE_DETECT_SHARE; }
    bool IsSuperWeaponMessage() const { return IsDetectReportMessage() && !SuperWeaponItem.empty(); }
    bool IsAnnounceInviteMessage() const { return Post == POST_TYPE_INVITE; }
    bool IscheckTheEquipMessage() const { return Post == POST_TYPE_BATTLE_FB; }  // a piece of equipment is shared
    bool IsRedPackageMessage() const { return Post == POST_TYPE_RED_PACKAGE; }
    bool IsShareVoteMsg() const { return Post == POST_TYPE_VOTE; }
    bool IsShareAnniversaryReport() const { return Post == POST_TYPE_ANNIVERSARY_REPORT; }
    bool IsUserSendMessage() const { return ChatType == RoomChatType::CHAT; }
    bool HasChatBubbleBg() const { return ChatBubbleBg >= 1000 && ChatBubbleBg < 10000; }  // the ids of bubbles
    bool IsPrivateChatMessage() const;

    // ---- one that the player sends ----
    Chat::SendType SendType{};
    std::string Dialog;  // the key of its text, for the server
    MsgExtras Extras;
    std::optional<bool> HornUsesItem;  // set for an announcement to all: it is paid with an item, or else with gold
    int64_t RallyPoint = 0;            // the place to which he calls the others; 0: none

    bool IsLocalCopy = false;  // it waits for the server's
};

}  // namespace Chat
