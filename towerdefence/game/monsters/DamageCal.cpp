#include "towerdefence/game/monsters/DamageCal.h"

#include "app/KelSystemManager.h"
#include "foundation/utils/extensions/ColorExtension.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/system/TDHangUpDataProvider.h"

namespace TD {
namespace {
constexpr int32_t criticalColor = 4;
Slot<DamageCal> damageCal;
}  // namespace

DamageCal& DamageCal::Get() { return *damageCal; }

Color DamageCal::ColorOf(int32_t kind) {
    std::vector<Color>& colors = Get().mColors;
    if (colors.empty())
        for (std::string_view code : Split(Global::Words(Global::HurtColors), '+'))
            colors.push_back(ColorExtension::hexToColor(code.substr(code.starts_with('#'))));  // without the #
    return static_cast<size_t>(kind) < colors.size() ? colors[kind] : Color();
}

void DamageCal::Cal(double hit, Ptr<Monster> defender, int32_t attackType, bool isBJ) {
    if (Get().m_PrintHurtNumber) Log::Info("Damage: {0}", hit);
    if (!defender || !defender->IsLoadedMonster() || defender->GetHp() <= 0) return;

    defender->SetHp(std::clamp(defender->GetHp() - hit, 0.0, defender->GetMaxHp()));
    if (Get().m_ShowHurtNumber)
        defender->ShowNumber(NumberExtension::ToLargeNum(hit), ColorOf(isBJ ? criticalColor : attackType));
    RenderAPI::GRenderEvent().OnMonsterHurt.Invoke(defender->GetId(), hit, attackType);
    if (defender->GetHp() == 0) Kill(defender);
}

// A kill earns nothing itself; it only shows the income of the last seconds.
void DamageCal::Kill(const Ref<Monster>& defender) {
    SaveManager::GetSaveData().QuestData.CountKillMonsterNum();
    // The last one on the road may end the stage, whose result brings the income, too.
    if (Ptr<TDSystem> system = Systems().TDSys(); system && Monster::GetMonsters().size() > 1)
        for (const Ref<ItemPresenterInfo>& reward : system->TdHangUpDataProvider->GetOnLineHangUpRewards())
            system->TdHangUpDataProvider->HandleOnLineReward(reward, defender->GetPosition(), /*delayTime=*/0,
                                                             /*addRes=*/true);
    RememberDead(*defender);
    Monster::Remove(defender);
    ++BattleManager::GetBattle()->GetMonsterSpawManager()->m_DeadCount;
    RenderAPI::GRenderEvent().OnMonsterDead.Invoke(defender->GetId(), defender->GetMonsterBean().t_monster_type);
}

void DamageCal::RememberDead(const Monster& defender) {
    Get().m_LastDeadType = defender.GetType();
    Get().m_LastDeadPosition = defender.GetPosition();
}

// Runs halfway through a monster's fall. Small ones fall for longer, so one that died just before a boss may be first.
void DamageCal::OnBattleFinish(const Monster& defender) {
    if (!IsWon()) return;
    if (defender.GetType() == MonsterType::Boss) RememberDead(defender);  // though a small one died meanwhile
    FinishIfWon();
}

bool DamageCal::IsWon() {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle || !battle->IsStarted() || Get().m_IsBattleFinish) return false;
    const MonsterSpawManager& monsters = *battle->GetMonsterSpawManager();
    return monsters.m_DeadCount > 0 && monsters.m_DeadCount >= monsters.m_AllCount;
}

bool DamageCal::FinishIfWon() {
    if (!IsWon()) return false;
    Get().m_IsBattleFinish = true;
    BattleManager::GetBattle()->BattleResult(/*success=*/true);
    return true;
}

}  // namespace TD
