#include "social/chat/ChannelModel.h"

#include <algorithm>
#include <tuple>

#include "app/localization/Lang.h"
#include "engine/core/Sort.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/PlayerModel.h"
#include "settings/PreferenceTypes.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "social/chat/messages/ChatText.h"

namespace Chat {
namespace {

constexpr int32_t pageSize = ChatDbProxy::DB_MAX_PULL_SIZE;

// An alliance's board numbers comments by the second in which they were written, and two players may write in the same.
bool StandsBefore(const Ref<IMMsgItem>& a, const Ref<IMMsgItem>& b) {
    return std::tie(a->SequenceId, a->SendLocalTime, a->Uid) < std::tie(b->SequenceId, b->SendLocalTime, b->Uid);
}

// The server returns the sender's time with each message. Only a board's comments have its own time instead.
bool IsConfirmedBy(const IMMsgItem& copy, const IMMsgItem& received) {
    if (copy.Uid != received.Uid) return false;
    if (copy.ChannelType != EnumChannelType::AllianceComments) return copy.SendLocalTime == received.SendLocalTime;
    return copy.Msg == received.Msg && std::abs(copy.SendLocalTime - received.SendLocalTime) < TimeHelper::ONE_MINUTE;
}

// The local copy that this message from the server replaces: among several of the same second, the one with the same
// text.
Ref<IMMsgItem> FindCopyOf(const IMMsgItem& received, const MsgItems& localCopies) {
    Ref<IMMsgItem> found;
    for (const Ref<IMMsgItem>& copy : localCopies) {
        if (!IsConfirmedBy(*copy, received)) continue;
        if (copy->Msg == received.Msg) return copy;
        if (!found) found = copy;
    }
    return found;
}

// Comments of the same second share their number: of these, the one that waits for its translation is meant.
Ref<IMMsgItem> FindToTranslate(const MsgItems& list, int32_t sequenceId) {
    Ref<IMMsgItem> found;
    for (const Ref<IMMsgItem>& message : list)
        if (message->SequenceId == sequenceId && (!found || message->IsTransLating)) found = message;
    return found;
}

// The history on the disk keeps neither the player's wish for translations nor most of what is known of the senders.
void AddWhatIsNotStored(const MsgItems& stored) {
    const bool wantsTranslations = GetPreferValue(EnumUserPreference::AutoTranslate);
    for (const Ref<IMMsgItem>& message : stored) {
        message->ShowTransLate = wantsTranslations;
        message->MergeWithUserInfo(/*force=*/false);
    }
}

}  // namespace

// ---- incoming messages ----

int32_t ChannelModel::GetMinSequenceId() const { return MsgList.empty() ? -1 : MsgList.front()->SequenceId; }
int32_t ChannelModel::GetMaxSequenceId() const { return MsgList.empty() ? 0 : MsgList.back()->SequenceId; }

MsgItems ChannelModel::GetLatestMsgFromCache(size_t count) const {
    if (count >= MsgList.size()) return MsgList;
    return MsgItems(MsgList.rbegin(), MsgList.rbegin() + static_cast<ptrdiff_t>(count));
}

Ref<IMMsgItem> ChannelModel::GetLatestOneMsgFromDb() const {
    const MsgItems latest = mSystem.DbProxy.QueryLatestMessage(ChannelID, 1);
    return latest.empty() ? nullptr : latest.front();
}

int64_t ChannelModel::GetMaxNotNewMsgCreateTime() const {
    const auto latest =
        std::find_if(MsgList.rbegin(), MsgList.rend(), [](const auto& each) { return !each->IsNewMsg; });
    return latest == MsgList.rend() ? 0 : (*latest)->CreateTime;
}

bool ChannelModel::HasNumberedMessages() const { return ChannelType != EnumChannelType::AllianceComments; }

void ChannelModel::NoteArrivedNumbers(int32_t lowestSeqId, int32_t highestSeqId) {
    if (!HasNumberedMessages() || lowestSeqId <= 0) return;
    // The cross channels load what he has missed at his next visit, the others at once.
    const bool isCross = IsCrossChannel(ChannelType);
    const bool leavesGap = lowestSeqId > mKnownTo + 1 && !isCross;
    if (mKnownTo == 0 || leavesGap) {
        mBeganAnew = !MsgList.empty() && !isCross;
        ClearMessages();
        mKnownFrom = lowestSeqId;
        mKnownTo = highestSeqId;
    } else if (highestSeqId >= mKnownFrom - 1) {
        mKnownFrom = std::min(mKnownFrom, lowestSeqId);
        mKnownTo = std::max(mKnownTo, highestSeqId);
    }
    // Otherwise these are older messages, which were requested before the list began anew. What lies between is loaded
    // when he scrolls there.
}

void ChannelModel::ClearMessages() {
    std::erase_if(MsgList, [](const Ref<IMMsgItem>& message) { return !message->IsLocalCopy; });
    mKnownFrom = mKnownTo = 0;
}

void ChannelModel::HandleMessage(MsgItems batch) {
    const ChatDbProxy::Batch writing(mSystem.DbProxy);
    for (const Ref<IMMsgItem>& message : batch) {
        message->ChannelId = ChannelID;
        message->ChannelType = ChannelType;
    }
    SortBy(batch, StandsBefore);
    const auto isSame = [](const Ref<IMMsgItem>& a, const Ref<IMMsgItem>& b) { return !StandsBefore(a, b); };
    batch.erase(std::unique(batch.begin(), batch.end(), isSame), batch.end());
    RemoveDuplicateMsg(batch);  // a repeated message mustn't confirm another local copy
    if (!batch.empty()) UpdateChannelProperty(*batch.back());
    SyncSendingWithReceive(batch);
    mSystem.DbProxy.BatchInsertMessage(batch);
    MergeMsgArray(std::move(batch));
    UpdateUnReadCount();
    SaveToDb();
    // The server has sent only the newest of the missed messages: the page before them is requested, too.
    if (std::exchange(mBeganAnew, false) && MsgList.size() < pageSize) RequestMsgFromNet();
    NotifyOthersWhenDataChanged();
}

void ChannelModel::RemoveDuplicateMsg(MsgItems& batch) const {
    std::erase_if(batch, [this](const Ref<IMMsgItem>& message) {
        const auto [first, last] = std::equal_range(MsgList.begin(), MsgList.end(), message, StandsBefore);
        return std::any_of(first, last, [](const Ref<IMMsgItem>& held) { return !held->IsLocalCopy; });
    });
}

void ChannelModel::MergeMsgArray(MsgItems batch) {
    RemoveDuplicateMsg(batch);
    for (const Ref<IMMsgItem>& message : batch) Insert(message);
}

// Nearly all messages belong at the end.
void ChannelModel::Insert(const Ref<IMMsgItem>& message) {
    MsgList.insert(std::upper_bound(MsgList.begin(), MsgList.end(), message, StandsBefore), message);
}

void ChannelModel::SyncSendingWithReceive(const MsgItems& batch) {
    for (const Ref<IMMsgItem>& received : batch) {
        const Ref<IMMsgItem> sent = FindCopyOf(*received, SendingMsgList);
        if (!sent) continue;
        std::erase(MsgList, sent);
        std::erase(SendingMsgList, sent);
        received->SendState = sent->SendState = IM_SEND_SUCCESS;  // whatever becomes of the reply
    }
}

void ChannelModel::UpdateChannelProperty(const IMMsgItem& newest) {
    if (ChannelType != EnumChannelType::ChatRoom || newest.SequenceId < GetMaxSequenceId()) return;
    TimeString = TimeHelper::GetGameSampleTimeHHMMSSString(
        TimeHelper::Timestamp2LocalDateTime(static_cast<double>(newest.CreateTime)));
    LatestTime = static_cast<int32_t>(newest.CreateTime);
    const std::string text = ChatMsgHelper::FilterRichStyleString(newest.Msg);
    ContentsString.SetValue(newest.IsUserSendMessage() ? newest.Name + ": " + text : text);
    ChannelManager::OnAnyChannelDataChanged();
}

void ChannelModel::HandleTranslateMsg(int32_t sequenceId, const std::string& text) {
    const Ref<IMMsgItem> found = FindToTranslate(MsgList, sequenceId);
    if (!found) return;
    IMMsgItem& message = *found;
    message.TranslateMsg = text;
    message.TranslatedLang = message.UserInfo()->Language;  // the sender's; stored, but never used
    message.ShowTransLate = true;
    mSystem.DbProxy.UpdateMsgToDb(message);
    NotifyOthersWhenDataChanged();
}

void ChannelModel::OnTranslationEnd(int32_t sequenceId) {
    if (const Ref<IMMsgItem> found = FindToTranslate(MsgList, sequenceId)) found->IsTransLating = false;
}

// ---- older messages ----

// Takes the newest messages from the disk, up to the first gap. A list that has only local copies counts as empty.
void ChannelModel::EnsureLoadLatestMessages() {
    if (mKnownTo > 0) return;
    MsgItems latest = mSystem.DbProxy.QueryLatestMessage(ChannelID, pageSize);
    if (latest.empty()) return;
    if (HasNumberedMessages()) {
        mKnownTo = latest.front()->SequenceId;
        mKnownFrom = mKnownTo + 1;  // the range is still empty, and grows downwards
        KeepUnbrokenRun(latest);
    }
    AddWhatIsNotStored(latest);
    UpdateChannelProperty(*latest.front());
    MergeMsgArray(std::move(latest));
}

void ChannelModel::KeepUnbrokenRun(MsgItems& newestFirst) {
    size_t count = 0;
    while (count < newestFirst.size() && newestFirst[count]->SequenceId == mKnownFrom - 1) {
        --mKnownFrom;
        ++count;
    }
    newestFirst.resize(count);
}

bool ChannelModel::MergePageFromDb() {
    if (mKnownTo == 0) {
        const size_t countBefore = MsgList.size();
        EnsureLoadLatestMessages();
        return MsgList.size() > countBefore;
    }
    MsgItems page = mSystem.DbProxy.QueryChatWithRange(ChannelID, std::max(0, mKnownFrom - 1 - pageSize), mKnownFrom);
    KeepUnbrokenRun(page);
    if (page.empty()) return false;
    AddWhatIsNotStored(page);
    MergeMsgArray(std::move(page));
    return true;
}

bool ChannelModel::RequestMsgFromNet() {
    const int32_t to = mKnownFrom - 1;
    if (to <= 0) return false;
    // A page, or less if the history on the disk goes on before that.
    const int32_t newestStored = mSystem.DbProxy.GetMaxSequenceIdLessThan(ChannelID, mKnownFrom);
    mSystem.NetManager.NetRequestGetHistoryChatMsg(this, std::max({0, to - pageSize, newestStored}), to);
    return true;
}

// The server has nothing right below the list: the history may go on further down.
void ChannelModel::OnNoHistory() { mKnownFrom = mSystem.DbProxy.GetMaxSequenceIdLessThan(ChannelID, mKnownFrom) + 1; }

// ---- sending ----

Ref<IMMsgItem> ChannelModel::CreateMsgItemWithSendMsg(const std::string& text, EnumPostType postType) const {
    Ref<IMMsgItem> message = Make<IMMsgItem>(ChannelID);
    message->Uid = Me().Uid;
    message->MergeWithUserInfo(/*force=*/true);
    message->IsNewMsg = message->IsLocalCopy = true;
    message->ChannelType = ChannelType;
    message->Post = postType;
    message->Msg = message->TranslateMsg = text;
    message->SendLocalTime = message->CreateTime = TimeHelper::GetWorldTimestampInSec();
    message->TitleId = Me().TitleId;
    if (ChannelType == EnumChannelType::ChatRoom) message->ChatBubbleBg = PersonalDecoProvider::DEFAULT_ChatBubble_ID;
    message->SendState = IM_SENDING;
    message->SequenceId = GetMaxSequenceId();
    return message;
}

void ChannelModel::AddLocalCopy(const Ref<IMMsgItem>& message) {
    SendingMsgList.push_back(message);
    Insert(message);
}

void ChannelModel::RemoveMessage(const Ref<IMMsgItem>& message) {
    std::erase(SendingMsgList, message);
    std::erase(MsgList, message);
    NotifyOthersWhenDataChanged();
}

// ---- reading ----

bool ChannelModel::CountsInTotal() const {
    return ChannelType == EnumChannelType::User || ChannelType == EnumChannelType::ChatRoom;
}

void ChannelModel::SetUnreadCount(int32_t count) {
    const int32_t delta = count - UnreadCount();
    ListenedUnreadCount.SetValue(count);
    if (CountsInTotal()) mSystem.Channel.UpdateTotalUnReadCount(delta);
}

void ChannelModel::MarkAsRead() {
    SetUnreadCount(0);
    LastReadTime = TimeHelper::GetWorldTimestampInSec();
    if (!MsgList.empty()) LastReadSeqId = GetMaxSequenceId();
    SaveToDb();
}

// The world's and the alliance's channels show no such number.
void ChannelModel::UpdateUnReadCount() {
    if (ChannelType == EnumChannelType::Country || ChannelType == EnumChannelType::Alliance || MsgList.empty()) return;
    if (LastReadSeqId == 0) LastReadSeqId = GetMaxSequenceId();  // in a new channel, what is there counts as read
    // Among the loaded messages only those that are shown count, not those of blocked players. Of what isn't loaded
    // yet, every number counts.
    const auto firstNew = std::ranges::upper_bound(MsgList, LastReadSeqId, {}, &IMMsgItem::SequenceId);
    const int32_t notLoaded = std::max(0, mKnownFrom - 1 - LastReadSeqId);
    SetUnreadCount(notLoaded + static_cast<int32_t>(MsgList.end() - firstNew));
}

// ---- rooms ----

void ChannelModel::UpdateMemberList() {
    MemberUidSet.clear();
    for (std::string_view uid : Split(MemberUidString, '|')) MemberUidSet.emplace(uid);
}

bool ChannelModel::IsChatPrivate() const {
    return ChannelType == EnumChannelType::ChatRoom && MemberUidSet.size() == 2 && MemberUidSet.contains(Me().Uid);
}

bool ChannelModel::IsChatPrivateWith(const std::string& uid) const {
    if (ChannelType != EnumChannelType::ChatRoom || !MemberUidSet.contains(uid)) return false;
    // The player himself may be missing in the list.
    return MemberUidSet.size() == 1 || (IsChatPrivate() && uid != Me().Uid);
}

std::string ChannelModel::GetPrivateChatUid() const {
    if (!IsChatPrivate()) return "";
    return *MemberUidSet.begin() == Me().Uid ? *MemberUidSet.rbegin() : *MemberUidSet.begin();
}

std::string ChannelModel::GetPrivateChatName() const {
    return IsChatPrivate() ? mSystem.UserManager.EnsureGetUser(GetPrivateChatUid())->Name() : "";
}

void ChannelModel::SetChannelNameByMemberCount(const std::string& roomName) {
    if (IsChatPrivate())
        SetName(GetPrivateChatName());
    else
        SetName(roomName.empty() ? Lang::GetString(164277) : roomName);  // "Group chat"
}

void ChannelModel::SetName(const std::string& name) {
    if (name == ChannelName) return;
    ChannelName = name;
    if (const Ref<ChatContext> context = mSystem.Channel.GetChannelContext(ChannelID))
        context->OnChannelNameChanged.OnNext(name);
    ChannelManager::OnAnyChannelDataChanged();
}

void ChannelModel::CheckChannelCreateTime(int32_t createTime) {
    if (createTime == CreateTime || createTime <= 0) return;
    if (CreateTime != 0 && CreateTime < createTime) {
        MsgList.clear();
        SendingMsgList.clear();
        mKnownFrom = mKnownTo = 0;
        mSystem.DbProxy.DeleteChannel(*this);
        LastReadSeqId = 0;
        SetUnreadCount(0);
        NotifyOthersWhenDataChanged();
    }
    CreateTime = createTime;
    SaveToDb();
}

// ---- others ----

bool ChannelModel::IsValidChannel() const {
    const std::string& alliance = Me().AllianceId.Value();
    switch (ChannelType) {
        case EnumChannelType::Country: return ChannelID == std::to_string(User().SelfServerId);
        case EnumChannelType::Alliance: return ChannelID == alliance;
        case EnumChannelType::AllianceNotify: return ChannelID == IMUtils::GetAllianceNotifyChannelId(alliance);
        default: return true;  // also a board of comments: he may read those of other alliances
    }
}

void ChannelModel::SaveToDb() {
    if (mSystem.Channel.GetChannelInfo(ChannelID) != Ptr<ChannelModel>(this)) return;  // deleted, but still shown
    MemberUidString = Join(MemberUidSet, "|");
    mSystem.DbProxy.SaveChannel(this);
}

void ChannelModel::UpdateWithUserInfo(const std::set<std::string>& uids) {
    bool changed = false;
    for (const Ref<IMMsgItem>& message : MsgList) {
        if (!uids.contains(message->Uid)) continue;
        message->MergeWithUserInfo(/*force=*/true);
        changed = true;
    }
    if (const std::string partnerUid = GetPrivateChatUid(); uids.contains(partnerUid)) {
        changed = true;
        if (const std::string name = mSystem.UserManager.EnsureGetUser(partnerUid)->Name(); name != ChannelName) {
            SetName(name);
            SaveToDb();
        }
    }
    if (changed) NotifyOthersWhenDataChanged();
}

void ChannelModel::PersonalDecoChanged() { UpdateWithUserInfo({Me().Uid}); }

void ChannelModel::NotifyOthersWhenDataChanged() {
    if (const Ref<ChatContext> context = mSystem.Channel.GetChannelContext(ChannelID)) context->NotifyHandler();
}

}  // namespace Chat
