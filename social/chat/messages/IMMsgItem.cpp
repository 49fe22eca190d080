/*
 * Completes a message from two sources: the record of its sender, which is looked up by Uid, and
 * another copy of the message, whose number, times and text replace its own and mark it as sent.
 * The rest sorts messages by post type or channel.
 */
#include "social/chat/messages/IMMsgItem.h"

#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Parse.h"
#include "social/chat/ChatSystem.h"

namespace Chat {

MsgExtras::MsgExtras(const std::vector<std::string>& params) {
    if (params.empty()) return;
    MsgArr.emplace();
    for (const std::string& param : params) MsgArr->AddUtfString(param);
}

Ref<IMUserInfo> IMMsgItem::UserInfo() const { return Systems().Chat()->UserManager.EnsureGetUser(Uid); }

void IMMsgItem::MergeWithUserInfo(bool force) {
    const Ref<IMUserInfo> user = UserInfo();
    IsSelfMsg = user->IsSelf();
    if (user->IsNpc()) {
        // A uid that is no number, or has no row in the table, leaves the name as it was.
        if (const auto visitorId = ParseNumber<int32_t>(Uid))
            if (const auto visitor = Npc_ComingConfig::EnsureGetMonsterConfigById(*visitorId))
                Name = Lang::GetString(visitor->Name);
        return;
    }
    if (user->IsUserDataNotReady()) {
        // The uid stands in as the name; once it is there, a later merge replaces it only with
        // force.
        if (Name.empty()) Name = Uid;
        return;
    }
    // Without force only fields that still have their default value are filled. With force the
    // record wins, even where its own value is empty or 0.
    const auto take = [force]<class T>(T& own, const T& known) {
        if (force || own == T()) own = known;
    };
    take(Name, user->UserName);
    take(Asn, user->Asn);
    take(Vip, user->VipLevel);
    take(HeadPic, user->HeadPic);
    take(HeadPicVer, user->HeadPicVer);
    take(HeadFrame, user->HeadFrame);
    take(ChatBubbleBg, user->ChatBubbleBg);
    take(OfficerName, user->OfficerName);
}

void IMMsgItem::MergeWithNetBackMsg(const IMMsgItem& other) {
    Post = other.Post;
    SequenceId = other.SequenceId;
    LastUpdateTime = other.LastUpdateTime;
    CreateTime = other.CreateTime;
    SendState = IM_SEND_SUCCESS;
    // A 0 on either side changes nothing, here and for the frame.
    if (ChatBubbleBg != 0 && other.ChatBubbleBg != 0) ChatBubbleBg = other.ChatBubbleBg;
    if (HeadFrame != 0 && other.HeadFrame != 0) HeadFrame = other.HeadFrame;
    TitleId = other.TitleId;
    Msg = other.Msg;
}

bool IMMsgItem::IsSystemMessage() const {
    // The ranges go by the numbers of the post types, so a type added between two ends counts too.
    return (Post >= POST_TYPE_SELF && Post <= POST_TYPE_BATTLE_FB) || Post == POST_TYPE_ASSEMBLE ||
           (Post >= POST_TYPE_NEWYEAR_RTS && Post <= POST_TYPE_BIGSMASH) ||
           (Post >= POST_TYPE_BUILD_BOAT && Post <= POST_TYPE_TOY_ADVENTURE);
}

bool IMMsgItem::IsPrivateChatMessage() const {
    const Ptr<ChannelModel> channel = Systems().Chat()->Channel.GetChannelInfo(ChannelId);
    return channel && channel->IsChatPrivate();
}

}  // namespace Chat
