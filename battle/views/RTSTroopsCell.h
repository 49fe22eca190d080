#pragma once
// A place for a hero who fights, with the skill that this hero brings.

#include "battle/views/RTSTroopsLineup.h"
#include "ui/core/UIObject.h"

class GuideHand;
class ItemPresenter;
enum class EnumPresenterStyle;

class RTSTroopsCell : public UIItem {
public:
    Callback<Ptr<HeroCardInfo>, bool> OnPlace;  // the hero there, and whether the place is for lent ones

    void Binding(const RTSTroopsCellModel& model, int32_t row);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickHero();
    std::string Description() const;
    EnumPresenterStyle CardStyle() const;
    int32_t NeededLevel() const;
    void ShowHand(bool show);

    RTSTroopsCellModel mModel;
    int32_t mRow = 0;
    Ref<Node> mBackground, mLentBackground, mHeroPlace, mSkillPlace;
    Ref<StyledText> mHint;
    Ref<ItemPresenter> mHero, mSkill;
    Ref<GuideHand> mGuideHand;
};
