#include "heroes/recruit/GetHeroView.h"

#include "engine/ui/PressMemory.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/views/Hero3DView.h"

Ptr<GetHeroView> GetHeroView::Open(const HeroCards& heroes) {
    const auto view = Recruiting::OpenScreen<GetHeroView>();
    view->AddShowHero(heroes);
    view->ShowNext();
    return view;
}

void GetHeroView::OnBind(Binder& node) {
    node("HeroBox/m_layerHero3D", mHero3DPhoto);
    node("HeroBox/m_nodeHero/m_sprHero", mHeroPhoto);
    node("mStackPanelHeroName/m_sprHeroQuality", mSprHeroQuality);
    node("mStackPanelHeroName/m_lblHeroName", mLblHeroName);
    node("mStackPanelHeroName/m_sprHeroType", mSprHeroType);
    node("EffectHang", mEffectHang);
    node("mBtnConfirm", mBtnConfirm, &GetHeroView::ShowNext);
}

void GetHeroView::OnInitializeComponent() {
    mHero3dView = Make<Hero3DView>(mHero3DPhoto, mHeroPhoto, nullptr, /*isHeroCardLarge=*/true, /*viewSize=*/1.5f,
                                   /*heroOffsetY=*/0.25f);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_yingxionghecheng"), "", mEffectHang,
                           1.1f);
}

void GetHeroView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    if (mHero3dView) mHero3dView->Destroy();
}

void GetHeroView::AddShowHero(const HeroCards& heroes) {
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (std::ranges::none_of(mHeroes, [&](const auto& listed) { return listed->Id == hero->Id; }))
            mHeroes.push_back(hero);
}

void GetHeroView::ShowNext() {
    if (mShownCount >= mHeroes.size()) return Close();
    const HeroCardInfo& hero = *mHeroes[mShownCount++];
    HeroCardHelper::ShowHeroName(mLblHeroName, &hero);
    HeroCardHelper::ShowHeroQuality(mSprHeroQuality, hero);
    HeroCardHelper::ShowHeroType(mSprHeroType, hero);
    mHero3dView->Show(hero, EnumHeroLargeCardLayout::Normal, "", /*isShowHeroEffect=*/false);
}
