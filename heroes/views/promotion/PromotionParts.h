#pragma once
// Parts that the screens for raising heroes share: rows of values before and after, the bar, and the materials.

#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

class AbsSkill;
class Image;
class InputBarWithButton;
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

struct HeroPromotionMaterialModel : Counted {
    enum class Style { LevelUp, StarUp, RankUp, Armband, AwakeSkill };

    HeroPromotionMaterialModel(Ref<ItemPresenterInfo> item, Style style, bool enableInputBar, int32_t amount = 0)
        : itemInfo(std::move(item)), style(style), enableInputBar(enableInputBar), selectedAmount(amount) {}

    Ref<ItemPresenterInfo> itemInfo;  // as the player owns it
    Style style;
    bool enableInputBar;         // false: no count bar; a tap chooses one or drops it
    int32_t selectedAmount;      // in the style StarUp the amount needed, which can't be changed
    bool IsExpOverflow = false;  // enough is chosen: this amount can only be lowered

    int32_t Owned() const { return static_cast<int32_t>(std::min<int64_t>(itemInfo->Count.Value(), INT32_MAX)); }
};
using HeroPromotionMaterials = RefList<HeroPromotionMaterialModel>;

// A row of materials, and under it the count bar of the one that was tapped last. It is bound to a node 208 high. The
// screen limits the amounts: OnChanged may lower them.
class HeroPromotionMaterialsAdapter : public UIItem {
public:
    Callback<Ptr<HeroPromotionMaterialModel>> OnChanged;
    Ref<HeroCardInfo> CurrentHeroInfo;  // at the cap of the star a hero takes no experience

    using UIItem::Show;
    void Show(const HeroPromotionMaterials& materials, const std::string& emptyText = "");
    void Refresh();     // after the screen has set amounts by itself
    void ShowChosen();  // scrolls to the first one, if it isn't in view
    const HeroPromotionMaterials& Materials() const { return mMaterials; }
    HeroPromotionMaterials GetSelectedMaterials() const;
    void CleanSelectedMaterials();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTapped(const Ref<HeroPromotionMaterialModel>& material, ItemPresenter& card);
    void Choose(int32_t amount);
    void DropWhatConflicts(const HeroPromotionMaterialModel& chosen);

    HeroPromotionMaterials mMaterials;
    Ref<HeroPromotionMaterialModel> mCurrent;
    Ref<TableView> mMaterialCards;
    Ref<InputBarWithButton> mInputBar;
    Ref<StyledText> mEmptyHint;
};
