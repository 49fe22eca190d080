/*
 * Keeps the list of giants that an alliance opens with keys and fights, and sends the requests of
 * its page. A reply fills Info, whose RefreshInfo tells the views, and each giant has one of its
 * own. The red dot has two sources: the server, until the giants are loaded or when a push brings
 * news, and otherwise a check each second. Before an attack Info notes the giant, so that it can
 * be found again afterwards.
 */
#include "activities/alliances/newyearboss/NewYearRTSActivity.h"

#include "activities/alliances/newyearboss/NewYearRtsView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleGameTypes.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace NewYearRts {

ACTIVITY_MAKER(NewYearRTSActivity, NewYearRtsView)

// ---- the giants ----

void NewYearRTSCellModel::ParseFrom(const SFSObject& data) {
    data.Take("open", Open).Take("uuid", Uuid).Take("lv", Level).Take("hp", Hp).Take("at", At).Take("prob", Prob);
    data.Take("max_item", MaxItemNum).Take("building_id", Building_id).Take("id", Id).Take("et", et);
    data.Take("as", Score).Take("act_id", ActivityType);
    // Without these keys in the data the ids keep their values. The server sends them as text,
    // hence the conversion.
    if (data.ContainsKey("item_id")) ItemId = data.EnsureGetUtfStringAsInt("item_id", 0);
    if (data.ContainsKey("key_item")) KeyItemId = data.EnsureGetUtfStringAsInt("key_item", 0);
    Ara = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ara"));
    Pra = RewardItemFactory::Parse2RewardList(data.GetSFSArray("pra"));
    Psra = RewardItemFactory::Parse2RewardList(data.GetSFSArray("psra"));
    // Comes last, so that those who listen see the giant with all of its new values.
    RefreshInfo.OnNext();
}

int32_t NewYearRTSCellModel::KeyCount() const { return Bag().GetItemCount(KeyItemId); }
// Both are in milliseconds. At the very moment of et the time is already up.
bool NewYearRTSCellModel::HasTimeLeft() const { return TimeHelper::GetWorldTimestampInMilliSec() < et; }
bool NewYearRTSCellModel::HasSomethingToDo() const {
    if (!Me().IsInAlliance()) return false;
    const bool canBeFought = Open && HasTimeLeft();
    // An open giant needs attempts: with At at 0 there is nothing to do, even if he holds a key.
    // One that is closed, or whose time is up, needs a key.
    return canBeFought ? At > 0 : KeyCount() > 0;
}

Ptr<NewYearRTSActivityInfo> NewYearRTSActivityInfo::Find() {
    return Cast<NewYearRTSActivityInfo>(GetActivityInfoByType(EnumActivityEventType::kEventTypeNewYearRts));
}

// Null if the event isn't there, or if the list no longer holds the giant that was attacked.
Ptr<NewYearRTSCellModel> NewYearRTSActivityInfo::FindAttackedCell() {
    const Ptr<NewYearRTSActivityInfo> info = Find();
    return info ? info->GetModelById(info->AttackId) : nullptr;
}

void NewYearRTSActivityInfo::ParseFromView(const SFSObject& data) {
    ListDatas.clear();
    // The list is fresh now, so the check each second may decide about the dot again.
    HasNews = false;
    data.Take("boss", ListDatas).Take("a_max", DescPara1);
    // With an empty list this is false and puts out the dot that the server may have lit.
    Bulb.SetValue(std::ranges::any_of(ListDatas, &NewYearRTSCellModel::HasSomethingToDo));
    RefreshInfo.OnNext();
}

// Null for an unknown id. ParseFromView replaces the list, so look a giant up again by its id
// after a reply.
Ptr<NewYearRTSCellModel> NewYearRTSActivityInfo::GetModelById(const std::string& id) const {
    const auto found = std::ranges::find(ListDatas, id, &NewYearRTSCellModel::Id);
    return found == ListDatas.end() ? nullptr : found->Raw();
}

// ---- the event ----

// "Your alliance fights giants together. Each member has {0}..."
std::string NewYearRTSActivity::GetTipStr() { return Lang::GetString(164664, Info.DescPara1); }

void NewYearRTSActivity::OnAddPushCommandHandler() {
    // HasNews keeps the check each second from overwriting the dot with what the old list says.
    const auto onNews = [this] {
        Info.HasNews = true;
        TellNews();
    };
    AddPushHandler("push.rts.alliance.boss.bulb", {this, onNews});
}

// Until the giants have been loaded, the server decides about the red dot.
void NewYearRTSActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // Runs when he joins, leaves or changes his alliance. Only without an alliance is the dot
    // surely off; otherwise it stays as it is until new data comes.
    const auto forget = [this] {  // the giants of his last alliance
        Info.ListDatas.clear();
        if (!Me().IsInAlliance()) Info.Bulb.SetValue(false);
        RefreshSoon();
    };
    Me().AllianceId.ObserveChange().Subscribe({this, forget}).AddTo(mSinceLogin);
    const auto refreshDot = [this] {
        // Nothing to judge by, or a list that is out of date: the dot stays as the server set it.
        if (Info.ListDatas.empty() || Info.HasNews) return;
        Info.Bulb.SetValue(std::ranges::any_of(Info.ListDatas, &NewYearRTSCellModel::HasSomethingToDo));
    };
    // A giant's time runs out without any message, and keys come and go, so the dot has to be
    // checked again and again.
    AddSecondTickJob({this, refreshDot});
}

void NewYearRTSActivity::SendNewYearRTSInfoCommand() {
    const auto onBosses = [this](const SFSObject& reply) { Info.ParseFromView(reply); };
    Request("rts.new.year.boss.info").Loading().Send({this, onBosses});
}

void NewYearRTSActivity::SendNewYearRtsOpenCommand(const std::string& id) {
    const auto onBossOpened = [this, id](const SFSObject& reply) {
        // Looked up only now, as the list may have been replaced while the request was under way.
        const Ref<NewYearRTSCellModel> cell = Info.GetModelById(id);
        if (!cell) return;
        // Before ParseFrom, which may change KeyItemId and tells the views: they should already
        // count one key less.
        Bag().ConsumeOneItem(cell->KeyItemId);
        cell->ParseFrom(reply);
    };
    Request("rts.new.year.boss.open").PutUtfString("id", id).Waiting().Send({this, onBossOpened});
}

// The ranking isn't kept here; the reply goes straight to the caller.
void NewYearRTSActivity::SendNewYearRTSRankCommand(Callback<SFSObject> onDone) {
    Request("rts.alliance.boss.rank").Loading().Send(std::move(onDone));
}

void NewYearRTSActivity::SendNewYearRTSScoutCommand(const std::string& id, EnumRTSClimbAttack_Type type) {
    const Ptr<NewYearRTSCellModel> cell = Info.GetModelById(id);
    const Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Without the giant or the zone nothing is noted or started, and the last attack's values
    // remain.
    if (!cell || !zone) return;
    Info.AttackUuid = cell->Uuid;
    Info.AttackId = cell->Id;
    Info.AttackFlyBoxNum = 0;
    // Comes after the notes above, so that they are in place once the attack begins. The zone
    // wants a number, so the id "3" becomes 3, and text that isn't a number becomes 0.
    zone->StartAttack(type, NumberOrZero(id), /*pos=*/0, EnumRTSGameType::RTS_ACTIVITY_NEWYEAR);
}

}  // namespace NewYearRts
