#pragma once
// What the pages of the events that raise a hero share.

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herotraining/HeroTrainings.h"
#include "heroes/views/promotion/PromotionParts.h"

class ActivityCommonTimeNode;
class HeroCardLarge;

namespace HeroTraining {

// The player chooses a hero, sees what a training brings, and pays for it. The trained hero is shown until another is
// chosen.
class RaiseHeroPage : public UIItem {
public:
    void ResetInitView();  // clears the choice and the shown hero

protected:
    static constexpr int32_t AllStars = 5;

    struct Content {
        const char *Title, *NobodySuits, *UsedUp, *Button;  // keys of texts
        const char* Effect;                                 // is played when a hero was raised
    };
    RaiseHeroPage(Ref<IGameActivity> activity, HeroRaising& raising, const Content& content);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override { AskTerms(); }

    // ---- what the event says ----
    virtual bool IsTab() const { return false; }  // it is a tab of another event, which shows the time
    virtual void AskTerms() = 0;
    virtual bool IsUsedUp() const = 0;
    virtual bool CheckRoom() const { return true; }  // for a hero whom he may get; a notice says so if not
    virtual bool Suits(const HeroCardInfo& hero) const = 0;
    virtual std::string WhyNoFurther(const HeroCardInfo& hero) const = 0;  // why the hero can't rise; empty if he can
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
    bool KnowsTerms() const { return PriceFor(nullptr).ItemId > 0; }  // the server has sent them
    void ShowPriceAndTip();
    void OnClickSelectHero();
    void OnClickUpgrade();

    const Ref<IGameActivity> mActivity;
    HeroRaising& mRaising;  // the event, through its other base
    const Content mContent;
    int32_t mRowCount = 0;

    Ref<ActivityCommonTimeNode> mTime;
    Ref<HeroCardLarge> mHeroCard;
    Ref<Node> mAddHeroButton, mExpPart, mEffectPlace, mBusy;
    Ref<TableView> mValues;
    Ref<StyledText> mTip;
    Ref<StyledButton> mReselectButton;
    Ref<ItemPriceButton> mRaiseButton;
};

// The page of one event.
template <class EVENT>
class RaiseHeroPageOf : public RaiseHeroPage {
protected:
    explicit RaiseHeroPageOf(const Content& content) : RaiseHeroPageOf(GetActivity<EVENT>(), content) {}

    const Ref<EVENT> mEvent;

private:
    RaiseHeroPageOf(const Ref<EVENT>& event, const Content& content)
        : RaiseHeroPage(event, *event, content), mEvent(event) {}
};

}  // namespace HeroTraining
