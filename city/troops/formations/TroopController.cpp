/*
 * Keeps the player's saved formations and event teams as the server knows them, and decides which
 * soldiers go on a march. A save sends the whole set again, and the formations in the reply
 * replace the stored ones. For a march, PrepareArmyList filters and sorts the soldiers, then
 * UpdateArmyList hands them out in that order, using GetLoadWithBuff to see what each kind
 * carries. The heroes' share of the load is cached in the controller, so results depend on
 * ForgetCachedHeroes being called when heroes change.
 */
#include "city/troops/formations/TroopController.h"

#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/effects/BuffLineModel.h"
#include "city/troops/TroopClass.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "engine/text/Join.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillCalculateSpec.h"
#include "net/Command.h"
#include "worldmap/marches/MarchContext.h"
#include "worldmap/territory/AllianceBossTile.h"

// ---- what the server keeps ----

void TroopController::HandleTroopFormationData(const SFSArray& formations) {
    // The list is taken as complete: a formation that is missing from it is gone afterwards, and
    // of two with the same index the later one stays. Objects that TryGetSavedFormation returned
    // earlier are not updated.
    mFormations.Clear();
    for (const SFSObject& each : formations.Objects()) {
        const auto formation = Make<SavedMarchFormationInfo>();
        formation->ParseFrom(each);
        mFormations[formation->Index] = formation;
    }
}

bool TroopController::IsHaveFormation() const {
    return std::ranges::any_of(mFormations, [](const auto& each) { return each.second->IsFormationNotEmpty(); });
}

void TroopController::RequestSaveMarchFormationsV2(const FormationContext& context, bool onlySaveHero,
                                                   Callback<> onSaved) {
    const int32_t index = context.MarchParam->FormationIndex;
    // No request is sent for an automatic selection, so onSaved doesn't run either.
    if (index == FormationContext::FORMATION_AUTO_SELECTED) return;

    SFSArray all;  // the server deletes formations that aren't sent
    all.AddSFSObject(onlySaveHero ? SavedMarchFormationInfo::ToSfsObjOnlyHeroes(index, context.GetHeroUids())
                                  : SavedMarchFormationInfo::ToSfsObject(context));
    // The edited formation was already added from the context. Without the test on the index, its
    // old record would be sent as well.
    for (const auto& [other, formation] : mFormations)
        if (other != index) all.AddSFSObject(formation->ToSfsObject());

    const auto onReply = [this, onSaved](const SFSObject& reply) {
        // A reply without "fi" keeps the present formations, and onSaved still runs. The map is
        // replaced before the callback, which can therefore read the new state.
        if (const SFSArray formations = reply.GetSFSArray("fi")) HandleTroopFormationData(formations);
        onSaved();
    };
    Command("save.formation.information").PutSFSArray("fi", all).Waiting().Send({this, onReply});
}

void TroopController::RequestLadderFormation(Callback<> onKnown) {
    RequestTeam("ladder.allocate.army.info", &SavedMarchFormationInfo::ParseFromLadder,
                &TroopController::LadderFormationInfo, std::move(onKnown));
}

void TroopController::RequestPeakBattleFormation(Callback<> onKnown) {
    RequestTeam("new.ladder.troops.info", &SavedMarchFormationInfo::ParseFromPeakBattle,
                &TroopController::PeakBattleFormationInfo, std::move(onKnown));
}

void TroopController::SaveEventTeam(const std::string& command, const MarchContext& march, int64_t power,
                                    Callback<> onSaved) {
    // A temporary object applies TakeTeam's filters to the choice. The teams stored in this
    // controller don't change here, so updating them is up to the caller.
    const auto chosen = Make<SavedMarchFormationInfo>();
    chosen->TakeTeam(march, power);
    const SFSObject team = chosen->ToTeam();
    // Only heroes and soldiers are copied from the team. The plane is written from the march
    // itself, because ToTeam leaves its key out when there is none.
    Command request(command);
    request.PutSFSArray("heroes", team.GetSFSArray("heroes"));
    request.PutSFSObject("soldiers", team.GetSFSObject("soldiers"));
    // In this request, "-1" stands for no plane.
    if (!march.AirplaneId.empty()) request.PutUtfString("plane_id", march.AirplaneId);
    if (command != "ladder.allocate.army") request.PutLong("power", power);  // the ladder counts it itself
    request.Waiting().Send({this, [onSaved] { onSaved(); }});
}

void TroopController::RequestTeam(const char* command, void (SavedMarchFormationInfo::*parse)(const SFSObject&),
                                  Ref<SavedMarchFormationInfo> TroopController::* team, Callback<> onKnown) {
    // The member pointers choose the parser and the field to fill. Each reply goes into a new
    // object, as these parsers append to HeroList, and the field is set before onKnown runs so
    // that the callback can read it.
    const auto onReply = [this, parse, team, onKnown](const SFSObject& reply) {
        const auto formation = Make<SavedMarchFormationInfo>();
        ((*formation).*parse)(reply);
        this->*team = formation;
        onKnown();
    };
    Command(command).LeadsOn().Send({this, onReply});
}

// ---- who may march ----

bool TroopController::CheckDistinationCanTroopArmyType(Ptr<BaseTileModel> tile, ArmyType type) {
    // An alliance's boss is tested first and decides by its own rule alone.
    if (const Ptr<AllianceBossTileModel> boss = Cast<AllianceBossTileModel>(tile))
        return boss->CheckCanTroopArmyType(type);
    // The other bosses, and gifts, are field monsters of another type: they accept all.
    const Ptr<FieldMonsterTileModel> monster = Cast<FieldMonsterTileModel>(tile);
    // Tiles that are no field monsters at all accept every type too.
    return !monster || monster->TileType != EnumTileType::FieldMonster || monster->CheckCanTroopArmyType(type);
}

std::vector<ArmyType> TroopController::GetDestinationCanTroopArmyTypes(Ptr<BaseTileModel> tile) {
    std::vector<ArmyType> accepted;
    for (const TroopClass& each : TroopClass::All())
        if (CheckDistinationCanTroopArmyType(tile, each.Type)) accepted.push_back(each.Type);
    return accepted;
}

std::optional<std::string> TroopController::AcceptedTroopNames(Ptr<BaseTileModel> tile) {
    const std::vector<ArmyType> accepted = GetDestinationCanTroopArmyTypes(tile);
    // Comparing sizes is enough, since the accepted types are picked from this same list. No value
    // means no restriction, while an empty text would mean that no kind may go.
    if (accepted.size() == TroopClass::All().size()) return {};
    return Join(accepted, ",", &ArmySpec::GetTroopName);
}

int64_t TroopController::MarchSortValue(const ArmyModel& army, const MarchParams& march) {
    // The guide's order goes before the target's. After it, a field held by another player is
    // sorted by attack, because IsGathering() is false for it.
    if (Formations::IsTaughtGathering()) return army.GatherResGuideSortValue();
    return march.IsGathering() ? army.LoadSortValue : army.AttackSortValue;
}

RefList<ArmyModel> TroopController::PrepareArmyList(const MarchParams& march) {
    RefList<ArmyModel> candidates;
    for (const auto& [id, army] : OwnTroops().ArmyData())
        if (army->isArmy && army->Free.Value() > 0 &&
            CheckDistinationCanTroopArmyType(march.DstTileModel, army->ArmyType))
            candidates.push_back(army);
    // The minus sign puts the highest value first.
    SortByKey(candidates, [&](const Ref<ArmyModel>& army) { return -MarchSortValue(*army, march); });
    return candidates;
}

// Selects kind after kind, up to the cap; for gathering, only until they can carry what the field has.
void TroopController::UpdateArmyList(FormationContext& context) {
    const MarchParams& march = *context.MarchParam;
    const int32_t cap = context.MaxTotalSoldierCountWithBuff.Value();
    // Emptied before the early return, so that a march without capacity shows no kinds from an
    // earlier call.
    context.ArmyList.clear();
    if (cap <= 0) return context.CurrentTotalSoldierCount.SetValue(0);

    // What the field still has, as a load.
    int64_t weightLeft = int64_t{Formations::WeightOf(march.TargetResourceType)} * std::max(march.LeftResouceNumber, 0);
    int32_t total = 0;
    bool isEnough = false;  // the remaining kinds are listed, but not selected
    for (const Ref<ArmyModel>& own : PrepareArmyList(march)) {
        // An offered army may replace the player's own one, and the count below is then limited by
        // what the offered one has free.
        const Ref<ArmyModel> army = context.OfferArmy ? context.OfferArmy(own) : own;
        // Never more than what is left under the cap: with a cap of 1000 and kinds of 700 and 500,
        // the second one gets 300. Later kinds are still listed, with 0.
        int32_t count = isEnough ? 0 : std::min(army->Free.Value(), cap - total);
        if (march.IsGathering() && !isEnough) {
            // At least 1, so that the division below can't be by zero. If 1000 is left and one
            // soldier carries 30, 34 go, -20 remains and the selection is complete. If only 20 are
            // free, 400 remains for the next kind. It also ends once the rest is less than one
            // soldier's load.
            const double loadOfOne = std::max(GetLoadWithBuff(*army, 1, context), 1.0f);
            count = std::min(count, Truncate32(std::ceil(static_cast<double>(weightLeft) / loadOfOne)));
            weightLeft -= Truncate64(loadOfOne * count);
            isEnough = loadOfOne > static_cast<double>(weightLeft);
        }
        context.ArmyList.push_back(Make<FormationArmyData>(army, count));
        total += count;
        // The limit on kinds doesn't apply while a formation is edited. Kinds after it are listed
        // with 0 soldiers.
        if (context.TroopsCount() >= MAX_ARMY_TYPE_COUNT && !march.IsEditFormation) isEnough = true;
    }
    context.CurrentTotalSoldierCount.SetValue(total);
}

// ---- how many, and what they carry ----

int32_t TroopController::GetMarchValueByTrainField() {
    return static_cast<int32_t>(City().ParaOfHighest(EnumBuildingType::TRAIN_FIELD, BuildingPara::TrainFieldMarchSize));
}

int64_t TroopController::GetMaxSoldier() {
    const Ptr<BuildingModel> field = City().getMaxLvBuildByType(EnumBuildingType::TRAIN_FIELD);
    // Without a training field there is nothing to read a limit from, so it is 0.
    if (!field) return 0;
    const BuffLineModel line = BuffLineModel::Of(BuffLineKind::MarchArmyNumber, *field).at(0);
    return line.BasicValue + line.BuffValue;
}

float TroopController::GetLoadWithBuff(const ArmyModel& army, int32_t num, const FormationContext& formation) {
    MarchTroopLoadParam param;
    param.Plane = formation.AirplaneInfo.Value();
    const TroopClass* kind = TroopClass::Of(army.ArmyType);
    const float effect = kind ? Panels::Effects().SumAllEffect(kind->Load, &param).FloatValue() : 0;
    // Multiplied in 64 bits, as the product may not fit in 32.
    const auto base = static_cast<float>(int64_t{num} * army.Load);
    // The two bonuses add up and don't multiply each other. For 100 soldiers with a load of 10, an
    // effect of 0.2 and 0.1 from heroes give 1200 + 100 = 1300.
    return base * (effect + 1) + base * GetLoadBuffByHero(formation.HeroList.Items());
}

float TroopController::GetLoadBuffByHero(const HeroCards& heroList) {
    // The order of the heroes doesn't matter. UpdateArmyList gets here once for each kind when
    // gathering, mostly with the same heroes, so the skills are not evaluated again. An empty list
    // matches the initial empty cache and gives 0.
    if (std::ranges::is_permutation(heroList, mCachedHeroes)) return mCachedLoadBuffValue;
    SkillParams skills;
    for (const Ref<HeroCardInfo>& hero : heroList) {
        // Heroes without a skill object, and skills that can't be used, add nothing to the bonus.
        if (!hero->Skill) continue;
        for (const Ref<NormalSkill>& skill : hero->Skill->GetNormalSkill())
            if (skill->CanUsing()) skills.emplace_back(*skill, *hero);
    }
    mCachedHeroes = heroList;
    mCachedLoadBuffValue = HeroSkillCalculateSpec::GetSkillsActivatedEffectValue(skills, SkillAddType::Type_BearLoad);
    return mCachedLoadBuffValue;
}
