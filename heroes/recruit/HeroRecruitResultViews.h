#pragma once
// What a draw gave, and the button that draws again.

#include "config/types/GuideTarget.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemPresenterInfo.h"

class HeroActivityObj;
class ItemPresenter;

// Lists what a draw has brought: first the heroes with their skills, then everything else.
class HeroRecruitResultDetailView : public UIAlertBody {
public:
    static Ref<HeroRecruitResultDetailView> Open(const ItemPresenterInfoList& list);

    IconNumberButton& RecruitButton() const { return *mRecruitButton; }  // for its opener to fill
    Callback<> OnRecruitAgain;

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mConfirmButton, {Idientify_Index_Enum::Recruitresult_Comfirm_7000550});
    }
    void SetRecruitResult(const ItemPresenterInfoList& list);

    Ref<Node> mScrollView, mHeroesTitle, mHeroes, mOthersTitle, mOthers, mConfirmButton;
    Ref<IconNumberButton> mRecruitButton;
};

// Shows one thing alone. Nobody opens it.
class HeroRecruitResultAnimationView : public UIActionBarBaseView {
public:
    static void Open(const Ref<ItemPresenterInfo>& info, const HeroActivityObj& activity, Callback<> onRecruit);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::None); }
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mCard;
    Ref<IconNumberButton> mRecruitButton;
    Callback<> mOnRecruit;
};
