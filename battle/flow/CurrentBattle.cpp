/*
 * Passes questions and orders from outside the battle on to the battle's layer, mostly to its
 * BattleMapArrangement. No state is kept here: whoever needs the layer looks it up at each call,
 * so an answer can change as soon as the layer comes or goes. Questions test for the layer first
 * and have a fallback, while the orders of the beginner's battle go straight to the arrangement.
 */
#include "battle/flow/CurrentBattle.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/flow/result/RTSFightResultCmd.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/views/BattleResultViews.h"
#include "heroes/core/HeroCardInfo.h"

namespace {

// Null stands for a missing layer; Exists() and all the fallbacks below rest on this.
Ptr<BattleMapArrangement> Arrangement() {
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    return layer ? Ptr<BattleMapArrangement>(layer->BattleMapArrangement) : nullptr;
}

}  // namespace

bool CurrentBattle::Exists() { return Arrangement() != nullptr; }

int32_t CurrentBattle::Id() { return Exists() ? Arrangement()->PreparationData->Id : 0; }

EnumRTSGameType CurrentBattle::GameType() {
    return Exists() ? Arrangement()->PreparationData->GameType : EnumRTSGameType::None;
}

bool CurrentBattle::IsWin() { return Exists() && Arrangement()->BattleOver->IsWin; }

// Without a layer the sofa's limit is used, the ground that needs no download.
float CurrentBattle::MaxCameraFov() {
    return BattleGrounds::Of(Exists() ? Arrangement()->GetRtsBackgroundName(GameType()) : EnumRtsBackgroundName::ShaFa)
        .maxFov;
}

bool CurrentBattle::GetCameraOffset(Vector2& offset) { return Exists() && Arrangement()->GetCameraOffset(offset); }

// Units are searched before the places for troops, so if a name fits both, the unit is returned.
RTSNamedEntity CurrentBattle::FindEntity(const Function<bool, std::string>& hasName) {
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    if (!layer) return {};
    // A unit without a render is still found: its Object is null, but OnClick works.
    if (const Ref<RTSActiveEntity> unit =
            layer->ActiveSubsets->TryGetEntity([&](RTSActiveEntity& each) { return hasName(each.Name()); }))
        return {unit->Render() ? unit->Render()->Target() : nullptr, {unit, [unit = unit.Raw()] { unit->OnClick(); }}};
    if (const Ref<GroundInputEntity> place =
            layer->GroundInputSubsets->TryGetEntity([&](GroundInputEntity& each) { return hasName(each.Name()); }))
        return {place->Render()->Target(), {place, [place = place.Raw()] { place->OnClick(); }}};
    // Neither a node nor a callback, the same as without a layer; callers must expect both to be
    // empty.
    return {};
}

// ---- the beginner's battle ----

void CurrentBattle::AnimationStartBattle() { Arrangement()->AnimationStartBattle(); }
void CurrentBattle::SilentDownloadRtsAsset_EndGuide() { BattleMapArrangement::SilentDownloadRtsAsset_EndGuide(); }

void CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce force, float ratio) {
    if (Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find())
        layer->ActiveSubsets->Foreach([=](RTSActiveEntity& unit) {
            if (unit.SelfData().IsOnSide(force)) unit.SelfData().LifeShieldEffectRatio.SetValue(ratio);
        });
}

// Needs a layer, and leaves the attack type at Attack whatever it was before.
void CurrentBattle::OnResponseClimbAttack(const SFSObject& data, int32_t id, int32_t pos) {
    BattleMapPreparationData& battle = *Arrangement()->PreparationData;
    battle.ClimbAttackType = EnumRTSClimbAttack_Type::None;  // so that only the units are read
    // The arrangement wants the command that a reply belongs to, so one is made up from the level
    // and place; it isn't sent here.
    Arrangement()->OnResponseClimbAttack(data, Make<RTSClimbAttackCmd>(id, pos, EnumRTSGameType::RTS_CLIMBTOWER));
    battle.ClimbAttackType = EnumRTSClimbAttack_Type::Attack;
}

void CurrentBattle::SetOnlyAttacker(Ptr<HeroCardInfo> hero) { Arrangement()->SetAttackers({hero}); }
void CurrentBattle::PrepareMap() { Arrangement()->PrepareMap(); }

void CurrentBattle::LaunchVictoryView(const SFSObject& params) {
    RTSBattleResultVictoryView::Open(ParseBattleOverData(params, /*mine=*/true), params);
}

// Looks for no layer: level, place and outcome come from the caller, not from the battle's own
// state.
void CurrentBattle::SendClimbTowerResult(int32_t id, int32_t pos, bool win) {
    Ref<RTSFightResultCmd> result = Make<RTSFightResultCmd>(EnumRTSGameType::RTS_CLIMBTOWER);
    result->Id = id;
    result->Pos = pos;
    result->Win = win;
    result->Send();
}
