/*
 * Declares a screen that works through a list of heroes with one button, and to which other code
 * can add heroes while it is open.
 */
#pragma once
// Presents new heroes, one of each kind after the other. HeroSystem::ShowGetHeroView opens it.

#include "config/types/GuideTarget.h"
#include "heroes/core/HeroDefines.h"
#include "ui/bars/UIActionBarBaseView.h"

class Hero3DView;
class Image;
class RawImage;

class GetHeroView : public UIActionBarBaseView {
public:
    static Ptr<GetHeroView> Open(const HeroCards& heroes);
    void AddShowHero(const HeroCards& heroes);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::None); }
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mConfirmButton, {Idientify_Index_Enum::Recruitanima_Comfirm_7000540});
    }
    void OnInitializeComponent() override;
    void OnUnloaded() override;
    void ShowNext();

    HeroCards mHeroes;
    // Index of the next hero to show. It only grows, so heroes added later are still reached
    // before the view closes.
    size_t mShownCount = 0;
    Ref<Hero3DView> mPortrait;
    Ref<RawImage> mModelPicture;
    Ref<Image> mPhoto, mQuality, mType;
    Ref<StyledText> mName;
    Ref<Node> mConfirmButton, mEffectPlace;
};
