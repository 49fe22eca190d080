/*
 * Keeps the list of battle flags and runs the panel that shows and activates them.
 * ShowBattleFlagView builds the list from the config, lays the building's own values over it,
 * opens the view and then calls GetBattleFlagInfo. UpdateActiveBattleFlag stores the active flag
 * and its end in FlagModel; OnUpdate counts down from there and clears the flag when its time is
 * over. Effect values, whether from the config or the building, pass through CalculateEffectValue.
 */
#include "city/operations/flag/BattleFlagHandler.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/flag/BattleFlagViews.h"
#include "config/general/BuildingTables.h"
#include "config/types/SkillClassType.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The total bonus on flags with this effect, in percent. Nothing of ours gives any, nor heroes who strengthen flags or
// make them last longer; live tables may. Our game server counts the flags' plain values.
float FlagBonus(int32_t effect) {
    // Both helpers return percent. The second source holds fractions, so 0.05 becomes 5.
    auto percent = [](GameEffect by) { return Panels::Effects().SumAllGameEffect(by).FloatValue(); };
    auto fraction = [](AttributeType by) { return Panels::Effects().SumAllEffect(by).FloatValue() * 100; };
    switch (effect) {  // not in GameEffect, as only flags have these
        case 1929: return percent(GameEffect::STRENGTHEN_ENEMY_NO_FIGHT);
        case 1930: return percent(GameEffect::STRENGTHEN_ATK_ENEMY_LOWER_ATTRIBUTE);
        case 1931: return percent(GameEffect::STRENGTHEN_DEF_ENEMY_LOWER_ATTRIBUTE);
        case 2288: return fraction(AttributeType::STRENGTHEN_FIGHT_CAVALRY_ATTRIBUTES);
        case 2289: return fraction(AttributeType::STRENGTHEN_FIGHT_ARCHER_ATTRIBUTES);
        case 2290: return fraction(AttributeType::STRENGTHEN_FIGHT_INFANTRY_CAR_ATTRIBUTES);
        default: return 0;
    }
}

}  // namespace

void BattleFlagModel::GenBattleFlagList() {
    BattleFlagList.clear();
    const auto row = BuildingConfig::GetDataById(static_cast<int32_t>(EnumBuildingType::BATTLE_FLAG));
    if (!row) return;
    int32_t number = 0;
    for (std::string_view entry : row->Unlock_Item) {
        // Counted before parsing, so a skipped entry doesn't shift the numbers in later names. The
        // first entry has Flag 0, the name "flag_name_1" and NameMax "flag_name_11".
        ++number;
        std::vector<int32_t> parts;
        for (std::string_view part : Split(entry, ';')) {
            const std::optional<int32_t> value = ParseNumber<int32_t>(part);
            if (!value) break;
            parts.push_back(*value);
        }
        // Parsing stops at the first part that isn't a number, so a bad part among the first four
        // drops the entry. "5;1929;20;3600" unlocks at level 5 and gives effect 1929 a plain value
        // of 20 for 3600 seconds.
        if (parts.size() < 4) continue;
        const int32_t level = parts[0], effect = parts[1], percent = parts[2], seconds = parts[3];
        BattleFlagList.push_back({.Flag = number - 1,
                                  .Name = Format("flag_name_{0}", number),
                                  .NameMax = Format("flag_name_{0}{0}", number),
                                  .Description = Format("{0}_{1}", row->Description, number),
                                  .IconRes = Format("{0}_2_{1}", row->Pic, number),
                                  .UnlockLevel = level,
                                  .EffectId = effect,
                                  .OriEffectValue = percent,
                                  .EffectValue = CalculateEffectValue(effect, percent),
                                  .MaxEffectTime = seconds});
    }
}

// Works on the list that GenBattleFlagList made and matches pieces to flags by position. Surplus
// pieces are ignored, and an empty piece or a whole text of "0" leaves the flag's values alone.
void BattleFlagModel::ApplyParas(const BuildingModel& building) {
    auto forEachFlag = [this](const std::string& para, char separator, auto apply) {
        if (para == "0") return;
        const std::vector<std::string_view> pieces = Split(para, separator);
        for (size_t i = 0; i < std::min(pieces.size(), BattleFlagList.size()); ++i)
            if (!pieces[i].empty()) apply(BattleFlagList[i], pieces[i]);
    };
    // Comes before the return below, since prices apply even without effects. If a piece holds
    // several pairs, the last one stays.
    forEachFlag(building.Para4, '|', [](BattleFlagData& flag, std::string_view piece) {
        for (const auto& price : ParsePairs(piece)) std::tie(flag.ActiveItemType, flag.ActiveItemNum) = price;
    });
    if (building.Para1 == "0") return;  // without effects the rest says nothing
    forEachFlag(building.Para3, ';', [](BattleFlagData& flag, std::string_view piece) {
        if (const auto seconds = ParseNumber<int32_t>(piece))
            flag.MaxEffectTime = Panels::Effects().GetAttributeValue(AttributeType::BATTLEFLAG_TIME_UP, *seconds);
    });
    // Has to come before Para2, whose calculation uses the new EffectId.
    forEachFlag(building.Para1, ';',
                [](BattleFlagData& flag, std::string_view piece) { flag.EffectId = NumberOrZero(piece); });
    forEachFlag(building.Para2, ';', [](BattleFlagData& flag, std::string_view piece) {
        flag.OriEffectValue = NumberOrZero(piece);
        flag.EffectValue = CalculateEffectValue(flag.EffectId, flag.OriEffectValue);
    });
}

bool BattleFlagModel::CheckFlagUnlock(int32_t flag, int32_t buildingLevel) const {
    return flag >= 0 && flag < std::ssize(BattleFlagList) && buildingLevel >= BattleFlagList[flag].UnlockLevel;
}

int32_t BattleFlagModel::CalculateEffectValue(int32_t effect, int32_t originalValue) {
    // The bonuses are added together, not multiplied: 10 percent on flags and 0.05 from heroes
    // turn 20 into (15 / 100 + 1) * 20 = 23.
    return Round32(((FlagBonus(effect) + CaculateHeroGuradEffect() * 100) / 100 + 1) * float(originalValue));
}

// Sums the four areas as a fraction; without a provider the sum is 0.
float BattleFlagModel::CaculateHeroGuradEffect() {
    using enum EnumHeroGuradArea;
    const Ptr<IHeroEffectProviderInterface> guards = Panels::Effects().HeroProvider;
    float sum = 0;
    for (EnumHeroGuradArea area : {AREA_ECONOMICS, AREA_TECHNOLOGY, AREA_ATTACK, AREA_DEFENSE})
        if (guards) sum += guards->GetEffectValue(area, SkillAddType::Type_ImproveFlagEffect, nullptr).FloatValue();
    return sum;
}

void BuildOperationBattleFlagHandler::ShowBattleFlagView(Ptr<BuildingLogic> target) {
    if (!target || !target->BModel()) return;
    FlagModel.GenBattleFlagList();  // again, as bonuses may have changed
    FlagModel.ApplyParas(*target->BModel());
    mBattleFlagView = UIManager::CreateActionBarView<BattleFlagView>();
    mBattleFlagView->ShowBattleFlagInfo(*target->BModel());
    BuildingSys().BuildController().GetBattleFlagInfo();
}

void BuildOperationBattleFlagHandler::ProcessActiveBattleFlag(int32_t flag) {
    // at() throws std::out_of_range for a flag outside the list, so callers must pass a valid
    // index.
    if (Bag().IsEnoughItemCount(BuildController::HornItemId, FlagModel.BattleFlagList.at(flag).ActiveItemNum))
        BuildingSys().BuildController().SendChooseBannerCmd(flag);
    else if (!PackOffers::AreOffered())
        ToastOf(Lang::CantBeHad);
    else
        PackOffers::Show(EnumIAPResType::Horn);
}

void BuildOperationBattleFlagHandler::UpdateActiveBattleFlag(int32_t flag, int64_t endTime) {
    FlagModel.ActiveFlag = flag;
    // endTime is in milliseconds, while EffectEndTime is compared with Panels::Now in seconds.
    FlagModel.EffectEndTime = static_cast<int32_t>(endTime / 1000);
}

void BuildOperationBattleFlagHandler::OnUpdate(float) {
    if (!mBattleFlagView) return;
    const int32_t remaining = FlagModel.EffectEndTime - Panels::Now();
    // At exactly 0 the flag still counts as active. Once it is cleared the end is 0, so later
    // frames repeat this without further change. `remaining` keeps its negative value here, hence
    // the max below.
    if (remaining < 0) UpdateActiveBattleFlag(BattleFlagModel::cInvalidFlag, 0);
    mBattleFlagView->UpdateActiveCountDown(FlagModel.ActiveFlag, std::max(remaining, 0));
}
