#pragma once
// What the pages share on which a hero becomes another one; both are shown side by side.

#include "activities/heroes/heroexchange/HeroExchange.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class HeroReplacePair;

namespace HeroExchange {

class HeroExchangePage : public UIItem {
public:
    void ResetInitView();  // clears the choice

protected:
    struct TextKeys {
        const char *Title, *NobodySuits, *UsedUp, *Button;
    };
    HeroExchangePage(Ref<HeroExchangeActivity> activity, const TextKeys& texts);

    void OnInitializeComponent() override;
    void OnShow() override;
    virtual bool IsTab() const { return false; }  // it is a tab of another event, which shows the time
    virtual Ref<HeroCardInfo> ReplacementFor(const HeroCardInfo& hero, int32_t specId);  // the hero whom he becomes
    virtual void ShowPool() = 0;
    virtual std::string Tip(Ptr<const ActivityHeroDirectReplaceModel> chosen) = 0;
    virtual std::string Question(const HeroCardInfo& old, const HeroCardInfo& newHero) = 0;
    virtual void OnExchanged(const Ref<HeroCardInfo>& newHero);

    Ref<HeroReplacePair> mPair;

private:
    void OnBind(Binder& node) override;
    void RefreshView();
    Ptr<const ActivityHeroDirectReplaceModel> Chosen() const {
        return mChosenHero ? mExchange->ModelOf(*mChosenHero) : nullptr;
    }
    void OnClickSelectHero();
    void OnClickReplace();
    void ReplaceChosen();

    const Ref<HeroExchangeActivity> mExchange;
    const TextKeys mTexts;
    Ref<HeroCardInfo> mChosenHero, mReplacement;  // the chosen hero, and the one he becomes
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mBusy;
    Ref<StyledText> mTip;
    Ref<StyledButton> mSelectHeroButton;
    Ref<ItemPriceButton> mReplaceButton;
};

}  // namespace HeroExchange
