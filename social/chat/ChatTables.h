#pragma once
// What the history keeps on the disk: a row of each of its tables (ChatDbProxy.cpp lists the columns). In derived
// classes, TableRow names the part that is stored.

#include "engine/reactive/ReactiveProperty.h"
#include "social/chat/ChatTypes.h"

namespace Chat {

struct ChannelTable : Counted {
    using TableRow = ChannelTable;

    EnumChannelType ChannelType = EnumChannelType::_None;
    std::string ChannelID;
    std::string MemberUidString;  // the members of a room: "a|b|c"
    std::string RoomOwner;
    std::string ChannelName;                        // of a private chat: the other's name
    ReactiveProperty<int32_t> ListenedUnreadCount;  // SetUnreadCount changes it
    int32_t LatestTime = 0, LastReadTime = 0;       // world seconds
    int32_t LastReadSeqId = 0;
    int32_t CreateTime = 0;  // as the server tells it; a newer one means a new room of the same id
    bool IsMod = false;      // a chat with a moderator, from an old history. Without messages it isn't listed
    // Only stored: nothing uses these.
    int32_t TableVer = 0, IsMember = 0, LatestId = 0, LatestModifyTime = 0;
    std::string Settings;
};

struct ChatTable : Counted {
    using TableRow = ChatTable;

    int32_t SequenceId = 0;  // its number in the channel; the server counts
    std::string Uid;         // the sender
    EnumChannelType ChannelType = EnumChannelType::_None;
    std::string ChannelId;
    int64_t CreateTime = 0;     // seconds, by the server's clock
    int64_t SendLocalTime = 0;  // by the sender's clock. The server returns it: so that client recognizes the message
    EnumPostType Post = POST_TYPE_COUNTRY;
    RoomChatType ChatType = RoomChatType::CHAT;
    std::string Msg, TranslateMsg;
    std::string OriginalLang, TranslatedLang;
    IMMsgSendState SendState = IM_SEND_NONE;
    std::string AttachmentId;  // what it leads to: an alliance, a report, a vote ...
    std::string Media;         // only stored: nothing sets or reads it
    int32_t TitleId = 0;       // of the sender: a place in a ranking in the last two digits, before them a bubble's id
    int32_t BubbleOfTitle() const { return TitleId / 100; }
    int32_t PlaceOfTitle() const { return TitleId % 100; }
    int32_t ServerId = 0;
    std::string SuperWeaponItem;  // of a scout report
    int32_t HeadFrame = 0, ChatBubbleBg = 0;
    int32_t TableVer = 0;
};

struct UserTable : Counted {
    using TableRow = UserTable;

    std::string Uid, UserName;
    std::string AllianceId, Asn;                      // the alliance, and its short name
    int32_t AllianceRank = 0;                         // 0: not known
    int32_t ServerId = 0, CrossFightSrcServerId = 0;  // the second: the home while the user is away from it, else -1
    std::string HeadPic;
    int32_t HeadPicVer = 0;  // 1 to 999999: a picture of the user's own
    std::string OfficerName;
    int32_t OfficerType = 0;  // a row of OfficeConfig; 0: none
    int32_t HeadFrame = 0, ChatBubbleBg = 0;
    int32_t VipLevel = 0;
    int64_t VipEndTime = 0;
    int64_t LastUpdateTime = 0;  // when this was known
    int64_t LastChatTime = 0;    // only stored: nothing sets or reads it
    int32_t Gmod = 0;            // 2 to 5: a moderator, 11: a VIP
    int32_t TableVer = 0;
};

}  // namespace Chat
