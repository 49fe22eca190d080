#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotView.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/power/PlayerPowerCtrl.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace CrazyRobot {

ACTIVITY_MAKER(CrazyRobotOperation)

namespace {

void TakeItems(const SFSObject& reply) {
    for (const SFSObject& item : reply.GetSFSArray("item").Objects()) Bag().UpdateItemCount(item);
}

// The login's data have the sums, so a reply adds only what is new in it.
template <class Effects>
void AddGain(const Effects& before, const Effects& now) {
    std::map<GameEffect, float> gains;
    for (const auto& effect : now) gains[effect->I] += effect->V;
    // Each level lists the same effects: one that is missing would stay until the next login.
    for (const auto& effect : before)
        if (gains.contains(effect->I)) gains[effect->I] -= effect->V;
    for (const auto& [effect, gain] : gains) GameEffects().AddEffectValue(effect, gain, GESourceType::CRAZY_ROBOT);
}

void FlyPower(int64_t gain) { Systems().Player()->PowerCtrl.FlyPowerAddAlert(gain, /*moveToPowerNode=*/false); }

}  // namespace

// ---- life ----

void CrazyRobotOperation::OnAddPushCommandHandler() {
    AddPushHandler("push.robot.active", {this, &CrazyRobotOperation::OnBuiltByAnother});
}

void CrazyRobotOperation::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    SendGetData(/*justAC=*/false);  // the login's data may have come without them
}

Callback<SFSObject> CrazyRobotOperation::OnRegisterPushInitExtDataHandler() {
    return {this, &CrazyRobotOperation::OnInitExtData};
}

void CrazyRobotOperation::OnInitExtData(const SFSObject& data) {
    DataProvider->ParseInitExtData(data);
    if (data.ContainsKey("robots")) ReportThreeRobots();
}

void CrazyRobotOperation::ReportThreeRobots() {
    const RefList<CrazyRobotModel> robots = DataProvider->GetAllRobot();
    if (std::ranges::count_if(robots, [](const Ref<CrazyRobotModel>& robot) { return robot->IsOwned(); }) >= 3)
        AnalyticsHelper::Instance().TriggerEventCrazyRobot();
}

// A notice to the whole kingdom: a player has got a robot.
void CrazyRobotOperation::OnBuiltByAnother(const SFSObject& data) {
    const auto row = Crazy_RobotConfig::GetDataById(NumberOrZero(data.EnsureGetUtfString("id")));
    if (!row) return;
    // "{0} has built the robot {1}!"
    UIManager::CreateAnnounceToast(
        Lang::GetString(163467, AsTyped(data.EnsureGetUtfString("n")), Lang::GetString(row->Name)));
}

// ---- the one in his city ----

std::string CrazyRobotOperation::GetDisplayRobotId() const {
    constexpr int32_t firstRobot = 10100, robotOfOlderAccounts = 10400;
    if (!DataProvider->Crdr.empty()) return DataProvider->Crdr;
    const int64_t age = TimeHelper::GetWorldTimestampInSec() - User().RegisterTimeInSec;
    // Our table lacks the latter, but live servers may ask for it.
    const bool isOlder =
        DataProvider->Crcs && age > DataProvider->Crrs && Crazy_RobotConfig::GetDataById(robotOfOlderAccounts);
    return std::to_string(isOlder ? robotOfOlderAccounts : firstRobot);
}

void CrazyRobotOperation::RefreshRobotInCity() { Systems().Building()->LogicCtrl().ChangeCrazyRobotDisplay(); }

// ---- windows ----

void CrazyRobotOperation::ShowView() {
    if (DataProvider->Crdr.empty())
        CrazyRobotView::Open(GetDisplayRobotId());
    else
        CrazyRobotListView::Open();
}

void CrazyRobotOperation::OfferPacks(const std::string& robotId) {
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    PackOffers::Show(robotId);
}

bool CrazyRobotOperation::IsRefusedByBase(const CrazyRobotModel& robot) const {
    if (BaseLevel() >= robot.Mlv) return false;
    // "Activating it needs a Command Centre of level {0}.", "Your Command Centre is too small for that."
    ToastOf(DataProvider->isAllItemUnlock(robot.Nis) ? 164903 : 164902, robot.Mlv);
    return true;
}

// ---- requests ----

Callback<SFSObject> CrazyRobotOperation::ParseRobotThen(Callback<SFSObject> take, const std::string& toast) {
    const auto onReply = [this, take, toast](const SFSObject& reply) {
        TakeItems(reply);
        if (const SFSObject robot = reply.GetSFSObject("robot")) take(robot);
        if (!toast.empty()) UIManager::CreateToast(toast);
        RobotsChanged.OnNext();
    };
    return {this, onReply};
}

void CrazyRobotOperation::SendGetData(bool justAC) {
    const auto onData = [this](const SFSObject& reply) {
        const std::string displayedBefore = GetDisplayRobotId();
        DataProvider->ParseInitExtData(reply);
        if (GetDisplayRobotId() != displayedBefore) RefreshRobotInCity();
        RobotsChanged.OnNext();
    };
    Command request = Request("crazy.robot.list").Loading();
    if (justAC) request.PutUtfString("get_ac", "1");
    request.Send({this, onData});
}

void CrazyRobotOperation::SendActive(const std::string& robotId) {
    Request("crazy.robot.active")
        .PutUtfString("i", robotId)
        .Waiting()
        .Send(ParseRobotThen({this, &CrazyRobotOperation::TakeActivated}));
}

void CrazyRobotOperation::TakeActivated(const SFSObject& robot) {
    if (const Ref<CrazyRobotModel> now = DataProvider->AddRobot(robot)) AddGain({}, now->Efs);
    // His first one may stand in his city now, and opens the others.
    if (DataProvider->Crdr.empty()) SendGetData(/*justAC=*/false);
}

void CrazyRobotOperation::SendUpgrade(const std::string& robotId, Callback<> whenUpgraded) {
    const auto onUpgraded = [this, whenUpgraded](const SFSObject& reply) {
        TakeItems(reply);
        if (const SFSObject robot = reply.GetSFSObject("robot")) TakeUpgraded(robot);
        whenUpgraded();
    };
    Request("crazy.robot.upgrade").PutUtfString("i", robotId).Waiting().Send({this, onUpgraded});
}

void CrazyRobotOperation::TakeUpgraded(const SFSObject& robot) {
    const Ref<CrazyRobotModel> old = DataProvider->GetRobot(robot.EnsureGetUtfString("i"));
    const Ref<CrazyRobotModel> now = DataProvider->AddRobot(robot);
    if (!now) return;
    DataProvider->LevelUpRobotIdList.push_back(now->RobotId());
    FlyPower(int64_t{now->P} - (old ? old->P : 0));
    AddGain(old ? old->Efs : RefList<CrazyRobotEfModel>(), now->Efs);
}

void CrazyRobotOperation::SendRTSActive(const std::string& robotId, int32_t unlockLv) {
    const std::string skillLearned = Lang::GetString(164419);  // "A battle skill was learned."
    Request("crazy.robot.rts.active")
        .PutUtfString("i", robotId)
        .PutInt("l", unlockLv)
        .Waiting()
        .Send(ParseRobotThen({this, [this](const SFSObject& robot) { DataProvider->AddRobot(robot); }}, skillLearned));
}

void CrazyRobotOperation::SendWeaponUpgrade(const std::string& robotId) {
    Request("crazy.robot.weapon.upgrade")
        .PutUtfString("i", robotId)
        .Waiting()
        .Send(ParseRobotThen({this, &CrazyRobotOperation::TakeArmed}, Lang::GetString("heroLevelUpdate_success")));
}

// A weapon counts once its robot has reached its highest level. The page and the included server strengthen no weapon
// before; if another server does, all of it is a gain.
void CrazyRobotOperation::TakeArmed(const SFSObject& robot) {
    const Ref<CrazyRobotModel> old = DataProvider->GetRobot(robot.EnsureGetUtfString("i"));
    const Ref<CrazyRobotModel> now = DataProvider->AddRobot(robot);
    if (!now) return;
    DataProvider->LevelUpRobotIdList.push_back(now->RobotId());
    const Ref<CrazyRobotWeaponModel> none = Make<CrazyRobotWeaponModel>();
    const Ref<CrazyRobotWeaponModel> before =
        old && old->IsMaxLv() && old->CurrentWeaponInfo ? old->CurrentWeaponInfo : none;
    const Ref<CrazyRobotWeaponModel> weapon = now->CurrentWeaponInfo ? now->CurrentWeaponInfo : none;
    FlyPower(weapon->P - before->P);
    AddGain(before->Effect, weapon->Effect);
}

void CrazyRobotOperation::SendChangeDispaly(const std::string& robotId) {
    const auto onChanged = [this, robotId](const SFSObject&) {
        DataProvider->Crdr = robotId;
        RefreshRobotInCity();
        ToastOf("crazy_robot_change_success");
        RobotsChanged.OnNext();
    };
    Request("crazy.robot.dress").PutUtfString("i", robotId).Waiting().Send({this, onChanged});
}

void CrazyRobotOperation::SendGetAllianceBuff(Callback<std::vector<AllianceBuff>> callback) {
    const auto onBuffs = [callback](const SFSObject& reply) {
        std::map<int32_t, float> limits;
        for (const auto& [id, limit] : ParsePairs<float>(reply.EnsureGetUtfString("limit"))) limits[id] = limit;
        std::vector<AllianceBuff> buffs;
        for (const SFSValue& each : reply.GetSFSObject("e")) {
            const int32_t id = NumberOrZero(each.Key());
            buffs.push_back({static_cast<GameEffect>(id), each.ToFloat(), limits[id]});
        }
        callback(buffs);
    };
    Request("crazy.robot.alliance.common.buff").Loading().Send(onBuffs);
}

// ---- a robot that he buys ----

void CrazyRobotOperation::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    const Ref<CrazyRobotModel> robot = DataProvider->GetRobot(pack.RobotID);
    if (pack.Type != EnumIapType::Robot || !robot || robot->IsOwned())
        return RobotsChanged.OnNext();  // it may contain parts
    DataProvider->Crdr = pack.RobotID;  // the server has put it in his city, too
    RefreshRobotInCity();
    UIManager::BackToUIMain();
    // The bonuses of the new robot come with a push.
    SendGetData(/*justAC=*/false);
    UIManager::CreateConfirmAlert(Lang::GetString(163466, robot->Name()),  // "{0} is yours now. Have a look..."
                                  [id = pack.RobotID] { CrazyRobotView::Open(id); });
}

}  // namespace CrazyRobot
