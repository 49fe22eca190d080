/*
 * Runs the page where two heroes trade parts of their growth. A tap on a place opens a picker
 * limited to heroes whom the activity accepts, and the pick goes through Choose() into mChosen,
 * from which ShowPlaces() draws cards and growth. SideOf() works out one half of the preview, and
 * OnSwitch() passes both heroes to the activity. When that reports Switched, an effect plays
 * between the places.
 */
#include "activities/heroes/heroswitch/ActivityHeroSwitchView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroswitch/HeroSwitchActivity.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardMiddle.h"
#include "ui/ViewParts.h"

namespace HeroSwitch {

// ---- what a hero has ----

void ActivityHeroSwitchInfoView::OnBind(Binder& node) {
    node("Grades/mLvLbl", mLevel)("Grades/m_sprRank", mRank)("m_nodeStar/mImgStar{0}", mStars, 5);
}

void ActivityHeroSwitchInfoView::SetData(Ptr<HeroCardInfo> hero) {
    SetActive(hero != nullptr);
    if (!hero) return;
    HeroCardHelper::ShowHeroLevel(mLevel, *hero);
    HeroCardHelper::ShowHeroRank(mRank, /*stage=*/nullptr, /*bg=*/nullptr, *hero);
    HeroCardHelper::ShowHeroStar(mStars, *hero);
}

// ---- the page ----

void ActivityHeroSwitchView::OnBind(Binder& node) {
    SwitchPage::OnBind(node);
    // The lists are as long as mChosen, so one place number is a valid index into all of them.
    node("Places/Place{0}/Card", mCards, std::size(mChosen))("Places/Place{0}/Growth", mGrowths, std::size(mChosen));
    node("Places/Place{0}/mHint", mHints, std::size(mChosen))("Places/Sign/mSwitchAniNode", mMiddle);
}

void ActivityHeroSwitchView::OnInitializeComponent() {
    for (int32_t place = 0; place < std::ssize(mChosen); ++place)
        mCards[place]->SetClickedListener({this, [this, place] { OnPlace(place); }});
    mSecondsToOutcome = 0.5;
    const auto onSwitched = [this] {
        CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), "E_SwitchHero", mMiddle,
                           /*durationInSec=*/1);
    };
    mActivity->Switched.Subscribe({this, onSwitched}).AddTo(Disposables());
    SwitchPage::OnInitializeComponent();
}

// A hero whom he no longer has is removed, and the second one if he no longer matches the first.
void ActivityHeroSwitchView::ShowPlaces() {
    // Fetched anew by UUID, since the hero list may by now hold other data for him. If he is gone,
    // the lookup gives null and his place becomes empty.
    for (Ref<HeroCardInfo>& hero : mChosen)
        if (hero) hero = OwnHeroes().GetHeroByUUID(hero->UUID);
    // Comes after the lookup, so that it judges current heroes. Just the second place is emptied,
    // because the first is the one that partners are matched to.
    if (AreBothChosen() && !HeroSwitchActivity::CanSwap(*mChosen[0], *mChosen[1])) mChosen[1] = nullptr;
    for (int32_t place = 0; place < std::ssize(mChosen); ++place) {
        using enum EnumHeroCardMiddleStyle;
        mCards[place]->CardStyle = mChosen[place] ? Replace : ReplaceAdd;
        mCards[place]->SetData(mChosen[place]);
        mGrowths[place]->SetData(mChosen[place]);
        mHints[place]->SetActive(!mChosen[place]);
    }
}

void ActivityHeroSwitchView::OnPlace(int32_t place) {
    // For the first place `other` is null, so the picker leaves out just the excluded kinds. A
    // second hero who then doesn't match is dropped by ShowPlaces().
    const Ref<HeroCardInfo> other = place == 1 ? mChosen[0] : nullptr;  // the first hero can always be changed
    HeroReplaceSelectView::OpenForThose(
        {this, [this, other](const HeroCardInfo& hero) { return mActivity->MayTakePart(hero, other); }},
        Lang::GetString("Growth_exchange_2"),  // "None of your heroes can take part here: both must be of the same..."
        {this, [this, place](Ptr<HeroCardInfo> hero) { Choose(place, hero); }});
}

SwitchPreview::Side ActivityHeroSwitchView::SideOf(const Ref<HeroCardInfo>& hero, const HeroCardInfo& other,
                                                   double rate) const {
    // What he gets replaces his own growth and isn't added to it: at 80 per cent, a hero of level
    // 7 facing one of level 24 goes from 7 to 20, since 19.2 is rounded up.
    const Growth now = Growth::Of(*hero), after = Growth::Of(other).TakenOver(rate);
    // Holds its own Ref to the hero, as the preview calls it after SideOf() has returned.
    const auto showCard = [hero](UIContainer& view, Ptr<Node> node) {
        const Ref<HeroCardMiddle> card = view.AddSubitemToNode<HeroCardMiddle>(node);
        card->CardStyle = EnumHeroCardMiddleStyle::Replace;
        card->SetData(hero);
    };
    return {showCard,
            {{Lang::GetString("hero_switch_level"), now.Level, after.Level},
             {Lang::GetString("hero_switch_stars"), now.Stars, after.Stars},
             {Lang::GetString("hero_switch_rank"), now.RankLevel, after.RankLevel}}};
}

void ActivityHeroSwitchView::OnSwitch(bool isPerfect) {
    // Both places must be filled by now, as both are dereferenced.
    mActivity->SendSwitchCommand(isPerfect, *mChosen[0], *mChosen[1]);
}

}  // namespace HeroSwitch
