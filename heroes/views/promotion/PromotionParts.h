#pragma once
// Parts that the screens for raising heroes share: rows of values before and after, and the bar.

#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

class AbsSkill;
class Image;
class ItemPresenter;
class TweenSequence;

struct HeroPromotionInfoCellModel {
    enum class EnumStyle {
        LevelUp,   // a value
        StarUp,    // a text
        RankUp,    // a skill's value
        ArmbandUp  // a skill's value
    };

    EnumStyle Style = EnumStyle::LevelUp;
    std::string DisplayName, IconSprite;
    std::string CurrentValue, NextValue;
    Ref<AbsSkill> SkillInfo;
    bool IsRTSAttr = false, IsNewFlag = false;
    Ref<HeroCardInfo> HeroInfo;
};

// Rows with a hero's values before and after a promotion. Without a preview they show only the present ones.
namespace HeroPromotionRows {

using Rows = std::vector<HeroPromotionInfoCellModel>;

// Makes the preview a copy of the hero with this star, level and rank experience.
void SetPreview(HeroCardInfo& preview, const HeroCardInfo& hero, int32_t star, int32_t level, int32_t rankExp);
HeroPromotionInfoCellModel OfPower(const HeroCardInfo& hero, Ptr<const HeroCardInfo> preview);
Rows OfLevel(HeroCardInfo& hero, Ptr<HeroCardInfo> preview);
Rows OfRank(HeroCardInfo& hero, HeroCardInfo& preview);  // the power, and the values of the skills
// Rows without a skill come first, those of locked skills last.
void Show(UIContainer& view, Ptr<TableView> table, Rows rows, float height = 0);

}  // namespace HeroPromotionRows

// Rows are 64 high, in the style StarUp 100.
class HeroPromotionInfoCell : public UIItem {
public:
    void Binding(const HeroPromotionInfoCellModel& data);
    void OpenNumberAniamtion();  // at the next binding, values that have changed turn over
    void CloseNumberAniamtion();

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void ShowIcon(const HeroPromotionInfoCellModel& data);
    void ShowTexts(const HeroPromotionInfoCellModel& data);
    void ShowColours(bool isOfBattles, bool isLocked);
    void ShowPropertyValue(const std::string& current, const std::string& next);
    void StopNumbers();

    Ref<ItemPresenter> mSkillIcon;
    Ref<Image> mIcon;
    Ref<Node> mValuePart, mArrow, mNewMark;
    Ref<StyledText> mName, mStarText, mValue, mNextValue;
    Ref<TweenSequence> mNumberAnimation;
    bool mTurnsNumbers = false;
};

// A bar with the present value, and the future one in another colour. It fills the node that it is bound to.
class HeroPromotionProgressBar : public UIItem {
public:
    void SetValue(float oldProgress, float newProgress);
    void SetFillProgress(float progress);  // of a further level, over a full bar
    void PlayGain(bool isNewLevel, float remainValue);

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void ShowBars(float top, float bottom, bool isTopNew);

    Ref<Slider> mTopSlider, mBottomSlider, mGainSlider;
    Color mNewColor, mOldColor;
    Ref<TweenSequence> mGainRun;
};

// The bar of a hero's experience, under a line that says it in numbers. It fills the node that it is bound to.
class HeroPromotionExpItem : public UIItem {
public:
    Ref<HeroPromotionProgressBar> Bar;
    void ShowLevel(const HeroCardInfo& hero, int32_t appendExp, const HeroCardInfo::Upgrade& gain);
    void ShowRank(const HeroCardInfo& hero, int32_t appendExp);
    void ShowFull(const std::string& title);

private:
    void OnBind(Binder& node) override;
    void SetExpInfos(const std::string& title, int32_t curExp, int32_t needExp, int32_t appendExp,
                     int32_t levelsGained);

    Ref<StyledText> mTitle, mExp, mExpGain, mLevelGain;
};
