/*
 * Drops a reward box on the field and holds back the finishing call until the box is tapped.
 * AwardStart keeps the call and loads the box, DropBox places it once it is there, and
 * OnClickAwardBox removes it and makes the call. Apart from that, two static functions put reward
 * texts together from config rows and need no box.
 */
#include "towerdefence/game/battle/BattleAward.h"

#include "engine/anim/Animator.h"
#include "engine/core/Random.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/assets/TemplateComponents.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {
constexpr int32_t boxSound = 37;
}

void BattleAward::AwardStart(const Vector3& pos, Callback<> finishCall) {
    mOnOpened = std::move(finishCall);
    const int32_t stage = BattleManager::GetBattle()->GetCurStage();
    const std::string& box = BattleManager::IsNormal() ? t_mapBean::GetConfig(stage)->t_boss_award
                                                       : t_elitelevelBean::GetConfig(stage)->t_boss_award;
    mAwardBox.Load(box, {this, [this, pos] { DropBox(pos); }});
}

void BattleAward::DropBox(const Vector3& place) {
    mAwardBox->SetPosition(place);
    if (Ptr<Animator> animator = mAwardBox->GetBelow<Animator>()) {
        animator->Play("E_HeroRecruit_Anm2");
        // The clip tells when the box lands.
        animator->GetNode()->Add<AnimaitonEvt>()->m_Evt = [] { AudioManager::GetInstance().Play2D(boxSound); };
    }
    RenderAPI::GRenderEvent().OnShowBattleAwardBox.Invoke(place);
}

void BattleAward::OnClickAwardBox() {
    mAwardBox.Release();
    // Emptied before it runs, so a call that starts the next box doesn't wipe out the new one's
    // call.
    std::exchange(mOnOpened, nullptr)();
}

void BattleAward::Destroy() {
    mAwardBox.Release();
    mOnOpened = nullptr;
}

// If row 11 covers stages 1 to 10 and row 12 covers 11 to 20, stage 15 gets the fixed part of 11
// and the draws of 12. Stage 25 fits neither and draws from 11. Within the chosen row, the second
// and third group join only from their own limits on.
std::string BattleAward::GetAwardString(std::string_view cfgIds, int32_t stage) {
    const std::vector<int32_t> ids = ParseNumbers(cfgIds);
    const auto fitting = std::ranges::find_if(ids, [stage](int32_t id) {
        const t_rewardBean& row = *t_rewardBean::GetConfig(id);
        return row.t_limit1 <= stage && stage <= row.t_limit_max;
    });
    std::string text = t_rewardBean::GetConfig(ids.at(0))->t_fixed_reward;
    const t_rewardBean& row = *t_rewardBean::GetConfig(fitting != ids.end() ? *fitting : ids[0]);
    if (stage >= row.t_limit1) text += OnRandomAward(row.t_number1, row.t_reward_group1, row.t_duplicate_removal1 == 1);
    if (stage >= row.t_limit2) text += OnRandomAward(row.t_number2, row.t_reward_group2, row.t_duplicate_removal2 == 1);
    if (stage >= row.t_limit3) text += OnRandomAward(row.t_number3, row.t_reward_group3, row.t_duplicate_removal3 == 1);
    return text;
}

std::string BattleAward::OnRandomAward(int32_t number, std::string_view award, bool eachOnce) {
    std::vector<ItemSample> items;
    std::vector<int64_t> weights;
    for (std::string_view entry : Split(award, '|')) {
        const std::vector<int32_t> fields = ParseNumbers(entry, '+');
        // at(2) throws for an entry with fewer than three fields before the first two are read
        // unchecked.
        weights.push_back(fields.at(2));
        items.push_back({fields[0], fields[1]});
    }

    std::string text;
    for (int32_t draw = 0; draw < number; ++draw) {
        const int32_t drawn = Random::Weighted(weights);
        if (drawn < 0) break;
        text += Format("|{0}+{1}", items[drawn].m_ItemCfgId, items[drawn].m_ItemCount);
        // A weight of 0 takes the entry out while weights and items keep the same indexes. From
        // "7+2+30|8+1+70", a first draw of the second entry adds "|8+1" and leaves the weights 30
        // and 0.
        if (eachOnce) weights[drawn] = 0;
    }
    return text;
}

}  // namespace TD
