/*
 * Draws a hero's portrait, or a placeholder when there is no hero, with its parts chosen by
 * CardStyle. SetData first applies the style, which switches whole parts on and off, then fills in
 * the hero, lights the glow and sets the marks. Level, rank, stars, status and the red dot are
 * filled in for the Normal style only. A press passes the hero and the style on to the listener,
 * which may get a null hero from an empty place. CardStyle and IsListMoving are read during
 * SetData and must be set before it.
 */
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

// The photo is moved in the units of its parent, while its width and anchor are measured in the
// unscaled picture. ShowPhoto converts with this factor, so it has to change together with the
// template.
constexpr float cardMiddlePhotoScale = 0.4f;  // that of img_HeroPhoto in the template
// Runs parallel to mGlows: OnBind binds one glow for each entry, in this order, and ShowGlowOf
// pairs them by index. The letters are part of the node names too.
constexpr std::string_view glowQualities[] = {"A", "B", "C", "S"};

namespace MiddleCard {
// One bit for each part, so that a style can name several with |. ApplyStyle ties every bit to its
// node; a new part needs an entry there as well.
enum Part : uint32_t {
    BottomBar = 1 << 0,
    Pieces = 1 << 1,
    Status = 1 << 2,
    BuyButton = 1 << 3,
    Base = 1 << 4,
    Plus = 1 << 5,
    // Lies inside Plus, so it is seen only where Plus is shown.
    PlusLabel = 1 << 6,
    // Holds the bottom bar, pieces, status, name, photo and glows. Styles that hide it needn't
    // list those parts, and a photo they name as shown stays out of sight with it.
    HeroPart = 1 << 7,
    HeroName = 1 << 8,
    Photo = 1 << 9,
    TapArea = 1 << 10,
};
}  // namespace MiddleCard

// A part in neither list keeps the state it had, so styles that take turns on one card have to
// name whatever differs between them.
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
            // A plus sign alone, whereas BuySlot keeps the label, into which ApplyStyle writes the
            // number of heroes.
            return {.Shown = Base | Plus | Photo, .Hidden = BuyButton | PlusLabel | HeroPart | TapArea};
        case EnumHeroCardMiddleStyle::Replace:
            return {.Shown = Base | HeroPart | HeroName | Photo,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | Plus | TapArea};
        case EnumHeroCardMiddleStyle::ReplaceAdd:
            // The photo is hidden but the part around it stays, because the glow that
            // CheckHeroCardParticleBG lights for this style lies in there.
            return {.Shown = Base | Plus | HeroPart,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | PlusLabel | HeroName | Photo | TapArea};
        case EnumHeroCardMiddleStyle::ReplaceUnknow:
            return {.Shown = Base | HeroPart | Photo,
                    .Hidden = BottomBar | Pieces | Status | BuyButton | Plus | HeroName | TapArea};
        case EnumHeroCardMiddleStyle::LimitTimeExperience: return {.Shown = Photo};
    }
    // A style without a case of its own changes nothing.
    return {};
}

}  // namespace

void HeroCardMiddle::OnBind(Binder& node) {
    node("m_sprBottomBase", mBase)("mHeroNode", mHeroPart);
    for (std::string_view quality : glowQualities)
        node(Format("mHeroNode/mHeroPhotoBox/E_HeroCardMiddle_{0}_new_Bg", quality), mGlows.emplace_back());
    node("mHeroNode/mHeroPhotoBox/Zoom/img_HeroPhoto", mPhoto);
    node("mHeroNode/mNodeHeroName", mNamePart)("mHeroNode/mNodeHeroName/mLblHeroName", mName);
    node("mHeroNode/mNodeHeroName/mSprIconQuality", mQuality);
    node("mHeroNode/mNodeHeroName/m_sprHeroType", mType);
    node("mHeroNode/mNodeHeroStatus", mStatus)("mHeroNode/mNodeHeroStatus/m_lblHeroStatus", mStatusText);
    node("mHeroNode/BottomBar", mBottomBar)("mHeroNode/BottomBar/mNodeStar/Star{0}", mStars, 5);
    node("mHeroNode/BottomBar/m_sprLvBG", mLevelBackground)("mHeroNode/BottomBar/m_sprLvBG/m_lblLv", mLevel);
    node("mHeroNode/BottomBar/m_sprRankBG", mRankBackground)("mHeroNode/BottomBar/m_sprRankBG/m_sprRank", mRank);
    node("mHeroNode/BottomBar/m_sprRankBG/m_sprRankStage", mRankStage);
    node("mHeroNode/PieceNode", mPiecePart)("mHeroNode/PieceNode/mLblPiece", mPieces);
    node("mHeroNode/mNodeNew", mNewMark)("mHeroNode/mSprRedTip", mRedDot);
    node("mAddNode", mPlus)("mAddNode/m_lblBaseAdd", mPlusText);
    node("mLimitTimeNode", mTrialTime)("mLimitTimeNode/mLimitTime", mTrialTimeLeft);
    node("mBtnClick", mTapArea, [this] { mOnCardClicked(mHero, CardStyle); });
    node("mExchangeBtn", mBuyButton, [this] {
        // The button can be pressed on a card without a hero; then there is no offer to look up.
        if (mHero) PackOffers::Show(mHero->Id);
    });
    mPhotoItem = Make<HeroPhotoItem>(mPhoto, /*isFull=*/true);
}

void HeroCardMiddle::OnDestroy() {
    if (mPhotoItem) mPhotoItem->Dispose();
    UIItem::OnDestroy();
}

void HeroCardMiddle::SetData(Ptr<HeroCardInfo> hero) {
    // Ends the subscriptions that ShowHeroLevel put into Disposables() for the previous hero.
    ClearDisposable();
    // Must come before ShowHero: it puts out the red dot, which ShowHero may light again.
    ApplyStyle();
    // Set before SwitchGlow, which finds the quality through mHero.
    mHero = hero;
    HeroCardHelper::SetSpriteName(mBase, hero ? hero->Config.GetHeadBgInnerImg() : "hv_head_free");
    if (hero) ShowHero(*hero);
    // Dark without a hero and while the list scrolls. Whoever sets IsListMoving has to call
    // SwitchGlow(true) once the list rests.
    SwitchGlow(hero && !IsListMoving);
    ShowMarks(hero);
    // Only a hero with exactly the stars that unlock awakening serves for this lesson, not one
    // with more. The name is written in both cases, so a reused card gives up the tutorial's name.
    const bool isTaught = hero && hero->IsMyHero() && hero->Star() == HeroConst::UnLockAwakeSkillStar &&
                          HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_First_6Star);
    mTapArea->SetName(isTaught ? "HeroCardMiddle_27000300" : "mBtnClick");  // by which the tutorial finds it
}

void HeroCardMiddle::ShowMarks(Ptr<HeroCardInfo> hero) {
    const bool isNew = hero && CardStyle == EnumHeroCardMiddleStyle::Normal && OwnHeroes().IsNewHero(hero->UUID);
    // ShowHeroPiece does two things: it writes the number of pieces and tells whether they
    // suffice. The order of the conditions keeps it from running in other styles, where the pieces
    // aren't shown.
    const bool canCompose =
        hero && CardStyle == EnumHeroCardMiddleStyle::Handbook && HeroCardHelper::ShowHeroPiece(mPieces, *hero);
    SwitchEffect(mNewFlagEffect, isNew, "UIEffects/Prefab/E_UI_xinyingxiongtishi", mNewMark);
    SwitchEffect(mCanComposeFlagEffect, canCompose, "UIEffects/Prefab/E_UI_HeroCardMiddle_KeHeCheng", Root());
    HeroCardHelper::ShowTrialTime(mTrialTime, mTrialTimeLeft, hero);
}

void HeroCardMiddle::ApplyStyle() {
    using enum MiddleCard::Part;
    // The red dot is no part of any style, so SwitchParts wouldn't put it out.
    HideRedTip();
    HeroCardHelper::SwitchParts(SwitchesOf(CardStyle), {{BottomBar, mBottomBar},
                                                        {Pieces, mPiecePart},
                                                        {Status, mStatus},
                                                        {BuyButton, mBuyButton},
                                                        {Base, mBase->GetNode()},
                                                        {Plus, mPlus},
                                                        {PlusLabel, mPlusText->GetNode()},
                                                        {HeroPart, mHeroPart},
                                                        {HeroName, mNamePart},
                                                        {Photo, mPhoto->GetNode()},
                                                        {TapArea, mTapArea}});
    if (CardStyle == EnumHeroCardMiddleStyle::BuySlot) {
        HeroSystem& heroes = HeroSources::Heroes();
        // Heroes owned against places for them, such as "37/50".
        mPlusText->SetText(
            Format("{0}/{1}", heroes.HeroListManager.GetHeroCount(), heroes.HeroDataHandler.BagData.HeroSpace()));
    }
    if (CardStyle == EnumHeroCardMiddleStyle::ReplaceUnknow) {
        // The photo may still have the size that ShowPhoto gave it for an earlier hero, so the
        // default picture also needs its own size back.
        mPhotoItem->SetDefaultSprite();
        mPhotoItem->SetNativeSize();
    }
}

void HeroCardMiddle::ShowHero(HeroCardInfo& hero) {
    HeroCardHelper::ShowHeroName(mName, &hero);
    HeroCardHelper::ShowHeroType(mType, hero);
    HeroCardHelper::ShowHeroQuality(mQuality, hero);
    ShowPhoto(hero);
    // The other styles show no bottom bar and no status, so there is nothing more to fill in.
    if (CardStyle != EnumHeroCardMiddleStyle::Normal) return;
    HeroCardHelper::ShowHeroLevel(mLevel, mLevelBackground, hero, Disposables());
    HeroCardHelper::ShowHeroRank(mRank, mRankStage, mRankBackground, hero);
    HeroCardHelper::ShowHeroStar(mStars, hero);
    HeroCardHelper::ShowHeroStatus(mStatus, nullptr, mStatusText, hero);
    // One possible upgrade, of stars or of rank, is enough for the dot.
    mRedDot->SetActive(HeroStarSpec::CheckHeroCanUpgradeStar(&hero) || HeroRankSpec::CheckHaveHeroRankUpgrade(&hero));
}

void HeroCardMiddle::ShowPhoto(const HeroCardInfo& hero) {
    const bool isOffered =
        CardStyle == EnumHeroCardMiddleStyle::Handbook || CardStyle == EnumHeroCardMiddleStyle::IAP_Piece;
    // On offer, gray means that the player owns no hero with this Id. Elsewhere it means that this
    // very hero is captive.
    const bool isGray = isOffered ? !OwnHeroes().HasHero(hero.Id) : hero.IsCaptured();
    mPhotoItem->Load(hero.Icon(), isGray, hero.Name());
    mPhotoItem->SetGray(isGray);  // also a photo that it showed before

    const Ptr<Node> photo = mPhoto->GetNode();
    const Vector2 size = hero.GetHeroImgRect();
    // Brings the head to the middle. A picture 600 wide with its anchor at 250 needs 300 - 250 =
    // 50, which the scale of 0.4 turns into 20. An anchor of 0 stands for none given and must not
    // be reckoned with: it would push the photo aside by half its width.
    const float shift = hero.GetHeadAnchorX() == 0 ? 0 : size.x / 2 - static_cast<float>(hero.GetHeadAnchorX());
    photo->SetSize(size);
    photo->SetAnchoredPosition({shift * cardMiddlePhotoScale, photo->AnchoredPosition().y});
}

void HeroCardMiddle::CheckHeroCardParticleBG() {
    // SetData leaves a place that waits for a hero dark. Whoever asks for its glow gets that of the best.
    if (CardStyle == EnumHeroCardMiddleStyle::ReplaceAdd) return ShowGlowOf("S");
    // Without a hero the empty text matches no glow, and all of them go dark.
    ShowGlowOf(mHero ? mHero->Config.Q() : "");
}

void HeroCardMiddle::SwitchGlow(bool isOn) {
    if (isOn)
        CheckHeroCardParticleBG();
    else
        HideCardParticleBG();
}

void HeroCardMiddle::ShowGlowOf(std::string_view quality) {
    // Every glow is set, so at most one is lit and the previous one goes out.
    for (size_t i = 0; i < mGlows.size(); ++i) mGlows[i]->SetActive(glowQualities[i] == quality);
}

void HeroCardMiddle::SwitchEffect(Ref<UIEffectProperty>& effect, bool isOn, const char* bundle, Ptr<Node> parent) {
    // Made when first needed and kept afterwards; later calls only switch it. The reference lets
    // the new effect land in the member that the caller passed. Switching off what was never on
    // creates nothing.
    if (isOn && !effect) effect = CreateStandaloneEffect(AssetBundleLocator::CreateWithFix(bundle), "", parent);
    if (effect && effect->Target()) effect->Target()->SetActive(isOn);
}
