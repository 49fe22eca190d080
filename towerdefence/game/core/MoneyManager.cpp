/*
 * Reads and changes what towers are paid with, and has helpers for texts and prices in windows.
 * Changes to the city's resources pass through SetResCountByType, which raises OnMoneyChanged;
 * elite money is changed right in the save and raises nothing. PayForTower doesn't check the
 * balance, so HasEnoughCopperToGetTower has to be asked first.
 */
#include "towerdefence/game/core/MoneyManager.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceSystem.h"
#include "engine/math/Round.h"
#include "engine/ui/text/Text.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/tables/WindowBeans.h"
#include "ui/style/Amounts.h"

namespace TD {

int64_t MoneyManager::GetResCount(EnumWorldResourceType type) {
    Ptr<ResourceSystem> resources = Systems().Resource();
    return resources ? resources->Model.GetResPropertyByType(type).Value() : 0;
}

void MoneyManager::SetResCountByType(EnumWorldResourceType type, int64_t value) {
    if (Ptr<ResourceSystem> resources = Systems().Resource()) resources->Model.SetResPropertyByType(type, value);
    RenderAPI::GRenderEvent().OnMoneyChanged.Invoke();
}

void MoneyManager::SetResChangeCountByType(EnumWorldResourceType type, int64_t changeCount) {
    // A negative change subtracts, and nothing stops the sum at 0.
    SetResCountByType(type, GetResCount(type) + changeCount);
}

int64_t MoneyManager::TowerMoney() {
    return BattleManager::IsNormal() ? GetResCount(EnumWorldResourceType::Food)
                                     : SaveManager::GetBattleData().m_EliteMoney;
}

bool MoneyManager::HasEnoughCopperToGetTower() { return TowerMoney() >= Tower::GetCost(); }

void MoneyManager::PayForTower() {
    const int32_t cost = Tower::GetCost();
    if (!BattleManager::IsNormal()) {
        SaveManager::GetBattleData().m_EliteMoney -= cost;
        return;
    }
    // Booked before the money changes, so listeners of OnMoneyChanged already find the new total.
    SaveManager::GetSaveData().ConsumeCopperCount += cost;
    SetResChangeCountByType(EnumWorldResourceType::Food, -cost);
}

// For "12+30+35|13+5" it gives the text of 12 with value 30 and next value 35, then the text of 13
// with value 5 and no next value. Items without a '+' are skipped.
std::vector<AttrNameValue> HomeTool::ParseAttrNameValues(std::string_view attrs) {
    std::vector<AttrNameValue> values;
    for (std::string_view item : Split(attrs, '|')) {
        const std::vector<std::string_view> parts = Split(item, '+');
        if (parts.size() < 2) continue;
        values.push_back({RenderAPI::GetTextByLanId(NumberOrZero(parts[0])), std::string(parts[1])});
        if (parts.size() > 2) values.back().m_NextAttrValue = parts[2];
    }
    return values;
}

int32_t HomeTool::GetTime2CoinNum(int32_t time_sec) {
    // 100 seconds cost 100 * 2.4 / 60 = 4 coins; 10 seconds would round to 0, and so cost 1.
    return std::max(1, Round32(static_cast<float>(time_sec) * 2.4f / 60));
}

int32_t HomeTool::GetBuildDuration(int32_t buidId) {
    // The row is that of level 0: building 7 reads row 700.
    Ptr<const t_buildingupBeanHF> row = t_buildingupBeanHF::GetConfig(GetLevelUpCfgId(buidId, 0));
    return row ? row->t_duration : 0;
}

void HomeTool::SetItemValue(Ptr<Text> text, bool checkEnough, int32_t hasCount, int32_t need_count) {
    // The text is the needed count alone; it turns red if checkEnough is set and he has less.
    text->SetText(RedUnless(!checkEnough || hasCount >= need_count, std::to_string(need_count)));
}

}  // namespace TD
