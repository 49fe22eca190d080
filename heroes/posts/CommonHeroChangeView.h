#pragma once
// Where the hero for one seat is chosen: of an office, a guard post, a march or a battle. The provider says who may be
// picked, and what each brings; the opener hears the choice:
//
//   if (CommonHeroChangeView::CheckHeroes(*provider, seated))  // else it offers him to get heroes
//       CommonHeroChangeView::Open(*this, *provider, seated)->OnConfirmEvent = {this, &MyView::OnChosen};

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonChangeView.h"

class DoubleLineItemPresenterTableView;
class UIActionBarBaseView;

class CommonHeroChangeView : public CommonChangeViewWrapper<ItemPresenter, ItemPresenterInfo> {
public:
    CommonHeroChangeView();
    // `noHeroTips` replaces the provider's.
    static bool CheckHeroes(AbsHeroBehaviorDataProvider& provider, Ptr<HeroCardInfo> seated,
                            const std::string& noHeroTips = "");
    static Ref<CommonHeroChangeView> Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider,
                                          Ptr<ItemPresenterInfo> target);

    // Who sat there and who is chosen; either may be none.
    Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> OnConfirmEvent;
    Callback<Ref<HeroCardInfo>> OnDemountEvent;
    Ref<AbsHeroBehaviorDataProvider> HeroBehaviorDataProvider;
    int32_t HeroCount = 0;

    virtual void SetHeroBehaviorProvider(Ptr<ItemPresenterInfo> target, AbsHeroBehaviorDataProvider& provider);
    static std::vector<CommonChangeEffectInfoModel> Compare(const SkillValues& ofSeated, const SkillValues& ofChosen);

protected:
    void OnInitializeComponent() override;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void OnClickCandidateNoneLabel() override { HeroBehaviorDataProvider->GoToGetHeroes(); }
    void UpdateTargetViewByContext(ItemPresenter& content, const Ref<ItemPresenterInfo>& context) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;
    void DoConfirm();

    Ref<DoubleLineItemPresenterTableView> mCandidates;

private:
    bool HasNobody() const { return HeroCount < 1 && HeroBehaviorDataProvider->IsAllHeroListEmpty(); }
};
