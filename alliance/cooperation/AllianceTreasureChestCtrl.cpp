#include "alliance/cooperation/AllianceTreasureChestCtrl.h"

#include "alliance/core/AllianceCommon.h"
#include "app/audio/AudioSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using enum E_TreasureBoxType;

void Publish(E_TreasureBoxType type) { MessageBroker::Publish(AllianceTreasureChestResponseMessage{type}); }

Command ChestCommand(const std::string& name) { return Command("alliance.treasure.box." + name); }

void ShowError(const std::string& code) {
    // "This chest is gone.", "You already help with another chest.", "Another member is already helping."
    static constexpr std::pair<const char*, int32_t> texts[] = {
        {"ATH00001", 164040}, {"ATH00002", 164082}, {"ATH00003", 164036}};
    for (const auto& [known, text] : texts)
        if (code == known) return UIManager::CreateCommonIconToast(Lang::GetString(text));
    ToastError(code);
}

void BookRewards(const SFSObject& reply) {
    if (const SFSValue rewards = reply.GetData("reward"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards.Elements(),
                                                                     EnumRewardAlertType::FlyAnimation);
}

int64_t SecondsUntil(int64_t timestamp) {
    return std::max<int64_t>(timestamp - TimeHelper::GetWorldTimestampInSec(), 0);
}

// Returns for how many of them he can claim the reward.
template <class Chest>
int32_t TickChests(const ReactiveCollection<Ref<Chest>>& chests) {
    int32_t ready = 0;
    for (const Ref<Chest>& chest : chests) {
        chest->OnTick();
        if (chest->CanReward()) ++ready;
    }
    return ready;
}

template <class Chest>
Ref<Chest> FindChest(const ReactiveCollection<Ref<Chest>>& chests, const std::string& uuid) {
    const auto found = std::ranges::find(chests.Items(), uuid, [](const auto& chest) { return chest->Uuid; });
    return found == chests.Items().end() ? nullptr : *found;
}

}  // namespace

// ---- who may, and from when on ----

int32_t AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV() {
    return Alliances::System().TreasureChestCtrl.mUnlockLevel;
}

bool AllianceTreasureChestCtrl::TreasureBoxUnlock() const { return BaseLevel() >= mUnlockLevel; }

bool AllianceTreasureChestCtrl::IsOpen() const { return TreasureBoxUnlock() && !Alliances::IsCrossServer(); }

std::string AllianceTreasureChestCtrl::JoinLimitText() const {
    // "New members can use the chests {0} {0:hour|hours} after joining."
    return Lang::GetString(164025, static_cast<float>(JoinAllianceTimeLimit) / TimeHelper::ONE_HOUR);
}

// Only limits players in their first alliance; for others the chests are hidden during that time
// (IsAllianceLimitMember).
bool AllianceTreasureChestCtrl::IsTooNew() const {
    return Me().IsFirstJoin.Value() &&
           TimeHelper::GetWorldTimestampInSec() - Alliances::Mine().JoinTime < JoinAllianceTimeLimit;
}

// ---- the clock ----

void AllianceTreasureChestCtrl::OnLoaded() {
    Timer::Every(1, {this, &AllianceTreasureChestCtrl::Tick}).AddTo(Disposables());
    Alliances::WhenWithoutAlliance({this, &AllianceTreasureChestCtrl::PurgeData}).AddTo(Disposables());
    City().BaseLevel.Subscribe({this, &AllianceTreasureChestCtrl::PostWaitingCall}).AddTo(Disposables());
}

// A chest may have waited for the level that unlocks them. The chat shows only one.
void AllianceTreasureChestCtrl::PostWaitingCall() {
    if (!HelpChestlist.IsEmpty()) PostCall(HelpChestlist[0]);
}

void AllianceTreasureChestCtrl::Tick() {
    UpdateLeftTimes();
    const int32_t ownReady = TickChests(MyChestlist), helpedReady = TickChests(HelpChestlist);
    if (mParentSystem.AllianceMgr.IsAllianceLimitMember()) return;
    MyChestCanRewardCount.SetValue(ownReady);
    HelpChestCanRewardCount.SetValue(helpedReady);
}

// Also for a new member who can't carry any yet: the Warehouse calls him all the same, and the page tells him of the
// wait.
void AllianceTreasureChestCtrl::UpdateLeftTimes() {
    AutoRefreshLeftTime.SetValue(SecondsUntil(mAutoRefreshTime));
    FreeLeftTimeSeconds.SetValue(SecondsUntil(mFreeTime));
    const bool canCarry = FreeLeftTimeSeconds.Value() == 0 && !Chestlist.IsEmpty() && TodayLeftCount.Value() > 0;
    CanFreeTransport.SetValue(canCarry);
    CanFreeTransportCount.SetValue(canCarry);
}

void AllianceTreasureChestCtrl::PurgeData() {
    mAutoRefreshTime = mFreeTime = 0;
    for (auto* count : {&TodayLeftCount, &RefreshNeedGold, &CostGold, &HelpLeftCount, &MyChestCanRewardCount,
                        &HelpChestCanRewardCount})
        count->SetValue(0);
    CanFreeTransport.SetValue(false);  // its count and the times follow with the next tick
    Chestlist.Clear();
    MyChestlist.Clear();
    for (const auto& chest : RefList<OtherTreasureChestModel>(HelpChestlist.Items())) RemoveHelpChest(chest);
    for (E_TreasureBoxType type : {enBoxList, enMyBoxList, enHelpBoxList}) Publish(type);  // their page may be open
}

// ---- asking for the lists ----

// Not only if IsOpen(): the reply brings the level that it compares with.
void AllianceTreasureChestCtrl::RequestTreasureBoxTipsData() {
    const auto& user = User();
    if (user.IsInSelfServer() && user.CrossServerSrcServerId < 1 && Me().IsInAlliance() &&
        Tuning().Switch.ClientSwitches.AllianceTreasureBoxSwitch > 0)
        ChestCommand("tip").Send({this, &AllianceTreasureChestCtrl::OnTips});
}

void AllianceTreasureChestCtrl::OnTips(const SFSObject& reply) {
    mFreeTime = reply.EnsureGetLong("ft") / 1000;
    mAutoRefreshTime = reply.EnsureGetLong("af") / 1000;
    // The counts hold until the next tick, which counts the chests in the lists.
    reply.Read("orn", MyChestCanRewardCount).Read("hrn", HelpChestCanRewardCount).Read("ul", mUnlockLevel);
    UpdateLeftTimes();
    PostWaitingCall();  // the login's calls come before the level is known
}

void AllianceTreasureChestCtrl::RequestTreasureChestListData() {
    if (IsOpen()) ChestCommand("list").Send({this, &AllianceTreasureChestCtrl::OnChestList});
}

void AllianceTreasureChestCtrl::OnChestList(const SFSObject& reply) {
    reply.Take("st", JoinAllianceTimeLimit);
    reply.TakeSeconds("af", mAutoRefreshTime).TakeSeconds("ft", mFreeTime);
    RefList<TreasureChestModel> chests;
    reply.Take("blist", chests);
    if (reply.ContainsKey("blist")) Chestlist.Refill(std::move(chests));
    reply.Take("lt", TodayLeftCount).Take("fc", RefreshNeedGold).Take("tc", CostGold);
    Tick();
    reply.Take("gold", Me().Gold);
    Publish(enBoxList);
}

void AllianceTreasureChestCtrl::RequestMyTreasureBoxList() {
    if (IsOpen()) ChestCommand("self").Send({this, &AllianceTreasureChestCtrl::OnMyList});
}

void AllianceTreasureChestCtrl::OnMyList(const SFSObject& reply) {
    if (const SFSValue list = reply.GetData("mlist")) {
        RefList<TreasureChestModel> chests;
        for (const SFSObject& data : list.Elements().Objects())
            chests.emplace_back(Make<TreasureChestModel>(EnumTreasureBoxType::My))->ParseFrom(data);
        MyChestlist.Refill(std::move(chests));
    }
    for (const auto& chest : MyChestlist)
        if (chest->IsHelped()) RemoveOwnCalls(chest->Uuid);
    Publish(enMyBoxList);
}

// Once a member helps, his own chat calls for help no longer. Each time he asked has added a call.
void AllianceTreasureChestCtrl::RemoveOwnCalls(const std::string& uuid) {
    while (const auto call = FindHelpChest(uuid)) RemoveHelpChest(call);
}

// ---- chests of others ----

void AllianceTreasureChestCtrl::RequestHelpTreasureBoxList() {
    if (IsOpen()) ChestCommand("help.list").Send({this, &AllianceTreasureChestCtrl::OnHelpList});
}

// Chests that are still in the list stay the same objects, by which the chat knows their calls. A reply without a
// list empties it, unlike that of his own chests.
void AllianceTreasureChestCtrl::OnHelpList(const SFSObject& reply) {
    RefList<OtherTreasureChestModel> unlisted = HelpChestlist.Items();
    for (const SFSObject& data : reply.GetData("hlist").Elements().Objects()) {
        Ref<OtherTreasureChestModel> chest = FindHelpChest(data.EnsureGetUtfString("rid"));
        const bool isNew = !chest;
        if (isNew) chest = Make<OtherTreasureChestModel>();
        std::erase(unlisted, chest);
        chest->ParseFrom(data);
        if (isNew) AddHelpChest(chest);
        if (chest->IsHelped()) WithdrawCall(chest);
    }
    for (const auto& chest : unlisted) RemoveHelpChest(chest);
    reply.Take("lt", HelpLeftCount);
    Tick();
    Publish(enHelpBoxList);
}

Ref<OtherTreasureChestModel> AllianceTreasureChestCtrl::FindHelpChest(const std::string& rid) const {
    return FindChest(HelpChestlist, rid);
}

void AllianceTreasureChestCtrl::InitHelpTreasureBoxListByPushInit(const SFSArray& chests) {
    for (const SFSObject& data : chests.Objects()) {
        const auto chest = Make<OtherTreasureChestModel>();
        chest->ParseFromV2(data);
        if (!FindChest(HelpChestlist, chest->Uuid)) AddHelpChest(chest);  // known after a short loss of the line
    }
}

void AllianceTreasureChestCtrl::HandlerOthersTransportRequest(const SFSObject& data) {
    const auto chest = Make<OtherTreasureChestModel>();
    chest->ParseFromV2(data);
    AddHelpChest(chest);
    RequestHelpTreasureBoxList();
}

void AllianceTreasureChestCtrl::AddHelpChest(const Ref<OtherTreasureChestModel>& chest) {
    HelpChestlist.Add(chest);
    PostCall(chest);
}

void AllianceTreasureChestCtrl::RemoveHelpChest(const Ref<OtherTreasureChestModel>& chest) {
    HelpChestlist.Remove(chest);
    WithdrawCall(chest);
}

void AllianceTreasureChestCtrl::WithdrawCall(const Ref<OtherTreasureChestModel>& chest) {
    Systems().Chat()->Sticky.DismissAllianceStickyMessage(chest);
}

void AllianceTreasureChestCtrl::PostCall(const Ref<OtherTreasureChestModel>& chest) {
    const Ptr<ChatSystem> chat = Systems().Chat();
    if (TreasureBoxUnlock() && !chest->IsHelped() && !chat->Sticky.AllianceSticky.Contains(chest))
        chat->Sticky.PostAllianceStickyMessage(chest);
}

bool AllianceTreasureChestCtrl::IsHelping() const {
    return std::ranges::any_of(HelpChestlist.Items(),
                               [](const auto& chest) { return chest->CanGetRewardLeftSeconds.Value() > 0; });
}

// Any refusal takes the chest off the list. The next list has it again if it still needs help.
void AllianceTreasureChestCtrl::HelpOtherTreasure(const std::string& uuid) {
    auto onRefused = [this, uuid](const std::string& code) {
        if (const auto chest = FindHelpChest(uuid)) RemoveHelpChest(chest);
        Publish(enHelpBoxList);
        ShowError(code);
    };
    ChestCommand("help.helping")
        .PutUtfString("uuid", uuid)
        .Waiting()
        .OnError({this, onRefused})
        .Send({this, &AllianceTreasureChestCtrl::OnHelpList});
}

void AllianceTreasureChestCtrl::SpeedUpTreasureBox(const std::string& uuid) {
    const auto onReply = [this](const SFSObject& reply) {
        reply.Take("gold", Me().Gold);
        OnHelpList(reply);
    };
    ChestCommand("help.speed").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

void AllianceTreasureChestCtrl::AcceptOtherHelp(const std::string& uuid) {
    auto onReply = [this](const SFSObject& reply) {
        OnHelpList(reply);
        BookRewards(reply);
        Systems().Audio()->PlayUIAudio("use_item");
    };
    ChestCommand("receive.help").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

// ---- his own ----

void AllianceTreasureChestCtrl::DoTransport(const Ref<TreasureChestModel>& chest) {
    if (IsTooNew()) return UIManager::CreateCommonIconToast(JoinLimitText());
    auto onRefused = [](const std::string& code) {
        Publish(enBoxList);
        ShowError(code);
    };
    ChestCommand("transport")
        .PutUtfString("uuid", chest->Uuid)
        .PutBool("ct", FreeLeftTimeSeconds.Value() > 0)  // true: he pays
        .Waiting()
        .OnError(onRefused)
        .Send({this, &AllianceTreasureChestCtrl::OnChestList});
}

void AllianceTreasureChestCtrl::DoRefreshTreasure() {
    ChestCommand("fresh").Waiting().Send({this, &AllianceTreasureChestCtrl::OnChestList});
}

// A refusal takes the chest off his list, as in HelpOtherTreasure.
void AllianceTreasureChestCtrl::RequestHelpTreasureBox(const std::string& uuid) {
    auto onRefused = [this, uuid](const std::string& code) {
        MyChestlist.Remove(FindChest(MyChestlist, uuid));
        Publish(enMyBoxList);
        ShowError(code);
    };
    ChestCommand("sos")
        .PutUtfString("uuid", uuid)
        .Waiting()
        .OnError({this, onRefused})
        .Send({this, &AllianceTreasureChestCtrl::OnHelpRequested});
}

void AllianceTreasureChestCtrl::OnHelpRequested(const SFSObject& reply) {
    const std::string uuid = reply.EnsureGetUtfString("uuid");
    if (uuid.empty()) return;
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    UserDefaultSecured::SetIntForKey(LastHelpRequestKey(uuid), now);
    UserDefaultSecured::Flush();
    if (const auto ownChest = FindChest(MyChestlist, uuid)) {
        ownChest->LastRequestedHelpTime = now;
        ownChest->IsRequestedHelp.SetValue(true);
        const auto helpCall = Make<OtherTreasureChestModel>();
        helpCall->CopyFrom(*ownChest);
        helpCall->ParseHelpResponse(reply);
        AddHelpChest(helpCall);  // so his own chat shows the call, too, while nobody else calls (it has no RequestTime)
    }
    UIManager::CreateCommonIconToast(Lang::GetString(164034));  // "The alliance has been asked."
}

void AllianceTreasureChestCtrl::RequestGetTransportReward(const Ref<TreasureChestModel>& chest) {
    auto onReply = [this, chest](const SFSObject& reply) {
        BookRewards(reply);
        MyChestlist.Remove(FindChest(MyChestlist, chest->Uuid));  // a new list may have come meanwhile
        Systems().Audio()->PlayUIAudio("use_item");
        Publish(enMyBoxList);
    };
    ChestCommand("receive").PutUtfString("uuid", chest->Uuid).Waiting().Send({this, onReply});
}
