// Asks the server for a battle, and prepares it as the reply says.
#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/UnitParser.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/CalculateBattleResult.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/views/RTSTroopsView.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/HeroSkill.h"
#include "ui/core/UIManager.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

// The room of a first try that was refused is still set. With it, the assets of the next battle wouldn't be checked.
void LeaveFirstTry(BattleMapPreparationData& data, int32_t nextId) {
    if (nextId != CurrentBattle::FIRSTTRY_ID && data.PveRoomIndex == CurrentBattle::FIRSTTRY_ID) data.PveRoomIndex = 0;
}

}  // namespace

// A late reply would change the battle that he has entered meanwhile.
Function<bool> BattleMapArrangement::CountsUntilNextRequest() {
    ++mLatestRequest;
    return {this, [this, number = mLatestRequest] { return mLatestRequest == number; }};
}

void BattleMapArrangement::SendRequest(const Ref<SFSCommand>& request) {
    request->AliveChecker = CountsUntilNextRequest();
    request->LeadsOn = true;
    request->Send();
}

void BattleMapArrangement::StartClimbAttack(Mode attackType, int32_t id, int32_t pos, Game gameType,
                                            RTSClimbAttackCmd::FinalAction finalAction) {
    StartClimbAttack(attackType, id, pos, gameType, std::move(finalAction),
                     {{this, &BattleMapArrangement::HandleClimbAttackRecieveStatus},
                      {this, &BattleMapArrangement::OnResponseClimbAttack}});
}

void BattleMapArrangement::StartClimbAttack(Mode attackType, int32_t id, int32_t pos, Game gameType,
                                            RTSClimbAttackCmd::FinalAction finalAction,
                                            std::vector<RTSClimbAttackCmd::Handler> handlers) {
    PreparationData->ClimbAttackType = attackType;
    LeaveFirstTry(*PreparationData, id);
    const auto request = Make<RTSClimbAttackCmd>(id, pos, gameType, std::move(finalAction), std::move(handlers));
    if (gameType == Game::RTS_ACTIVITY_NEWYEAR)
        if (const auto event = NewYearRts::NewYearRTSActivityInfo::Find()) request->Uuid = event->AttackUuid;
    SendRequest(request);
}

void BattleMapArrangement::StartFirstTryAttack() {
    PreparationData->PveRoomIndex = FIRSTTRY_ID;
    StartClimbAttack(Mode::GuideToMove, FIRSTTRY_ID, FIRSTTRY_POS, Game::RTS_CLIMBTOWER);
}

void BattleMapArrangement::StartFirstTryAttack_InPlug() {
    PreparationData->PveRoomIndex = FIRSTTRY_ID;
    StartClimbAttack(Mode::GuideToMove, FIRSTTRY_ID, FIRSTTRY_POS, Game::RTS_PLUG_BATTLE);
}

bool BattleMapArrangement::HandleClimbAttackRecieveStatus(const SFSObject& reply, Ptr<RTSClimbAttackCmd>) {
    static constexpr const char* reasons[] = {
        "rtsclimb_version",          // "This battle needs a newer version..."
        "artsmonster_unopen_desc1",  // "This level isn't open yet."
        "E40025",                    // "You have no attacks left."
        "artsmonster_unopen_desc2",  // "He is fighting somebody else. Try..."
    };
    const int32_t status = reply.EnsureGetInt("status");
    if (status == 0) return true;
    const bool isKnown = status >= 1 && status <= static_cast<int32_t>(std::size(reasons));
    UIManager::CreateToast(isKnown ? Lang::GetString(reasons[status - 1]) : "unknown state");
    return false;
}

bool BattleMapArrangement::OnResponseClimbAttack(const SFSObject& reply, Ptr<RTSClimbAttackCmd> command) {
    if (!mBattleLayer) return false;
    BattleMapPreparationData& data = *PreparationData;
    data.Id = command->Level;
    LeaveFirstTry(data, data.Id);  // the secret war's fights come without a request
    data.Pos = command->Pos;
    data.GameType = command->GameType;
    if (data.GameType == Game::RTS_Editor)
        UnitParser::OnResponseClimbEditor(*this, reply);
    else if (UnitParser::OnResponseClimbAttack(*this, reply))
        BattleBuffParser::OnResponseClimbAttack(*this, reply);

    switch (data.ClimbAttackType) {
        case Mode::Scout:
        case Mode::Manage: PrepareMap(); return true;
        case Mode::Attack:
            if (data.GameType != Game::RTS_HARD_STRIKE_BACK) RTSTroopsView::Open();  // that troop was chosen before
            return true;
        case Mode::GuideToMove: return LendFirstTryHero();
        default: return true;
    }
}

bool BattleMapArrangement::OnResponseActivityBossAttack(const SFSObject& reply, const std::string& bossId) {
    PreparationData->Id = NumberOrZero(bossId);
    LeaveFirstTry(*PreparationData, PreparationData->Id);
    PreparationData->Pos = 0;
    PreparationData->GameType = Game::RTS_WORLD_BOSS_ATTACK;
    UnitParser::OnResponseClimbAttack(*this, reply);  // that's all: its life comes with its unit (ResetActiveEntity)
    PrepareMap();
    return true;
}

void BattleMapArrangement::SendResBuildings() {
    const auto places = Make<RTSResBuildingPlaceCmd>(PreparationData->Pos);
    CalBattleResult->CalculateResBuildings(*mBattleLayer, *places);
    places->Send();
}

// ---- the hero of the first try ----

bool BattleMapArrangement::LendFirstTryHero() {
    // The hero that the first purchase brings. Nothing else depends on the other numbers.
    constexpr int32_t kind = 2078, level = 40, star = 3, rank = 8;
    Ptr<HeroSystem> heroes = Systems().Hero();
    Ref<HeroCardInfo> hero = heroes->HeroListManager.GetHeroByUUID(FIRSTTRY_HEROUUID);
    if (!hero) {
        hero = Make<HeroCardInfo>(kind, EnumHeroDataSource::Others);
        hero->SetStar(star);
        hero->SetLevel(level);
        hero->SetRankLevel(rank);
        heroes->HeroListManager.AddHero(hero, FIRSTTRY_HEROUUID, /*isNewGotHero=*/false, /*isBatchAdd=*/false);
    }
    SetAttackers({hero});
    PrepareMap();
    return true;
}

void BattleMapArrangement::RemoveFirstTryHero() {
    if (OwnHeroes().GetHeroByUUID(FIRSTTRY_HEROUUID)) OwnHeroes().RemoveHero(FIRSTTRY_HEROUUID);
}
