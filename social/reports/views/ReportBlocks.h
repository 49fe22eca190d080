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
    static constexpr float TitleHeight = 65, CardsHeight = 100, RewardHeight = 66, EffectHeight = 40;

    void ShowRewards(const ItemPresenterInfoList& rewards, int32_t vipExtExp, int32_t resExt);
    void ShowHeroes(const HeroCards& heroes, const SkillValues& effects, bool saysNone = true);
    void ShowEquipment(const RefList<AirplaneEquipInfo>& pieces, const EffectValues& effects);
    void ShowEffects(const EffectValues& effects);

    static float HeroesHeight(const SkillValues& effects) {
        return TitleHeight + CardsHeight + EffectHeight * std::max(static_cast<float>(effects.size()), 1.f);
    }

private:
    struct Effect {
        std::string Name, Value;
    };
    void OnBind(Binder& node) override;
    void ShowCards(const ItemPresenterInfoList& things);
    void ShowEffectRows(const std::vector<Effect>& effects);
    static std::vector<Effect> Percentages(const EffectValues& effects);

    Ref<StyledText> mLblTitle;
    Ref<Node> mNodeCards, mNodeRewards, mLblNoEffect, mNodeEffects;
};

}  // namespace Mail
