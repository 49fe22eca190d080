#pragma once
// The box that a boss leaves. The battle goes on when he has tapped it. The server decides what is in it.

#include "towerdefence/game/assets/ABLoader.h"

namespace TD {

struct ItemSample {
    int32_t m_ItemCfgId = 0, m_ItemCount = 0;
};

class BattleAward : public Counted {
public:
    void AwardStart(const Vector3& pos, Callback<> finishCall);
    void OnClickAwardBox();
    void Destroy();  // without the call

    // The reward of an elite stage, which the server doesn't know, as "1+500|7+2": counts of items by their ids. For
    // the rows "11|12" of t_rewardBean it is the fixed part of row 11, and what is drawn from the one for this stage.
    static std::string GetAwardString(std::string_view cfgIds, int32_t stage);
    // Draws from "7+2+30|...": items, counts and weights. Its text begins with a "|".
    static std::string OnRandomAward(int32_t number, std::string_view award, bool eachOnce);

private:
    void DropBox(const Vector3& place);

    SceneObject mAwardBox;
    Callback<> mOnOpened;
};

}  // namespace TD
