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

    IconNumberButton& RecruitButton() const { return *mBtnRecruit; }  // for its opener to fill
    Callback<> OnRecruitAgain;

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mBtnConfirm, {Idientify_Index_Enum::Recruitresult_Comfirm_7000550});
    }
    void SetRecruitResult(const ItemPresenterInfoList& list);

    Ref<Node> mLayerScrollView, mLayerTitle1, mLayerHeroDetails, mLayerTitle2, mLayerPiece, mBtnConfirm;
    Ref<IconNumberButton> mBtnRecruit;
};

// Shows one thing alone. Nobody opens it.
class HeroRecruitResultAnimationView : public UIActionBarBaseView {
public:
    static void Open(const Ref<ItemPresenterInfo>& info, const HeroActivityObj& activity, Callback<> onRecruit);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::None); }
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mCardPresenter;
    Ref<IconNumberButton> mBtnRecruit;
    Callback<> mOnRecruit;
};
