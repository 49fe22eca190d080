/*
 * Holds one ChatContext for each known channel id, and keeps that map, the stored history and the
 * total of unread messages in step. InitChannelMap fills the map from the disk, drops channels
 * that no longer fit the player, and adds the standard ones. After that, new channels enter
 * through EnsureGetChannel and single ones leave through Forget. A new room takes two steps:
 * CreateChatChannelRoom leaves its callback in mOnRoomCreated, and OnRoomCreateSuccess later makes
 * the channel and calls it.
 */
#include "social/chat/ChannelManager.h"

#include "app/localization/LocalizationService.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Sort.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatText.h"
#include "ui/alerts/ToastOf.h"

namespace Chat {
namespace {

// A channel that everybody has, or every member of an alliance.
struct StandardChannel {
    EnumChannelType Type;
    Ref<ChannelModel> ChannelManager::* Place;
    std::string (*IdFor)(const std::string& allianceId);
    bool IsOfAlliance = false;
    bool LoadsAtLogin = true;
    int32_t Name = 0;  // a text's key; 0: it is never shown with a name
};

// The ids must agree with ChannelModel::IsValidChannel, or the next InitChannelMap would delete an
// alliance's channel again. On server 37 the world's id is "37"; an alliance's channel bears the
// alliance's own id.
const StandardChannel standardChannels[] = {
    {.Type = EnumChannelType::Country,
     .Place = &ChannelManager::WorldChannel,
     .IdFor = [](const std::string&) { return std::to_string(User().SelfServerId); }},
    {.Type = EnumChannelType::Alliance,
     .Place = &ChannelManager::AllianceChannel,
     .IdFor = [](const std::string& id) { return id; },
     .IsOfAlliance = true},
    {.Type = EnumChannelType::AllianceNotify,
     .Place = &ChannelManager::AllianceNotifyChannel,
     .IdFor = &IMUtils::GetAllianceNotifyChannelId,
     .IsOfAlliance = true,
     .Name = 164320},  // "Alliance Notices"
    {.Type = EnumChannelType::AllianceComments,
     .Place = &ChannelManager::AllianceCommentChannel,
     .IdFor = &IMUtils::GetAllianceCommentChannelId,
     .IsOfAlliance = true,
     .LoadsAtLogin = false,
     .Name = 115929},  // "Write comments"
    {.Type = EnumChannelType::Cross_Servers,
     .Place = &ChannelManager::CrossServerChannel,
     .IdFor = [](const std::string&) { return EnumText(EnumChannelType::Cross_Servers); }},
    {.Type = EnumChannelType::Cross_Language,
     .Place = &ChannelManager::CrossServerLanguageChannel,
     .IdFor = [](const std::string&) { return EnumText(EnumChannelType::Cross_Language); }},
};

const StandardChannel* StandardOf(EnumChannelType type) {
    for (const StandardChannel& each : standardChannels)
        if (each.Type == type) return &each;
    return nullptr;
}

Ref<ChatContext> MakeContext(ChatSystem& system, const Ref<ChannelModel>& channel) {
    switch (channel->ChannelType) {
        case EnumChannelType::AllianceComments: return Make<AllianceCommentsContext>(system, channel);
        case EnumChannelType::Cross_Servers:
        case EnumChannelType::Cross_Language: return Make<CrossServerChatContext>(system, channel);
        default: return Make<ChatContext>(system, channel);
    }
}

}  // namespace

// ---- at the login ----

void ChannelManager::InitChannelMap() {
    // An empty map means a first login or one after OnUnloaded. After a reconnect the map is still
    // filled, and reading, trimming and subscribing a second time is left out.
    const bool isFirst = mContexts.IsEmpty();
    if (isFirst) ReadStoredChannels();
    // This comes before the standard channels are ensured: it is Forget that clears the field of
    // an alliance that he has left, as EnsureStandardChannel returns early without an alliance and
    // leaves the field alone.
    for (const Ref<ChatContext>& context : mContexts.Items().Values())
        if (!context->Channel->IsValidChannel()) DeleteChatChannelWithCleanup(context->Channel->ChannelID);
    EnsureStandardChannels();
    if (!isFirst) return;
    TrimOldData();
    // Subscribed last, so that the channels put in or removed above don't each publish a change.
    const auto changed = [] { OnAnyChannelDataChanged(); };
    mContexts.ObserveAdd().Subscribe({this, changed}).AddTo(Disposables());
    mContexts.ObserveRemove().Subscribe({this, changed}).AddTo(Disposables());
}

void ChannelManager::ReadStoredChannels() {
    for (const Ref<ChannelModel>& channel : mParentSystem.DbProxy.QueryAllChannels()) {
        if (channel->ChannelID.empty() || mContexts.Has(channel->ChannelID)) continue;
        channel->UpdateMemberList();
        mContexts.Set(channel->ChannelID, MakeContext(mParentSystem, channel));
        // This count didn't come through SetUnreadCount, so the total hasn't heard of it: stored
        // rooms with 3 and 2 unread messages add up to 5.
        if (channel->CountsInTotal()) UpdateTotalUnReadCount(channel->UnreadCount());
        if (channel->ChannelType == EnumChannelType::ChatRoom) channel->EnsureLoadLatestMessages();
    }
}

void ChannelManager::EnsureStandardChannels() {
    for (const StandardChannel& each : standardChannels)
        if (const Ref<ChannelModel> channel = EnsureStandardChannel(each.Type); channel && each.LoadsAtLogin)
            channel->EnsureLoadLatestMessages();
}

Ref<ChannelModel> ChannelManager::EnsureStandardChannel(EnumChannelType type) {
    const StandardChannel* standard = StandardOf(type);
    const std::string& alliance = Me().AllianceId.Value();
    if (!standard || (standard->IsOfAlliance && alliance.empty())) return nullptr;
    // Set anew at each call, so after a change of alliance the field moves to the new channel.
    return this->*standard->Place = EnsureGetChannel(type, standard->IdFor(alliance));
}

void ChannelManager::TrimOldData() {
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Counted once, before the loop, and over all channels: with 501 of them, 40 of which are old
    // rooms, all 40 go, not just the one too many.
    const bool areTooMany = mContexts.Count() > CHAT_MAX_CHAT_ROOM_COUNT;
    for (const Ref<ChatContext>& context : mContexts.Items().Values()) {
        const ChannelModel& channel = *context->Channel;
        // Whole days: after 99 days and 23 hours the division gives 99, and the room stays. A room
        // whose LatestTime is 0 counts as old.
        const bool isOld = (now - channel.LatestTime) / TimeHelper::ONE_DAY >= CHAT_OLD_CHAT_ROOM_DAYS;
        if (areTooMany && isOld && channel.ChannelType == EnumChannelType::ChatRoom)
            DeleteChatChannelWithCleanup(channel.ChannelID);
        else
            mParentSystem.DbProxy.DeleteOldMessages(channel.ChannelID, CHAT_MAX_MSG_COUNT);
    }
}

// Empties only the memory; the disk keeps its history for the next login. The total must return to
// 0, as ReadStoredChannels adds to it, and a waiting callback is dropped uncalled, or it would
// block new rooms.
void ChannelManager::OnUnloaded() {
    mContexts.Clear();
    for (const StandardChannel& each : standardChannels) this->*each.Place = nullptr;
    mOnRoomCreated = nullptr;
    TotalUnreadCount.SetValue(0);
}

// ---- channels ----

Ref<ChatContext> ChannelManager::ContextOf(const Ref<ChannelModel>& channel) const {
    return channel ? GetChannelContext(channel->ChannelID) : nullptr;
}

// Makes the channel if it is new. AllianceCommentChannel isn't touched; for his own alliance the
// id is the same, so both lead to one channel.
Ref<ChatContext> ChannelManager::GetAllianceCommentContext(const std::string& allianceId) {
    if (allianceId.empty()) return nullptr;
    const std::string id = IMUtils::GetAllianceCommentChannelId(allianceId);
    return GetChannelContext(EnsureGetChannel(EnumChannelType::AllianceComments, id)->ChannelID);
}

Ptr<ChannelModel> ChannelManager::GetChannelInfo(const std::string& channelId) const {
    const Ref<ChatContext> context = GetChannelContext(channelId);
    return context ? Ptr<ChannelModel>(context->Channel) : nullptr;
}

Ref<ChannelModel> ChannelManager::EnsureGetChannel(EnumChannelType type, const std::string& channelId) {
    // The id alone decides: a known channel comes back as it is, whatever type was asked for.
    if (Ptr<ChannelModel> known = GetChannelInfo(channelId)) return known;
    const Ref<ChannelModel> channel = Make<ChannelModel>(mParentSystem);
    channel->ChannelType = type;
    channel->ChannelID = channelId;
    if (const StandardChannel* standard = StandardOf(type); standard && standard->Name)
        channel->ChannelName = Lang::GetString(standard->Name);
    // Before SaveToDb, which skips channels that the map doesn't hold.
    mContexts.Set(channelId, MakeContext(mParentSystem, channel));
    channel->SaveToDb();
    return channel;
}

RefList<ChannelModel> ChannelManager::GetChannelList(const std::set<EnumChannelType>& types) const {
    RefList<ChannelModel> channels;
    for (const auto& [id, context] : mContexts.Items()) {
        const Ref<ChannelModel>& channel = context->Channel;
        const bool isUnusedModerator = channel->IsMod && channel->MsgList.empty();
        if (types.contains(channel->ChannelType) && channel->IsValidChannel() && !isUnusedModerator)
            channels.push_back(channel);
    }
    // Negated for the newest first: times 100 and 200 become -100 and -200. Widened before, so
    // that the negation can't overflow.
    SortByKey(channels, [](const Ref<ChannelModel>& channel) { return -int64_t{channel->LatestTime}; });
    return channels;
}

// A kingdom's channel stays after he has moved away: if he returns, its history is still there.
void ChannelManager::DeleteChatChannelWithCleanup(const std::string& channelId) {
    const Ref<ChatContext> context = GetChannelContext(channelId);
    if (context && context->Channel->ChannelType != EnumChannelType::Country) Forget(context->Channel);
}

void ChannelManager::DeleteChatChannelListWithCleanup(const std::vector<std::string>& channelIds) {
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    for (const std::string& id : channelIds) DeleteChatChannelWithCleanup(id);
}

// Goes straight to Forget, so here even a kingdom's channel is deleted if its type is asked for.
void ChannelManager::DeleteChatChannelWithChannelType(EnumChannelType type) {
    for (const Ref<ChatContext>& context : mContexts.Items().Values())
        if (context->Channel->ChannelType == type) Forget(context->Channel);
}

void ChannelManager::ClearAllChatData() {
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    for (const Ref<ChatContext>& context : mContexts.Items().Values()) {
        context->Channel->ClearMessages();
        mParentSystem.DbProxy.DeleteChannel(*context->Channel);
    }
}

// `channel` may be a reference into the context that Remove drops, so the caller has to hold that
// context itself.
void ChannelManager::Forget(const Ref<ChannelModel>& channel) {
    // First, while the old count is known: a room with 3 unread messages takes a total of 7 down
    // to 4.
    channel->SetUnreadCount(0);
    channel->MsgList.clear();  // its page may still be open
    mParentSystem.DbProxy.DeleteChannel(*channel);
    // From here on SaveToDb ignores the channel, so a page that is still open can't store it
    // again.
    mContexts.Remove(channel->ChannelID);
    const StandardChannel* standard = StandardOf(channel->ChannelType);
    // The field may already lead to a newer channel of this type, which must stay.
    if (standard && this->*standard->Place == channel) this->*standard->Place = nullptr;
}

// ---- rooms and private chats ----

Ptr<ChannelModel> ChannelManager::GetPrivateChatRoomChannel(const std::string& uid) const {
    for (const auto& [id, context] : mContexts.Items())
        if (context->Channel->IsChatPrivateWith(uid)) return context->Channel;
    return nullptr;
}

void ChannelManager::EnsureGetPrivateChatContext(const std::string& playerUid, OnContext callback) {
    if (playerUid.empty()) return callback(nullptr);
    // A chat that he has stays open to him, whatever level new ones need.
    if (const Ref<ChatContext> known = ContextOf(GetPrivateChatRoomChannel(playerUid))) return callback(known);
    CreateChatChannelRoom({playerUid}, callback);
}

void ChannelManager::CreateChatChannelRoom(const std::vector<std::string>& uids, OnContext callback) {
    // The setting is the highest level that is still refused: with 5, level 5 gets the toast,
    // which names 6. The callback isn't called then.
    const int32_t level = Tuning().Switch.ClientSwitches.ChatOpenLevelFor37Channel;
    // "{1} needs a Command Centre of level {0}."
    if (level >= BaseLevel()) return ToastOf(104917, level + 1, Lang::GetString(Lang::Chat));
    if (uids.empty()) return callback(nullptr);
    if (mOnRoomCreated) return;
    const std::string& ownUid = Me().Uid;
    // With himself added and duplicates gone, {b}, {b, b} and {b, himself} all give the same set.
    std::set<std::string> members(uids.begin(), uids.end());
    members.insert(ownUid);
    if (!IMUtils::isPrivateChatRoom(members, ownUid))
        return RequestRoom(uids, Lang::GetString(164277), callback);  // "Group chat"

    members.erase(ownUid);
    const std::string partner = members.empty() ? "" : *members.begin();
    if (partner.empty()) return callback(nullptr);  // he can't chat with himself
    if (const Ref<ChatContext> known = ContextOf(GetPrivateChatRoomChannel(partner))) return callback(known);
    RequestRoom(uids, mParentSystem.UserManager.EnsureGetUser(partner)->Name(), callback);
}

void ChannelManager::RequestRoom(const std::vector<std::string>& uids, const std::string& name, OnContext callback) {
    mOnRoomCreated = callback;
    mParentSystem.NetManager.NetRequestCreateChatRoom(uids, name, /*content=*/"");
}

void ChannelManager::OnRoomCreateSuccess(const std::string& roomId) {
    const Ref<ChannelModel> channel = EnsureGetChannel(EnumChannelType::ChatRoom, roomId);
    // Emptied before the call: the callback may ask for another room, which CreateChatChannelRoom
    // ignores while one is waiting.
    std::exchange(mOnRoomCreated, nullptr)(GetChannelContext(channel->ChannelID));
}

void ChannelManager::StartChatWithGM(OnContext callback) {
    // Asked for once: OnUnloaded doesn't clear the list. After an empty answer it is requested
    // again next time.
    if (!mModLanguages.empty()) return DoStartChatWithGM(callback);
    const auto onLanguages = [this, callback](const std::vector<std::string>& languages) {
        mModLanguages = languages;
        DoStartChatWithGM(callback);
    };
    mParentSystem.NetManager.NetRequestMODLanguageList({this, onLanguages});
}

void ChannelManager::DoStartChatWithGM(OnContext callback) {
    std::string language = LocalizationService::Instance().CurrentLanguageAbbr();
    // Only the list of the moderators' languages names these two so.
    if (language == "zh_CN") language = "zh-Hans";
    if (language == "zh_TW") language = "zh-Hant";
    // English needn't be in the list. With moderators for en and de, zh_TW becomes zh-Hant, isn't
    // found, and ends as en.
    if (!std::ranges::count(mModLanguages, language)) language = "en";
    // A moderator is reached by an ordinary private chat: a new one needs the same level, and an
    // empty uid gives none.
    const auto onModerator = [this, callback](const std::string& uid) { EnsureGetPrivateChatContext(uid, callback); };
    mParentSystem.NetManager.NetRequestGmInfo(language, {this, onModerator});
}

// ---- what is new ----
// The pages that are notified may open or leave channels: these functions go through a copy, Values().

void ChannelManager::UpdateTotalUnReadCount(int32_t delta) {
    // Never below zero: 2 and a delta of -3 give 0.
    TotalUnreadCount.SetValue(std::max(0, TotalUnreadCount.Value() + delta));
}

void ChannelManager::OnUserInfoUpdate(const std::set<std::string>& uids) {
    for (const Ref<ChatContext>& context : mContexts.Items().Values()) context->Channel->UpdateWithUserInfo(uids);
}

void ChannelManager::NotifyAllChannelContext() {
    for (const Ref<ChatContext>& context : mContexts.Items().Values()) context->NotifyHandler();
}

void ChannelManager::OnAnyChannelDataChanged() { MessageBroker::Publish(ChannelDataChangedMessage()); }

}  // namespace Chat
