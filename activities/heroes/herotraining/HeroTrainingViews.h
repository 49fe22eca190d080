#pragma once
// The pages of the events that raise a hero, and the page that can show them as tabs.

#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/views/promotion/PromotionParts.h"

class ActivityCommonTimeNode;
class HeroCardLarge;

namespace HeroExchange {
class ActivityHeroUpgradeQualityView;
}

namespace HeroTraining {

// The player chooses a hero, sees what a training brings, and pays for it. The trained hero is shown until another is
// chosen.
class RaiseHeroPage : public UIItem {
public:
    void ResetInitView();  // clears the choice and the shown hero

protected:
    static constexpr int32_t AllStars = 5;

    struct TextKeys {
        const char *Title, *NobodySuits, *UsedUp, *Button, *Effect;
    };
    RaiseHeroPage(Ref<IGameActivity> activity, HeroRaising& raising, const TextKeys& texts);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override { AskTerms(); }

    // ---- what the event says ----
    virtual bool IsTab() const { return false; }  // it is a tab of another event, which shows the time
    virtual void AskTerms() = 0;
    virtual bool IsUsedUp() const = 0;
    virtual bool CheckRoom() const { return true; }  // for a hero whom he may get; a notice says so if not
    virtual bool Suits(const HeroCardInfo& hero) const = 0;
    virtual std::string WhyFull(const HeroCardInfo& hero) const = 0;  // why the hero can't rise; empty if he can
    virtual ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const = 0;
    virtual std::string Tip(Ptr<const HeroCardInfo> hero) const = 0;
    virtual void ShowValues(HeroCardInfo& hero) = 0;
    virtual void Raise(const HeroCardInfo& hero) = 0;
    virtual void OnRaised(const Ref<HeroCardInfo>& hero);

    void ShowHero(Ptr<HeroCardInfo> hero);
    void ShowValueRows(HeroPromotionRows::Rows rows, float height = 0);
    void ShowBadge(Ptr<Image> badge);  // beside the bar

    Ref<HeroCardInfo> mChosenHero, mShownHero;  // shown: also one who was just raised
    Ref<Node> mHeroPool, mStarPart;
    Ref<HeroPromotionExpItem> mExp;
    Ref<Image> mLevelBadge, mRankBadge, mBadgeRank, mRank, mRankLevel;
    Ref<StyledText> mBadgeLevel, mLevel;
    RefList<Image> mStars;
    std::vector<Ref<Node>> mStarGlows;  // highlights the stars that he will gain

private:
    bool KnowsTerms() const { return PriceFor(nullptr).ItemId != 0; }
    void RefreshBottom();
    void OnClickSelectHero();
    void OnClickUpgrade();

    const Ref<IGameActivity> mActivity;
    HeroRaising& mRaising;  // the event, through its other base
    const TextKeys mTexts;
    int32_t mRowCount = 0;

    Ref<ActivityCommonTimeNode> mTime;
    Ref<HeroCardLarge> mHeroCard;
    Ref<Node> mAddHeroButton, mExpPart, mEffectPlace, mBusy;
    Ref<TableView> mValues;
    Ref<StyledText> mTip;
    Ref<StyledButton> mReselectButton;
    Ref<ItemPriceButton> mRaiseButton;
};

class ActivityHeroLevelUpView : public RaiseHeroPage {
public:
    ActivityHeroLevelUpView();

private:
    bool IsTab() const override { return true; }
    void AskTerms() override { mTraining->SendGetHeroSpecialTrainLevelInfoCommand(); }
    bool IsUsedUp() const override { return mTraining->LevelUpInfo.IsUsedUp(); }
    bool Suits(const HeroCardInfo& hero) const override;
    std::string WhyFull(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    void Raise(const HeroCardInfo& hero) override { mTraining->SendHeroSpecialTrainLevelUpCommand(hero.UUID); }
    void OnRaised(const Ref<HeroCardInfo>& hero) override;

    const Ref<HeroSpecialTrainActivity> mTraining;
    SerialDisposable mReset;
};

class ActivityHeroEvolveView : public RaiseHeroPage {
public:
    ActivityHeroEvolveView();

private:
    bool IsTab() const override { return HeroSpecialTrainActivity::HasTab(&ActivityHeroSpecialTrainCom::StarUpOpen); }
    void AskTerms() override { mEvolving->SendEvolveInfoCmd(); }
    bool IsUsedUp() const override { return mEvolving->Provider.IsUsedUp(); }
    // Heroes who can have all stars and don't yet.
    bool Suits(const HeroCardInfo& hero) const override {
        return hero.GetMaxStar() >= AllStars && hero.Star() < AllStars;
    }
    std::string WhyFull(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    HeroPromotionRows::Rows SkillsWithAllStars(HeroCardInfo& hero) const;
    void Raise(const HeroCardInfo& hero) override;

    const Ref<ActivityHeroEvolveActivity> mEvolving;
};

class ActivitySkillTrainingView : public RaiseHeroPage {
public:
    ActivitySkillTrainingView();

private:
    void OnInitializeComponent() override;
    void AskTerms() override { mSkills->CmdGetPanelData(); }
    bool IsUsedUp() const override { return mSkills->PanelModel.IsUsedUp(); }
    bool CheckRoom() const override { return HeroSpec::CheckPack(); }  // if the training fails, he gets another hero
    bool Suits(const HeroCardInfo& hero) const override;
    std::string WhyFull(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    void Raise(const HeroCardInfo& hero) override;
    void OnRaised(const Ref<HeroCardInfo>& hero) override;
    void OnFailed(const Ref<HeroCardInfo>& hero, const Ref<HeroCardInfo>& newHero);
    void OnClickHeroPool();

    const Ref<ActivitySkillTraining> mSkills;
};

class ActivityHeroSpecialTrainView : public UIItem {
public:
    ActivityHeroSpecialTrainView();

private:
    enum Tab : int32_t { StarUp, QualityUp, LevelUp, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t tab);
    template <class VIEW>
    void ShowTab(Ref<VIEW>& view, Ptr<Node> node);

    const Ref<HeroSpecialTrainActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTopTab;
    Ref<Node> mTabNodes[TabCount];
    Ref<ActivityHeroEvolveView> mHeroEvolveView;
    Ref<HeroExchange::ActivityHeroUpgradeQualityView> mHeroUpgradeQualityView;
    Ref<ActivityHeroLevelUpView> mHeroLevelUpView;
};

}  // namespace HeroTraining
