#pragma once
// The last blocks of a row in CollectingViews: what was won, and what the heroes and the plane's equipment added. Rows
// are reused, so each block is filled anew, and their heights follow from their data alone.

#include "heroes/core/HeroDefines.h"
#include "heroes/core/skills/SkillValues.h"
#include "social/reports/ReportEffects.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AirplaneEquipInfo;

namespace Mail {

class ReportBlock : public UIItem {
public:
    // The extras are shown behind the experience, and behind each resource: "+100+20".
    void ShowRewards(const ItemPresenterInfoList& rewards, int32_t extraExperience, int32_t extraResources);
    // saysNone: without any effect, a line says so.
    void ShowHeroes(const HeroCards& heroes, const SkillValues& effects, bool saysNone = true);
    void ShowEquipment(const RefList<AirplaneEquipInfo>& pieces, const EffectValues& effects);
    void ShowEffects(const EffectValues& effects);

    // ---- the height of a block that shows this; 0 for one that has nothing to show ----
    static float RewardsHeight(const ItemPresenterInfoList& rewards) {
        return rewards.empty() ? 0 : titleHeight + rewardHeight * static_cast<float>(rewards.size());
    }
    static float HeroesHeight(const SkillValues& effects, bool saysNone = true) {
        return titleHeight + cardsHeight +
               effectHeight * static_cast<float>(std::max<size_t>(effects.size(), saysNone));
    }
    static float EquipmentHeight(const RefList<AirplaneEquipInfo>& pieces, const EffectValues& effects) {
        return pieces.empty() ? 0 : titleHeight + cardsHeight + effectHeight * static_cast<float>(effects.Count());
    }
    static float EffectsHeight(const EffectValues& effects) {
        return effects.IsEmpty() ? 0 : titleHeight + effectHeight * static_cast<float>(effects.Count());
    }

private:
    static constexpr float titleHeight = 65, cardsHeight = 100, rewardHeight = 66, effectHeight = 40;

    struct Effect {
        std::string Name, Value;
    };
    void OnBind(Binder& node) override;
    void ShowCards(const ItemPresenterInfoList& things);
    void ShowEffectRows(const std::vector<Effect>& effects);
    static std::vector<Effect> Percentages(const EffectValues& effects);

    Ref<StyledText> mTitle;
    Ref<Node> mCards, mRewards, mNoEffects, mEffects;
};

// A row with blocks under it. Each is made when an entry first has something for it, and hidden if one has nothing.
class ReportRowWithBlocks : public UIItem {
protected:
    enum BlockKind : size_t { Bonuses, Rewards, Heroes, Equipment, BlockCount };
    Ptr<ReportBlock> Block(BlockKind kind, bool isShown);  // none if it isn't shown

    Ref<Node> mBlocksPart;

private:
    std::array<Ref<ReportBlock>, BlockCount> mBlocks;
};

}  // namespace Mail
