/*
 * Holds the player's items with their missions, and a store with a light and a dark side, each
 * with a reputation level of its own. Every reply about items goes through UpdateItemInfos, which
 * sorts the list and picks out the item whose mission is under way; every reply about the store
 * goes through OnStore. Listeners are told after the data is in place. NeedGetStoreData links the
 * two halves: a claimed reward changes the reputation, so the flag says that the store must be
 * requested again, and the store's reply clears it.
 */
#include "activities/hunts/lightdark/ActivityLightDark.h"

#include "activities/common/stores/StoreGoods.h"
#include "activities/hunts/lightdark/ActivityLightDarkView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "ui/controls/BarFill.h"

namespace LightDark {

// Named without a view, as the page is created in ShowInActivityFrame, inside a frame shared with
// others.
ACTIVITY_MAKER(ActivityLightDark)

// ---- missions ----

void LightDarkMissionInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("param", Param).Take("x", X).Take("y", Y).Take("sid", Sid).Take("type", Type);
    data.Take("s", S).TakeSeconds("t", StartTime);
}

// Null if the tables have no row for the mission, so callers must check it.
Ptr<const Lightdark_MissionConfigLine> LightDarkMissionInfoModel::Config() const {
    return Lightdark_MissionConfig::GetDataById(Id);
}

void LightDarkItemInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("item_id", ItemId).Take("next_item_id", NextItemId).Take("state", State);
    data.Take("name", Name).Take("desc", Desc).Take("name1", Name1).Take("desc1", Desc1);
    data.Take("period", Period).TakeSeconds("active_time", ActiveTime);
    // One score for each side, stored under the side's type; ScoreOf gives 0 for a side that was
    // not sent.
    for (const SFSObject& score : data.GetSFSArray("score_info").Objects())
        ScoreInfos[static_cast<LightDarkStoreType>(score.EnsureGetInt("type"))] = score.EnsureGetInt("score");
    // Not every item has a mission; without one, MissionInfo is left untouched.
    if (const SFSObject mission = data.GetSFSObject("mission_info")) MissionInfo.ParseFrom(mission);
    ListRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rd"));
}

int32_t LightDarkItemInfoModel::ScoreOf(LightDarkStoreType side) const {
    const auto found = ScoreInfos.find(side);
    return found == ScoreInfos.end() ? 0 : found->second;
}

std::string LightDarkItemInfoModel::GetMissionName() const {
    const auto row = MissionInfo.Config();
    return row ? Lang::GetString(std::string(row->Name)) : "";
}

std::string LightDarkItemInfoModel::GetMissionDesc() const {
    const auto row = MissionInfo.Config();
    // Without a row there is no text to fill, so the description stays empty, like the name.
    if (!row) return "";
    // The place becomes a coloured link that can be tapped: X = 120 and Y = 45 show "120,45". It
    // is the first value in the row's text, and Param is the second.
    const std::string place =
        Format("[u][color=FF73FFF3][link bg=ff73FFF3 bg_click=00000000]{0},{1}[/link][/color][/u]", MissionInfo.X,
               MissionInfo.Y);
    return Lang::GetString(std::string(row->Des), place, MissionInfo.Param);
}

// ---- the store ----

void LightDarkStoreItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("item", ItemId).Take("n", ItemNum).Take("consume_num", ConsumeNum).Take("ct", CostType);
    data.Take("t", CurTimes).Take("limit_times", LimitTimes).Take("u", Unlock).Take("l", UnlockLevel);
}

void LightDarkStoreInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("light_level", Light.Level).Take("light_score", Light.Score).Take("l_l_s", Light.MaxScore);
    data.Take("dark_level", Dark.Level).Take("dark_score", Dark.Score).Take("d_l_s", Dark.MaxScore);
    data.Take("m_lv", MaxLevel);
    // Levels and scores are read from every reply, but the offers may be left out; returning here
    // keeps the old ones instead of emptying the store.
    if (!data.ContainsKey("store")) return;
    StoreInfos.clear();
    // The type picks the entry, which is created on first use. As the map was cleared before, a
    // side missing from the new list does not keep old offers.
    for (const SFSObject& store : data.GetSFSArray("store").Objects())
        store.Take("store_info", StoreInfos[static_cast<LightDarkStoreType>(store.EnsureGetInt("type"))]);
}

double LightDarkStoreInfoModel::Progress(LightDarkStoreType side) const {
    // At the highest level there is no further step to measure against, so the bar is simply full.
    return IsHighest(side) ? 1 : BarFill::Share(Of(side).Score, Of(side).MaxScore);
}

std::string LightDarkStoreInfoModel::GetReputationLevelText(int32_t level) {
    constexpr int32_t levels = 5, unknown = 6;  // the text for an unknown level; those of the levels follow it
    // Level 1 reads "lightdark7" and level 5 "lightdark11"; 0, 9 or anything else outside the
    // range reads "lightdark6".
    const bool isKnown = level >= 1 && level <= levels;
    return Lang::GetString(Format("lightdark{0}", isKnown ? unknown + level : unknown));
}

// ---- requests ----

void ActivityLightDark::UpdateItemInfos(const SFSObject& reply) {
    reply.Take("act_id", JumpActivityId).Take("remain_count", QuickFinshTime);
    // A reply without the list keeps the items; one with an empty list removes them.
    if (reply.ContainsKey("item_info")) {
        ListItemInfo.clear();
        reply.Take("item_info", ListItemInfo);
    }
    // Sorted even if the list was kept, highest ItemId first. Being stable, the sort leaves equal
    // items in the order in which the server sent them.
    std::ranges::stable_sort(ListItemInfo, std::ranges::greater(), &LightDarkItemInfoModel::ItemId);
    // A mission id of 0 means no mission. The first match is shared with the list, not copied, and
    // is chosen anew at each reply, so nobody should hold on to an older one.
    const auto active = std::ranges::find_if(ListItemInfo, [](const auto& item) { return item->MissionInfo.Id != 0; });
    ActiveItemInfo = active == ListItemInfo.end() ? nullptr : *active;
    if (!ListItemInfo.empty() && !Page()) BoolNotify().SetValue(true);  // an open page shows the new items already
}

// The common handler for loading, claiming and finishing at once: the data first, then the signal.
void ActivityLightDark::OnItems(const SFSObject& reply) {
    UpdateItemInfos(reply);
    MissionsChanged.OnNext();
}

void ActivityLightDark::SendLightDarkItemInfoCommand() {
    Request("light.dark.item.info").Loading().Send({this, &ActivityLightDark::OnItems});
}

void ActivityLightDark::SendLightDarkItemActiveCommand(const std::string& uuid, Callback<> onDone) {
    // Does not fire MissionsChanged, unlike OnItems: the caller decides in onDone when to show the
    // activated item.
    const auto onActive = [this, onDone](const SFSObject& reply) {
        UpdateItemInfos(reply);
        onDone();
    };
    Request("light.dark.item.active").PutUtfString("uuid", uuid).Waiting().Send({this, onActive});
}

void ActivityLightDark::SendLightDarkItemRewardCommand(const std::string& uuid, LightDarkClaim claim) {
    const auto onClaimed = [this](const SFSObject& reply) {
        // Set before OnItems, so that those who hear of the new missions already see that the
        // store data is out of date.
        NeedGetStoreData = true;  // the reward changes his reputation
        OnItems(reply);
    };
    Request("light.dark.item.reward")
        .PutUtfString("uuid", uuid)
        .PutInt("type", static_cast<int32_t>(claim))
        .Waiting()
        .Send(Rewarding("rd", {this, onClaimed}));
}

void ActivityLightDark::SendLightDarkQuickFinishCommand() {
    Request("light.dark.complete.immediately").Waiting().Send({this, &ActivityLightDark::OnItems});
}

// Leaves the flag alone; it is cleared only when the reply comes, so a failed request does not
// pass for fresh data.
void ActivityLightDark::SendLightDarkStoreInfoCommand() {
    Request("light.dark.store.info").Loading().Send({this, &ActivityLightDark::OnStore});
}

void ActivityLightDark::OnStore(const SFSObject& reply) {
    NeedGetStoreData = false;
    StoreInfoModel.ParseFrom(reply);
    StoreChanged.OnNext();
}

void ActivityLightDark::SendLightDarkStoreBuyCommand(LightDarkStoreType type, const std::string& id, int32_t count,
                                                     Callback<bool> buyCallback) {
    // What was paid is booked first, then the store's new state, and the callback comes last, so
    // that it finds both up to date. A failure goes through StoreGoods::NotBought with the same
    // callback.
    const auto onBought = [this, buyCallback](const SFSObject& reply) {
        if (const SFSObject paid = reply.GetSFSObject("item")) Bag().HandleUpdateResAndItem(paid);
        OnStore(reply);
        buyCallback(true);
    };
    Request("light.dark.store.buy")
        .PutInt("type", static_cast<int32_t>(type))
        .PutUtfString("id", id)
        .PutInt("n", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(buyCallback))
        .Send(Rewarding("rwd", {this, onBought}));
}

// ---- the framework's hooks ----

bool ActivityLightDark::IsMissionMonster(int32_t serverId, int32_t x, int32_t y) const {
    // An item can carry a mission without being in the Active state, and its monster must not be
    // marked then.
    if (!ActiveItemInfo || ActiveItemInfo->State != LightDarkItemState::Active) return false;
    const LightDarkMissionInfoModel& mission = ActiveItemInfo->MissionInfo;
    // The server is compared too, as the same coordinates exist on every server.
    return mission.Sid == serverId && mission.X == x && mission.Y == y;
}

void ActivityLightDark::OnAddPushCommandHandler() {
    // The dot is lit at once instead of waiting for the reply. The list is requested in either
    // case: an open page redraws through MissionsChanged, and a closed one finds the new state
    // later.
    const auto onCompleted = [this] {
        if (!Page()) BoolNotify().SetValue(true);
        SendLightDarkItemInfoCommand();
    };
    AddPushHandler("light.dark.push", {this, onCompleted});
}

void ActivityLightDark::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // Whatever the store held before this start is treated as old, and is requested when needed.
    // The items are requested right away because their reply can light the dot before the page has
    // ever been opened.
    NeedGetStoreData = true;
    if (CanShow()) SendLightDarkItemInfoCommand();
}

Ref<UIItem> ActivityLightDark::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    // Opening the page counts as having seen the news, so the dot goes out even if a reward is
    // still unclaimed.
    BoolNotify().SetValue(false);
    return container.AddSubitemToNode<ActivityLightDarkView>(parent);
}

}  // namespace LightDark
