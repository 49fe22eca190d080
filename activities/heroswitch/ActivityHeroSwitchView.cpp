/*
 * Lets the player choose two heroes, see what an exchange of their growth would bring, and send
 * it. The page holds the choice in mHeroes, while the activity holds the terms and finds the
 * candidates. Each pick and each answer ends in RefreshView, which draws the cards, the growth
 * below them and the panel from that state. The second place depends on the first: its candidates
 * are chosen to suit the first hero.
 */
#include "activities/heroswitch/ActivityHeroSwitchView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroswitch/HeroSwitchActivity.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardMiddle.h"
#include "ui/ViewParts.h"

namespace HeroSwitch {

namespace {

// One half of the preview: the hero with his own values now, beside what he would have after
// taking over the other's growth at this rate. The other hero is only read here, so a full preview
// needs two calls with the roles swapped.
SwitchPreview::Side SideOf(const Ref<HeroCardInfo>& hero, const HeroCardInfo& other, double rate) {
    const Growth now = Growth::Of(*hero), after = Growth::Of(other).TakenOver(rate);
    // Runs when the preview builds its view, so it holds its own Ref to the hero.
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

}  // namespace

// ---- what a hero has ----

ActivityHeroSwitchInfoView::ActivityHeroSwitchInfoView() { SetAsset("activity"); }

void ActivityHeroSwitchInfoView::OnBind(Binder& node) {
    node("Grades/mLvLbl", mLvLbl)("Grades/m_sprRank", m_sprRank)("m_nodeStar/mImgStar{0}", mStarList, 5);
}

void ActivityHeroSwitchInfoView::SetData(Ptr<HeroCardInfo> hero) {
    // An empty place hides the whole block, and the return keeps the helpers below from using a
    // hero that isn't there.
    SetActive(hero.WasSet());
    if (!hero) return;
    HeroCardHelper::ShowHeroLevel(mLvLbl, *hero);
    HeroCardHelper::ShowHeroRank(m_sprRank, nullptr, nullptr, *hero);
    HeroCardHelper::ShowHeroStar(mStarList, *hero);
}

// ---- the page ----

ActivityHeroSwitchView::ActivityHeroSwitchView() : mActivity(GetActivity<HeroSwitchActivity>()) {
    SetAsset("activity");
}
// The header only declares the types behind its Refs. Here they are complete.
ActivityHeroSwitchView::~ActivityHeroSwitchView() = default;

void ActivityHeroSwitchView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("Heroes/mNodeHero{0}/Card", mCards, 2)("Heroes/mNodeHero{0}/Effect", mEffects, 2);
    node("Heroes/mNodeHero{0}/Growth", mGrowths, 2);
    node("Heroes/mNodeHero{0}/mBtnHeroSelect", mSlots, 2, &ActivityHeroSwitchView::OnSlot);
    node("mSwitch", mSwitch);
}

void ActivityHeroSwitchView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    // A tap on the card does the same as the button of its place. The slot is captured by value,
    // because the loop's variable is gone when the tap comes.
    for (int32_t slot = 0; slot < 2; ++slot) mCards[slot]->SetClickedListener({this, [this, slot] { OnSlot(slot); }});
    mSwitch->OnPreview = {this, &ActivityHeroSwitchView::OnPreview};
    // Both heroes are dereferenced, so the panel may call this, like OnPreview, only while both
    // places are filled.
    mSwitch->OnSwitch = {this,
                         [this](bool isPerfect) { mActivity->SendSwitchCommand(isPerfect, *mHeroes[0], *mHeroes[1]); }};
    const auto onTerms = [this] {
        // The first answer with the terms makes the panel visible, and later ones only renew its
        // numbers.
        mSwitch->SetActive(true);
        RefreshView();
    };
    mActivity->TermsChanged.Subscribe({this, onTerms}).AddTo(Disposables());
    mActivity->Switched.Subscribe({this, &ActivityHeroSwitchView::OnSwitched}).AddTo(Disposables());
    RefreshView();
    // Comes after RefreshView, which calls Show on the panel, so that it is hidden whatever Show
    // does.
    mSwitch->SetActive(false);  // its prices aren't known yet
    mActivity->SendGetInfoCommand();
}

void ActivityHeroSwitchView::RefreshView() {
    for (int32_t slot = 0; slot < 2; ++slot) {
        using enum EnumHeroCardMiddleStyle;
        // A filled place has the style for replacing its hero, an empty one the style that invites
        // adding one. SetData gets null for an empty place.
        mCards[slot]->CardStyle = mHeroes[slot] ? Replace : ReplaceAdd;
        mCards[slot]->SetData(mHeroes[slot]);
        mGrowths[slot]->SetData(mHeroes[slot]);
    }
    // The second argument says whether both places are filled, which a switch and its preview
    // need.
    mSwitch->Show(mActivity->Terms, mHeroes[0] && mHeroes[1]);
}

// The second hero goes when the first one suits him no more.
void ActivityHeroSwitchView::OnSlot(int32_t slot) {
    // Only the second place is narrowed by the other one. The first place passes null, so any
    // candidate may be picked there even if the second hero doesn't suit him.
    const HeroCards candidates = mActivity->Candidates(slot == 1 ? mHeroes[0].Raw() : nullptr);
    if (candidates.empty()) return UIManager::CreateToast(Lang::GetString("Growth_exchange_2"));
    HeroReplaceSelectView::Open(
        candidates, {this, [this, slot](Ptr<HeroCardInfo> hero) {
                         // The new hero is stored before the pair is compared. If heroes A and B
                         // are chosen and A is replaced by C, B stays only if C and B are alike.
                         mHeroes[slot] = hero;
                         if (mHeroes[0] && mHeroes[1] && !HeroSwitchActivity::AreAlike(*mHeroes[0], *mHeroes[1]))
                             mHeroes[1] = nullptr;
                         RefreshView();
                     }});
}

void ActivityHeroSwitchView::OnPreview(bool isPerfect) {
    // The perfect and the ordinary switch differ in their rate, and the same rate is used for both
    // heroes.
    const double rate = mActivity->Terms.Of(isPerfect).Rate;
    SwitchPreview::Open(Lang::GetString(isPerfect ? "Growth_exchange_7" : "Growth_exchange_5"),
                        {SideOf(mHeroes[0], *mHeroes[1], rate), SideOf(mHeroes[1], *mHeroes[0], rate)});
}

void ActivityHeroSwitchView::OnSwitched() {
    constexpr float seconds = 1;
    for (const Ref<Node>& node : mEffects)
        CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), "E_SwitchHero_guang",
                           node, seconds);
    // Both heroes stay in their places, so their cards and growth are drawn again after the
    // switch.
    RefreshView();
}

}  // namespace HeroSwitch
