// Takes the troops of a march when it is sent, and gives them back if the server refuses it or doesn't answer.

#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "app/localization/Lang.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/MarchCommands.h"
#include "worldmap/marches/MarchDetailModel.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {

enum class EnumMarchAlertState { NoOwner = 0, NoOwnerAndHasMarchTo = 1, HasOwner = 2 };
enum Booking { Take = 1, GiveBack = -1 };  // also the sign of what is subtracted

void BookTroops(const MarchContext& march, Booking booking) {
    for (const auto& [id, count] : march.SelectedTroops) OwnTroops().CommitMarchTroops(id, booking * count);
}

void BookHeroesAndPlane(const MarchContext& march, Booking booking) {
    for (const Ref<HeroCardInfo>& card : march.SelectedHeroIds)
        if (const auto hero = card ? OwnHeroes().GetHeroByUUID(card->UUID) : nullptr)
            hero->Status = booking == Take ? EnumHeroStatus::Expeditions : EnumHeroStatus::Idle;

    if (march.AirplaneId.empty()) return;
    const AirforceSystem& airforce = *Systems().Airforce();
    Ref<AirplaneInfo> plane = airforce.AirplaneCtl().GetAirplaneInfo(march.AirplaneId);
    if (!plane || march.IsExperienceAirplane)
        plane = airforce.AfLimitTimeExperienceCtrl.GetExperienceAirplaneInfo(march.AirplaneId);
    if (!plane) return;
    if (booking == Take)
        plane->GoMarching();
    else
        plane->MarchingBack();
}

void BookCosts(const MarchContext& march, Booking booking) {
    auto& stamina = Systems().WorldMap()->DataRef().CurrentPlayerWorldInfo()->Stamina;
    stamina.SetValue(stamina.Value() - booking * march.StamineUsing);
    auto& food = Resources().GetResPropertyByType(EnumWorldResourceType::Food);
    food.SetValue(food.Value() - booking * march.FoodUsing);
}

void BookMarch(const MarchContext& march, Booking booking) {
    BookTroops(march, booking);
    BookHeroesAndPlane(march, booking);
    BookCosts(march, booking);
}

void OnMarchSynced(const SFSObject& reply) {
    for (const SFSObject& kind : reply.GetSFSArray("s").Objects())
        OwnTroops().HandleArmyFreeAndMarchCountChanged(kind.EnsureGetUtfString("id"), kind.EnsureGetInt("free"),
                                                       kind.EnsureGetInt("march"));
    if (const SFSObject plane = reply.GetSFSObject("p")) Systems().Airforce()->AirplaneCtl().AddOrUpdateInfo(plane);
    for (const SFSObject& hero : reply.GetSFSArray("h").Objects()) OwnHeroes().UpdateHeroInfo(hero);
}

std::string GetDebugHeroStatus(const MarchContext& march) {
    std::string text;
    for (const Ref<HeroCardInfo>& hero : march.SelectedHeroIds)
        if (hero) text += hero->UUID + ".status=" + EnumText(hero->Status) + "|";
    return text;
}

std::string TextOfMarchRefusal(const SFSObject& reply) {
    const std::string text = Lang::TextOrKey(reply.EnsureGetUtfString("errorCode"));
    return reply.ContainsKey("lv") ? Format(text, reply.EnsureGetInt("lv")) : text;
}

// To the server, an alliance's building has no owner of its own.
bool IsHeldByALord(const Ref<BaseTileModel>& tile) {
    const auto owned = Cast<HaveOwnerTileModel>(tile);
    return owned && owned->HasOwner() && !Cast<AllianceBuildingTileModel>(tile);
}

// Tells the server what he has seen at the target: nobody, marches or a holder.
EnumMarchAlertState AlertStateOf(const WorldMapMarchController& marches, const Ref<BaseTileModel>& tile) {
    using enum EnumMarchAlertState;
    if (IsHeldByALord(tile)) return HasOwner;
    return marches.AnyMarchToDstTileWithState(*tile, EnumMarchState::StateMarch) ? NoOwnerAndHasMarchTo : NoOwner;
}

}  // namespace

void WorldMapMarchController::SendMarch(const Ref<BaseTileModel>& tile, Ref<MarchContext> context, bool isStrongRally) {
    const EnumMarchMethodType method = context->MarchMethod;
    if (method == EnumMarchMethodType::MethodSinglePVP || method == EnumMarchMethodType::MethodToySoldierHq) {
        if (HandledByRunningMarch(*tile, method)) return;
        isStrongRally = false;
        if (method == EnumMarchMethodType::MethodSinglePVP) {  // an explorer goes alone
            context = Make<MarchContext>();
            context->MarchMethod = method;
        }
    }

    const MarchOrder order{tile, context, IsHeldByALord(tile), isStrongRally};
    const Ref<WorldMarchCommand> command = Make<WorldMarchCommand>("world.march", order);
    command->DebugHeroStatus = GetDebugHeroStatus(*context);
    command->ShowWaitingInterface = true;  // the map shows the march when the reply is there
    // After a time-out the troops are given back only once, whatever comes later.
    command->OnErrorResponseDetail = {this, [this, order, sent = command.Raw()](const SFSObject& reply) {
                                          sent->IsAnswered = true;
                                          if (!sent->IsTimeOut()) OnMarchRefused(order, reply);
                                      }};
    command->OnTimeout = {this, [this, context] { OnMarchUnanswered(*context); }};
    // A refusal without a reason runs neither: only the state tells of it.
    const auto onState = [this, context, sent = command.Raw()](EnumCommandState state) {
        if (state == EnumCommandState::Response && !sent->IsAnswered && !sent->IsTimeOut()) OnMarchUnanswered(*context);
    };
    command->CommandStateListener = {this, onState};
    const auto onReply = [this, sent = command.Raw()](const SFSObject& reply) {
        sent->IsAnswered = true;
        OnResponseWorldMarchCommand(reply);
    };
    command->Send({this, onReply});
    BookMarch(*context, Take);
}

void WorldMapMarchController::OnResponseWorldMarchCommand(const SFSObject& reply) {
    Resources().SyncResourceFromSfsObject(reply);
    mParentSystem.DataRef().CurrentPlayerWorldInfo()->UpdateFrom(reply);
}

void WorldMapMarchController::OnMarchRefused(const MarchOrder& order, const SFSObject& reply) {
    // A refusal that names a level says it all in its text.
    const std::string code = reply.ContainsKey("lv") ? "" : reply.EnsureGetUtfString("errorCode");
    UIManager::CreateToast(TextOfMarchRefusal(reply));
    BookCosts(*order.Context, GiveBack);
    // Live servers keep the troops out then. Ours doesn't send this code.
    if (code == "M00004") return BookHeroesAndPlane(*order.Context, GiveBack);
    // A second toast says what he can do. The same text again isn't shown.
    ProcessMarchError(code);
    // The reply to this request doesn't contain heroes and planes on trial.
    BookHeroesAndPlane(*order.Context, GiveBack);
    Make<WorldMarchCommand>("world.march.sync", order)->Send({this, OnMarchSynced});
}

// The march's push may have come although the reply hasn't: its heroes tell. If both were lost with the line, or none
// marches along, who is out and what it has cost comes with the next login.
void WorldMapMarchController::OnMarchUnanswered(const MarchContext& context) {
    for (const auto& [uuid, march] : MyRunningMarches.Items())
        for (const Ref<HeroCardInfo>& hero : context.SelectedHeroIds)
            if (hero && std::ranges::count(march->HeroeIds, hero->UUID)) return;
    BookMarch(context, GiveBack);
}

void WorldMapMarchController::ProcessMarchError(const std::string& code) {
    if (code == "M00001")                            // "All your marches are out."
        ToastOf("E40037", GetMarchMaxQueueCount());  // "At most {0} can go at a time."
    else if (code == "138131")                       // "The march was not sent."
        ToastOf("E17013");                           // "The target is no longer there."
    else if (!code.empty())
        ToastError(code);
}

// ---- after asking who is there ----

void WorldMapMarchController::SendMarchOnOwnableTileWithCheck(const Ref<BaseTileModel>& tile,
                                                              const Ref<MarchContext>& context) {
    if (!tile) return;
    Command("world.march.check")
        .PutLong("point", tile->LocationId)
        .PutInt("cityType", static_cast<int32_t>(tile->TileType))
        .PutInt("wantToFight", static_cast<int32_t>(AlertStateOf(*this, tile)))
        .LeadsOn()
        .OnError({this, &WorldMapMarchController::ProcessMarchError})
        .Send({this, [this, tile, context](const SFSObject& reply) { OnMarchCheck(reply, tile, context); }});
}

void WorldMapMarchController::OnMarchCheck(const SFSObject& reply, const Ref<BaseTileModel>& tile,
                                           const Ref<MarchContext>& context) {
    const Callback<> send{this, [this, tile, context] { SendMarch(tile, context); }};
    const bool endsShield = reply.EnsureGetBool("needBreakShield");
    // He may meet others there. It is told only beside the other key.
    const bool mayMeetOthers = reply.ContainsKey("needBreakShield") && reply.EnsureGetBool("mbs");
    context->BreakShieldTips = endsShield || mayMeetOthers;  // he is asked here, and the server needn't check again
    if (endsShield) return UIManager::CreateDestroyShieldTips(send);
    if (!mayMeetOthers) return send();
    // "Others are there before you. A fight would end your shield. March anyway?", "Others are there before you, and
    // there may be a fight. March anyway?"
    const bool hasShield = mParentSystem.DataRef().IsSelfInProtected();
    UIManager::CreateConfirmAlert(Lang::GetString(hasShield ? "march_warning" : "108897"), send);
}

// ---- in the wars where one march goes on from place to place ----

void WorldMapMarchController::SendSinglePVPMarch(const Ref<BaseTileModel>& tile) {
    const Ref<MarchContext> context = Make<MarchContext>();
    context->MarchMethod = EnumMarchMethodType::MethodSinglePVP;
    SendMarch(tile, context);
}

void WorldMapMarchController::SendToySoldierMarch(const Ref<BaseTileModel>& tile, Ref<MarchContext> context) {
    if (!context) context = Make<MarchContext>();
    context->MarchMethod = EnumMarchMethodType::MethodToySoldierHq;
    SendMarch(tile, context);
}

// Sends the march that is out on to the tile, or tells him that it is still on its way. False when none is out yet.
bool WorldMapMarchController::HandledByRunningMarch(const BaseTileModel& tile, EnumMarchMethodType method) {
    const RefList<MarchQueueEntry> marches = GetMyMarchQueneEntryList(method);
    if (marches.empty()) return false;
    const MarchQueueEntry& march = *marches.front();
    if (march.MarchState == EnumMarchState::StateMarch) {
        ToastOf(115351);  // "The troops are still on their way."
        return true;
    }
    const auto onRefused = [method](const SFSObject& reply) {
        const std::string text = TextOfMarchRefusal(reply);
        if (method == EnumMarchMethodType::MethodSinglePVP)
            UIManager::CreateToast(text);
        else
            UIManager::CreateConfirmAlert(text);
    };
    Command("p2p.world.march")
        .PutLong("src_point", march.DstLocationId)
        .PutLong("point", tile.LocationId)
        .PutUtfString("uuid", march.Uuid)
        .Waiting()
        .OnErrorDetail(onRefused)
        .Send({this, &WorldMapMarchController::OnResponseWorldMarchCommand});
    return true;
}

// ---- recalls ----

void WorldMapMarchController::MarchRetreat(const std::string& marchUuid, Callback<> onFailed) {
    if (marchUuid.empty()) return onFailed();
    Command("world.march.retreat").PutUtfString("uuid", marchUuid).Waiting().OnRefused(std::move(onFailed)).Send();
}

void WorldMapMarchController::MarchRetreatWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId) {
    if (marchUuid.empty()) return;
    Command("world.march.retreat")
        .PutUtfString("uuid", marchUuid)
        .PutInt("bu_id", itemSpecId)
        .Waiting()
        .Send({this, [](const SFSObject& reply) { Me().UpdateRemainGold(reply); }});
}

// ---- requests for what a window shows ----

void WorldMapMarchController::RequestDetail(const std::string& marchUuid, Callback<Ref<MarchDetailModel>> onDetail) {
    Make<WorldMarchDetailUpdateCommand>(marchUuid)->Send([onDetail](const SFSObject& reply) {
        const auto detail = Make<MarchDetailModel>();
        detail->ParseFrom(reply);
        onDetail(detail);
    });
}

void WorldMapMarchController::RequestScouting(int64_t locationId, Callback<SFSObject> onReply, Callback<> onEnd) {
    Command("world.scout.detail").PutLong("point", locationId).Finally(std::move(onEnd)).Send(std::move(onReply));
}
