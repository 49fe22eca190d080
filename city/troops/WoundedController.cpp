/*
 * Tracks the wounded of the ordinary and the virtual hospital by army id, and sends the requests
 * that heal or dismiss them. Rows from the first data, pushes and replies are merged by
 * UpdateWoundedData, which then recounts the published total. A normal cure moves soldiers from
 * Dead to Heal; finishing adds them to the army, and cancelling moves them back. Requests take
 * their hospital from the open tab, but replies name theirs in "virtual", so switching tabs while
 * waiting doesn't mix the two up.
 */
#include "city/troops/WoundedController.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/home/HomeLayer.h"

namespace {

// Ties a resource to the ArmyModel field with its training price and to the attribute through
// which effects change the healing price. A resource without a row in the table below costs
// nothing.
struct CureCost {
    EnumWorldResourceType resource;
    int32_t ArmyModel::* training;
    AttributeType attribute;
};
constexpr CureCost cureCosts[] = {
    {EnumWorldResourceType::Wood, &ArmyModel::Wood, AttributeType::CureSoldierWoodCost},
    {EnumWorldResourceType::Stone, &ArmyModel::Stone, AttributeType::CureSoldierStoneCost},
    {EnumWorldResourceType::Iron, &ArmyModel::Iron, AttributeType::CureSoldierIronCost},
    {EnumWorldResourceType::Food, &ArmyModel::Food, AttributeType::CureSoldierFoodCost}};

// Soldiers already being healed are left out, so the total falls as soon as a cure starts.
int32_t WaitingIn(const WoundedController::Ward& ward) {
    int32_t count = 0;
    for (const auto& [id, model] : ward) count += model->Dead;
    return count;
}

// Each army id becomes a key of the command with its count as the value, beside the fixed key
// "virtual".
Command CureCommand(const char* name, const WoundedController::Counts& counts, bool isVirtual) {
    Command command(name);
    for (const auto& [id, count] : counts) command.PutInt(id, count);
    return command.PutBool("virtual", isVirtual);
}

}  // namespace

void WoundedModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("dead", Dead).Take("finish", FinishMillisecond).Take("heal", Heal);
}

Ptr<const ArmsConfigLine> WoundedModel::Config() const { return ArmsConfig::GetDataById(NumberOrZero(Id)); }

int32_t WoundedController::WoundedArmyCount() const { return WaitingIn(WoundedData); }
int32_t WoundedController::VirtualWoundedArmyCount() const { return WaitingIn(VirtualWoundedData); }

// The price of one soldier is truncated first; effects change the total.
int64_t WoundedController::GetSoldierCureResCost(EnumWorldResourceType type, const std::string& armyItemId,
                                                 int32_t count) const {
    const UserSession& session = User();
    // In these two battle modes the virtual hospital heals for free; the ordinary tab still has
    // its price there.
    if (IsVirtualTab() && (session.IsAllianceArena() || session.IsBigSmash())) return 0;
    const Ptr<ArmyModel> model = mParentSystem.Army().GetArmyModelById(armyItemId);
    const CureCost* cost = std::ranges::find(cureCosts, type, &CureCost::resource);
    if (!model || cost == std::end(cureCosts)) return 0;
    // HealRes is a percentage of the training price. With a price of 75 and HealRes 30, one
    // soldier costs 22.5, cut to 22, so ten cost 220 before effects, not 225. The 64-bit value
    // also keeps the product with the count from overflowing 32 bits.
    const int64_t each = Truncate64(double((*model).*cost->training) * model->HealRes * 0.01);
    return Systems().BuffComputation()->GetAttributeValue(cost->attribute, each * count);
}

// ---- what the server tells ----

// Called again after a short loss of the line: a kind that is missing then has no wounded any more.
bool WoundedController::ParsePushInit(const SFSObject& data) {
    bool isTold = false;
    for (bool isVirtual : {false, true})
        if (const SFSArray rows = data.GetSFSArray(isVirtual ? "hospital_virtual" : "hospital")) {
            // UpdateWoundedData only adds or overwrites kinds, so old ones would survive without
            // this. A hospital whose array is absent is not cleared and keeps its wounded.
            WardOf(isVirtual).Clear();
            UpdateWoundedData(rows, isVirtual);
            isTold = true;
        }
    return isTold;
}

// After each push, an open hospital is refreshed.
void WoundedController::AddPushCommandHandlers() {
    const auto hear = [this](const char* push, void (WoundedController::*take)(const SFSObject&)) {
        const auto onPush = [this, take](const SFSObject& data) {
            (this->*take)(data);
            // Must come after the data is taken, or the panel would be drawn from the old counts.
            Systems().BuildOperation()->BuildingHospitalHandler.RefreshHospital();
        };
        Systems().Net()->SFS().AddPushCommandHandler(push, {this, onPush}).AddTo(Disposables());
    };
    hear("hospital.receive", &WoundedController::ReadWounded);
    // Live servers may heal them unasked, ours doesn't.
    hear("hospital.heal.directly", &WoundedController::OnHospitalCureCDResponse);
}

void WoundedController::UpdateWoundedData(const SFSArray& rows, bool isVirtual) {
    for (const SFSObject& row : rows.Objects()) {
        // Looking up an unknown id inserts an empty entry, which the next line fills; a known kind
        // keeps its model object and is only overwritten.
        Ref<WoundedModel>& model = WardOf(isVirtual)[row.EnsureGetUtfString("id")];
        if (!model) model = Make<WoundedModel>();
        model->ParseFrom(row);
    }
    Recount();
}

void WoundedController::ReadWounded(const SFSObject& data) {
    UpdateWoundedData(data.GetSFSArray("hospital"), data.EnsureGetBool("virtual"));
}

// ---- cures and dismissal ----

void WoundedController::HospitalCureNormal(const Counts& counts, bool buysMissing, int32_t shownPrice) {
    if (counts.IsEmpty()) return;
    Command command = CureCommand("hospital.cure", counts, IsVirtualTab()).PutInt("isBuyRes", buysMissing);
    // The price goes along only when missing resources are bought, so the server can tell what the
    // player was shown.
    if (buysMissing) command.PutInt("show_gold", shownPrice);
    // The counts are copied into the callback because the new numbers are worked out from what was
    // asked, not read from the reply.
    command.Waiting().Send(
        {this, [this, counts](const SFSObject& reply) { OnHospitalCureNormalResponse(reply, counts); }});
}

void WoundedController::OnHospitalCureNormalResponse(const SFSObject& reply, const Counts& counts) {
    Me().UpdateGold(reply);
    Resources().SyncResourceFromSfsObject(reply);
    for (const auto& [id, count] : counts) {
        const Ptr<WoundedModel> model = WardOf(reply.EnsureGetBool("virtual")).Get(id);
        if (!model) continue;
        // With 100 waiting and 30 sent to be cured, 70 remain in Dead and Heal becomes 30. Heal is
        // replaced, not added to.
        model->Dead -= count;
        model->Heal = count;
        model->FinishMillisecond = reply.EnsureGetLong("finish");
    }
    if (const SFSObject record = reply.GetSFSObject("queue")) {
        if (Ptr<QueueInfo> queue = Queues().BeginJob(record)) queue->OnTick();
        Systems().Building()->LogicCtrl().TriggerDetectorDecideImmediately(EnumBuildingType::HOSPITAL);
    }
    // The models were changed directly, without UpdateWoundedData, so the total must be brought up
    // to date here.
    Recount();
}

void WoundedController::HospitalCureCD(const Counts& counts) {
    if (counts.IsEmpty()) return;
    // Score can pay only in the virtual hospital: on the ordinary tab the player's setting is
    // ignored.
    CureCommand("hospital.cd", counts, IsVirtualTab())
        .PutBool("useScore", IsVirtualTab() && IsUseScoreCureWounded.Value())
        .Waiting()
        .Send({this, &WoundedController::OnHospitalCureCDResponse});
}

// Serves both the reply to an instant cure and the push "hospital.heal.directly", so both must
// carry the same keys; only "resource" may be missing.
void WoundedController::OnHospitalCureCDResponse(const SFSObject& reply) {
    Me().UpdateGold(reply);
    if (const SFSObject stock = reply.GetSFSObject("resource")) Resources().SyncResourceFromSfsObject(stock);
    ReadWounded(reply);
    OnTroopsHealed(reply);
}

// Also the direct reply handler of HospitalCureDone, so it may read only the army from the reply,
// not the wounded.
void WoundedController::OnTroopsHealed(const SFSObject& reply) {
    mParentSystem.Army().UpdateArmyCount(reply.GetSFSArray("army"));
    if (Ptr<HomeLayer> home = Systems().Building()->LogicCtrl().Home()) home->OnHomeTroopDisplayChanged();
}

// Dismisses one kind per request. Nothing changes locally until the reply brings the new rows.
void WoundedController::HospitalFire(const std::string& id, int32_t count) {
    auto onFired = [this](const SFSObject& reply) {
        ReadWounded(reply);
        Systems().BuildOperation()->BuildingHospitalHandler.RefreshHospital();
    };
    Command("hospital.fire")
        .PutUtfString("id", id)
        .PutInt("num", count)
        .PutBool("virtual", IsVirtualTab())
        .Waiting()
        .Send({this, onFired});
}

// ---- the queue's end ----

// The reply has only the troops: the push "hospital.receive" tells that nobody is being healed any more
// (WoundedModel::Heal).
void WoundedController::HospitalCureDone(const std::string& uuid, bool asksAgain) {
    Command command = Command("hospital.cure.done").PutUtfString("uuid", uuid);
    // The repeated call passes false, so it doesn't arrange a further repeat and a refusal can't
    // lead to an endless loop.
    if (asksAgain)
        Queues().AskAgainIfRefused(command, {this, [=, this] { HospitalCureDone(uuid, /*asksAgain=*/false); }}, uuid);
    command.Send({this, &WoundedController::OnTroopsHealed});
}

// After a speed-up, HospitalCureDone follows, and its reply has the totals.
void WoundedController::OnCureSpeedFinished() {
    for (bool isVirtual : {false, true})
        for (const auto& [id, model] : WardOf(isVirtual))
            if (model->Heal > 0) mParentSystem.Army().AddArmyCount(id, std::exchange(model->Heal, 0));
}

void WoundedController::CancelHospitalCure(const SFSObject& reply) {
    for (const auto& [id, model] : WardOf(reply.EnsureGetBool("virtual"))) {
        if (model->Heal < 1) continue;
        model->FinishMillisecond = 0;
        // The reverse of starting a cure: with 70 waiting and 30 being healed, Dead is 100 again
        // and Heal 0.
        model->Dead += std::exchange(model->Heal, 0);
    }
    Recount();
}
