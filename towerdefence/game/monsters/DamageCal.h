#pragma once
// The one place where a monster loses hit points, and where its death may win the battle.

#include "engine/data/Settings.h"
#include "towerdefence/game/monsters/Monster.h"

namespace TD {

struct DamageCal {
    static constexpr int32_t ByWorldSkill = 5;  // other kinds of attack are the families of towers

    static DamageCal& Get();
    static void Cal(double hit, Ptr<Monster> defender, int32_t attackType, bool isBJ);  // isBJ: it is critical
    static void OnBattleFinish(const Monster& defender);
    // For a player who leaves while the last monster still falls. False if he hasn't won, or the victory was told
    // already.
    static bool FinishIfWon();

    // Over the monster. He switches it in setting_wnd.
    bool m_ShowHurtNumber = Settings::GetInt("hurt_enable", 1) == 1;
    bool m_PrintHurtNumber = false;  // in the log; for developers, who set it here
    bool m_IsBattleFinish = false;
    // Of the monster that died last. A boss leaves a chest there when the battle is won.
    MonsterType m_LastDeadType = MonsterType::Normal;
    Vector3 m_LastDeadPosition;

private:
    static Color ColorOf(int32_t kind);
    static void Kill(const Ref<Monster>& defender);
    static bool IsWon();
    static void RememberDead(const Monster& defender);

    std::vector<Color> mColors;
};

}  // namespace TD
