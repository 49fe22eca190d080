/*
 * Shows heroes one by one on a single screen. Open fills the list and shows the first; each press
 * of the confirm button runs ShowNext, which shows the next or closes the screen at the end.
 * AddShowHero can lengthen the list while the screen is open.
 */
#include "heroes/recruit/GetHeroView.h"

#include "engine/ui/PressMemory.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/views/Hero3DView.h"

Ptr<GetHeroView> GetHeroView::Open(const HeroCards& heroes) {
    const auto view = Recruiting::OpenScreen<GetHeroView>();
    view->AddShowHero(heroes);
    // With an empty list this closes the view at once, and Open still returns it.
    view->ShowNext();
    return view;
}

void GetHeroView::OnBind(Binder& node) {
    node("HeroBox/m_layerHero3D", mModelPicture);
    node("HeroBox/m_nodeHero/m_sprHero", mPhoto);
    node("mStackPanelHeroName/m_sprHeroQuality", mQuality);
    node("mStackPanelHeroName/m_lblHeroName", mName);
    node("mStackPanelHeroName/m_sprHeroType", mType);
    node("EffectHang", mEffectPlace);
    node("mBtnConfirm", mConfirmButton, &GetHeroView::ShowNext);
}

void GetHeroView::OnInitializeComponent() {
    mPortrait = Make<Hero3DView>(mModelPicture, mPhoto, nullptr, /*isHeroCardLarge=*/true, /*viewSize=*/1.5f,
                                 /*heroOffsetY=*/0.25f);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_yingxionghecheng"), "",
                           mEffectPlace, 1.1f);
}

void GetHeroView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    // The portrait is missing if the view goes before OnInitializeComponent has run.
    if (mPortrait) mPortrait->Destroy();
}

// Heroes whose Id is listed already, shown or not, are skipped, even if it came from an earlier
// call.
void GetHeroView::AddShowHero(const HeroCards& heroes) {
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (std::ranges::none_of(mHeroes, [&](const auto& listed) { return listed->Id == hero->Id; }))
            mHeroes.push_back(hero);
}

void GetHeroView::ShowNext() {
    if (mShownCount >= mHeroes.size()) return Close();
    const HeroCardInfo& hero = *mHeroes[mShownCount];
    ++mShownCount;
    HeroCardHelper::ShowHeroName(mName, &hero);
    HeroCardHelper::ShowHeroQuality(mQuality, hero);
    HeroCardHelper::ShowHeroType(mType, hero);
    mPortrait->Show(hero, EnumHeroLargeCardLayout::Normal, "", /*isShowHeroEffect=*/false);
}
