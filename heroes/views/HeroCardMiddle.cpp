#include "heroes/views/HeroCardMiddle.h"

#include "config/guide/GuideTables.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "progression/purchases/PackOffers.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"

namespace {

constexpr float cardMiddlePhotoScale = 0.4f;  // that of img_HeroPhoto in the template
constexpr std::string_view glowQualities[] = {"A", "B", "C", "S"};

namespace MiddleCard {
enum Part : uint32_t {
    BottomBar = 1 << 0,
    Pieces = 1 << 1,
    Status = 1 << 2,
    BuyButton = 1 << 3,
    Base = 1 << 4,
    Plus = 1 << 5,
    PlusLabel = 1 << 6,
    HeroPart = 1 << 7,
    HeroName = 1 << 8,
    Photo = 1 << 9,
    TapArea = 1 << 10,
};
}  // namespace MiddleCard

HeroCardHelper::PartSwitches SwitchesOf(EnumHeroCardMiddleStyle style) {
    using enum MiddleCard::Part;
    switch (style) {
        case EnumHeroCardMiddleStyle::Normal:
            return {.Shown = BottomBar | Status | Base | HeroPart | Photo | TapArea,
                    .Hidden = Pieces | BuyButton | Plus};
        case EnumHeroCardMiddleStyle::IAP_Piece:
            return {.Shown = BuyButton | Base | HeroPart | Photo | TapArea,
                    .Hidden = BottomBar | Pieces | Status | Plus};
        case EnumHeroCardMiddleStyle::Handbook:
            return {.Shown = Pieces | Base | HeroPart | Photo | TapArea,
                    .Hidden = BottomBar | Status | BuyButton | Plus};
        case EnumHeroCardMiddleStyle::Empty:
            return {.Shown = Photo, .Hidden = BuyButton | Base | Plus | HeroPart | TapArea};
        case EnumHeroCardMiddleStyle::BuySlot:
            return {.Shown = Plus | Photo | TapArea, .Hidden = BuyButton | Base | HeroPart};
        case EnumHeroCardMiddleStyle::OfficeEmpty:
            return {.Shown = Base | Photo, .Hidden = BuyButton | Plus | HeroPart | TapArea};
        case EnumHeroCardMiddleStyle::OfficeAdd:
            return {.Shown = Base | Plus | Photo, .Hidden = BuyButton | PlusLabel | HeroPart | TapArea};
        case EnumHeroCardMiddleStyle::Replace:
            return {.Shown = Base | HeroPart | HeroName | Photo,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | Plus | TapArea};
        case EnumHeroCardMiddleStyle::ReplaceAdd:
            return {.Shown = Base | Plus | HeroPart,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | PlusLabel | HeroName | Photo | TapArea};
        case EnumHeroCardMiddleStyle::ReplaceUnknow:
            return {.Shown = Base | HeroPart | Photo,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | Plus | HeroName | TapArea};
        case EnumHeroCardMiddleStyle::LimitTimeExperience: return {.Shown = Photo};
    }
    return {};
}

}  // namespace

void HeroCardMiddle::OnBind(Binder& node) {
    node("m_sprBottomBase", mSprBottomBase)("mHeroNode", mHeroNode);
    for (std::string_view quality : glowQualities)
        node(Format("mHeroNode/mHeroPhotoBox/E_HeroCardMiddle_{0}_new_Bg", quality), mGlows.emplace_back());
    node("mHeroNode/mHeroPhotoBox/Zoom/img_HeroPhoto", mImgHeroPhoto);
    node("mHeroNode/mNodeHeroName", mNodeHeroName)("mHeroNode/mNodeHeroName/mLblHeroName", mLblHeroName);
    node("mHeroNode/mNodeHeroName/mSprIconQuality", mSprIconQuality);
    node("mHeroNode/mNodeHeroName/m_sprHeroType", mSprHeroType);
    node("mHeroNode/mNodeHeroStatus", mNodeHeroStatus)("mHeroNode/mNodeHeroStatus/m_lblHeroStatus", mLblHeroStatus);
    node("mHeroNode/BottomBar", mBottomBar)("mHeroNode/BottomBar/mNodeStar/Star{0}", mStars, 5);
    node("mHeroNode/BottomBar/m_sprLvBG", mSprLvBG)("mHeroNode/BottomBar/m_sprLvBG/m_lblLv", mLblLv);
    node("mHeroNode/BottomBar/m_sprRankBG", mSprRankBG)("mHeroNode/BottomBar/m_sprRankBG/m_sprRank", mSprRank);
    node("mHeroNode/BottomBar/m_sprRankBG/m_sprRankStage", mSprRankStage);
    node("mHeroNode/PieceNode", mPieceNode)("mHeroNode/PieceNode/mLblPiece", mLblPiece);
    node("mHeroNode/mNodeNew", mNodeNew)("mHeroNode/mSprRedTip", mSprRedTip);
    node("mAddNode", mAddNode)("mAddNode/m_lblBaseAdd", mLblBaseAdd);
    node("mLimitTimeNode", mLimitTimeNode)("mLimitTimeNode/mLimitTime", mLimitTime);
    node("mBtnClick", mBtnClick, [this] { mOnCardClicked(mHeroCardInfo, CardStyle); });
    node("mExchangeBtn", mExchangeBtn, [this] {
        if (mHeroCardInfo) PackOffers::Show(mHeroCardInfo->Id);
    });
    mPhotoItem = Make<HeroPhotoItem>(mImgHeroPhoto, /*isFull=*/true);
}

void HeroCardMiddle::OnDestroy() {
    if (mPhotoItem) mPhotoItem->Dispose();
    UIItem::OnDestroy();
}

void HeroCardMiddle::SetData(Ptr<HeroCardInfo> hero) {
    ClearDisposable();
    ApplyStyle();
    mHeroCardInfo = hero;
    HeroCardHelper::SetSpriteName(mSprBottomBase, hero ? hero->Config.GetHeadBgInnerImg() : "hv_head_free");
    if (hero) ShowHero(*hero);
    if (hero && !IsListMoving)
        CheckHeroCardParticleBG();
    else
        HideCardParticleBG();
    ShowMarks(hero);
    const bool isTaught = hero && hero->IsMyHero() && hero->Star() == HeroConst::UnLockAwakeSkillStar &&
                          HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_First_6Star);
    mBtnClick->SetName(isTaught ? "HeroCardMiddle_27000300" : "mBtnClick");  // by which the tutorial finds it
}

void HeroCardMiddle::ShowMarks(Ptr<HeroCardInfo> hero) {
    const bool isNew = hero && CardStyle == EnumHeroCardMiddleStyle::Normal && OwnHeroes().IsNewHero(hero->UUID);
    const bool canCompose =
        hero && CardStyle == EnumHeroCardMiddleStyle::Handbook && HeroCardHelper::ShowHeroPiece(mLblPiece, *hero);
    SwitchEffect(mNewFlagEffect, isNew, "UIEffects/Prefab/E_UI_xinyingxiongtishi", mNodeNew);
    SwitchEffect(mCanComposeFlagEffect, canCompose, "UIEffects/Prefab/E_UI_HeroCardMiddle_KeHeCheng", Root());
    HeroCardHelper::ShowTrialTime(mLimitTimeNode, mLimitTime, hero);
}

void HeroCardMiddle::ApplyStyle() {
    using enum MiddleCard::Part;
    HideRedTip();
    HeroCardHelper::SwitchParts(SwitchesOf(CardStyle), {{BottomBar, mBottomBar},
                                                        {Pieces, mPieceNode},
                                                        {Status, mNodeHeroStatus},
                                                        {BuyButton, mExchangeBtn},
                                                        {Base, mSprBottomBase->GetNode()},
                                                        {Plus, mAddNode},
                                                        {PlusLabel, mLblBaseAdd->GetNode()},
                                                        {HeroPart, mHeroNode},
                                                        {HeroName, mNodeHeroName},
                                                        {Photo, mImgHeroPhoto->GetNode()},
                                                        {TapArea, mBtnClick}});
    if (CardStyle == EnumHeroCardMiddleStyle::BuySlot) {
        HeroSystem& heroes = HeroSources::Heroes();
        mLblBaseAdd->SetText(
            Format("{0}/{1}", heroes.HeroListManager.GetHeroCount(), heroes.HeroDataHandler.BagData.HeroSpace()));
    }
    if (CardStyle == EnumHeroCardMiddleStyle::ReplaceUnknow) {
        mPhotoItem->SetDefaultSprite();
        mPhotoItem->SetNativeSize();
    }
}

void HeroCardMiddle::ShowHero(HeroCardInfo& hero) {
    HeroCardHelper::ShowHeroName(mLblHeroName, &hero);
    HeroCardHelper::ShowHeroType(mSprHeroType, hero);
    HeroCardHelper::ShowHeroQuality(mSprIconQuality, hero);
    ShowPhoto(hero);
    if (CardStyle != EnumHeroCardMiddleStyle::Normal) return;
    HeroCardHelper::ShowHeroLevel(mLblLv, mSprLvBG, hero, Disposables());
    HeroCardHelper::ShowHeroRank(mSprRank, mSprRankStage, mSprRankBG, hero);
    HeroCardHelper::ShowHeroStar(mStars, hero);
    HeroCardHelper::ShowHeroStatus(mNodeHeroStatus, nullptr, mLblHeroStatus, hero);
    mSprRedTip->SetActive(HeroStarSpec::CheckHeroCanUpgradeStar(&hero) ||
                          HeroRankSpec::CheckHaveHeroRankUpgrade(&hero));
}

void HeroCardMiddle::ShowPhoto(const HeroCardInfo& hero) {
    const bool isOffered =
        CardStyle == EnumHeroCardMiddleStyle::Handbook || CardStyle == EnumHeroCardMiddleStyle::IAP_Piece;
    const bool isGray = isOffered ? !OwnHeroes().HasHero(hero.Id) : hero.IsCaptured();
    mPhotoItem->Load(hero.Icon(), isGray, hero.Name());
    mPhotoItem->SetGray(isGray);  // also a photo that it showed before

    const Ptr<Node> photo = mImgHeroPhoto->GetNode();
    const Vector2 size = hero.GetHeroImgRect();
    const float shift = hero.GetHeadAnchorX() == 0 ? 0 : size.x / 2 - static_cast<float>(hero.GetHeadAnchorX());
    photo->SetSize(size);
    photo->SetAnchoredPosition({shift * cardMiddlePhotoScale, photo->AnchoredPosition().y});
}

void HeroCardMiddle::CheckHeroCardParticleBG() {
    // SetData leaves a place that waits for a hero dark. Whoever asks for its glow gets that of the best.
    ShowGlowOf(CardStyle == EnumHeroCardMiddleStyle::ReplaceAdd ? "S" : mHeroCardInfo ? mHeroCardInfo->Config.Q() : "");
}

void HeroCardMiddle::ShowGlowOf(std::string_view quality) {
    for (size_t i = 0; i < mGlows.size(); ++i) mGlows[i]->SetActive(glowQualities[i] == quality);
}

void HeroCardMiddle::SwitchEffect(Ref<UIEffectProperty>& effect, bool isOn, const char* bundle, Ptr<Node> parent) {
    if (isOn && !effect) effect = CreateStandaloneEffect(AssetBundleLocator::CreateWithFix(bundle), "", parent);
    if (effect && effect->Target()) effect->Target()->SetActive(isOn);
}
