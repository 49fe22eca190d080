/*
 * Shows heroes and planes on trial, on the event's page and in a window with at most one of each
 * kind. Both use the same item classes, whose button hands the offer to the activity. The page
 * redraws its tables, tabs and arrows from OffersOf() when the activity reports a change, and
 * keeps no list of its own. The window is filled once, in Open(), and closes when an offer's
 * button is pressed. A Kind serves as the index of both tab and table, so their orders must stay
 * the same.
 */
#include "activities/heroes/heroexperience/LimitTimeExperienceViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroswitch/ActivityHeroSwitchView.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroSources.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardLarge.h"
#include "ui/ViewParts.h"
#include "ui/lists/CenterOnChildTableView.h"

namespace LimitTimeExperience {

// ---- an offer ----

namespace {

// Holds what the items of both kinds share: the terms, the button and the offer. A derived
// OnBind() must call the one here, since ShowTerms() writes to nodes that are bound nowhere else.
class TrialOfferItem : public UIItem {
public:
    Callback<> OnTaken;  // he has pressed its button, even if he then thinks better of it

protected:
    void OnBind(Binder& node) override {
        node("mDesc", mTerms)("mGetBtn", mGetButton, [this] {
            // The activity gets the offer before OnTaken runs, because in the window that callback
            // closes the container in which this item sits. The page leaves OnTaken unset.
            GetActivity<ActivityLimitTimeExperience>()->Take(mOffer);
            OnTaken();
        });
    }

    void ShowTerms(const Ref<Offer>& offer) {
        const bool isFree = offer->IsFree();
        // A free offer has no pack to look up, so its price stays empty. For the others the same
        // text goes into the terms and onto the button.
        const std::string price = isFree ? "" : PackOffer{.PackId = offer->ExchangeId}.PriceIn({}).Now;
        mOffer = offer;
        // "Yours for {0} {0:day|days}, for free.", "Yours for {1} {1:day|days}, for {0}."
        mTerms->SetText(isFree ? Lang::GetString("timed_xperience_3", offer->LimitDay)
                               : Lang::GetString("timed_xperience_4", price, offer->LimitDay));
        mGetButton->SetStyle(isFree ? ButtonStyleEnum::LargeButtonNormalYellow
                                    : ButtonStyleEnum::LargeButtonNormalGreen);
        mGetButton->SetButtonText(isFree ? Lang::GetString(Lang::Get) : price);
        // Must follow the line that sets the price or "Get", as it overwrites that text. An offer
        // bought for $0.99 thus still names its price in the terms, while its button reads
        // "Claimed".
        if (offer->IsTaken()) mGetButton->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
        // Set in both cases, because an item that showed a taken offer may be bound again to one
        // that is still open.
        mGetButton->SetInteractable(!offer->IsTaken());
    }

    // The offer last shown. The handlers read it at the moment of the press, so they need no new
    // binding when the item gets another offer.
    Ref<Offer> mOffer;

private:
    Ref<StyledText> mTerms;
    Ref<StyledButton> mGetButton;
};

// Leaves the hero's details to its owner through OnInfo, because the page opens them with its
// whole list of heroes and the window with a single one.
class ActivityLimitTimeExperienceHeroItem : public TrialOfferItem {
public:
    Callback<> OnInfo;

    void Binding(const Ref<Offer>& offer) {
        ShowTerms(offer);
        // Needs an offer whose HeroInfo is set. Card, growth, power and armband are all drawn from
        // this one object, so they can't disagree.
        LimitHeroCardInfo& hero = *offer->HeroInfo;
        mCard->SetData(&hero);
        mGrowth->SetData(&hero);
        HeroCardHelper::ShowHeroPower(mPower, hero);
        HeroCardHelper::ShowArmband(*this, hero, mArmbandIcon, mArmbandBackEffectPlace, mArmbandEffectPlace,
                                    mArmbandEffect);
    }

private:
    void OnBind(Binder& node) override {
        TrialOfferItem::OnBind(node);
        const auto showInfo = [this] { OnInfo(); };
        node("Hero/mCard", mCard)("Hero/mTouch", showInfo)("Hero/mBtnInfo", showInfo)("Info/Growth", mGrowth);
        node("Info/Power/mlblPower", mPower)("Info/mArmband/mSprArmBandIcon", mArmbandIcon);
        node("Info/mArmband/mArmBandEffectBGHang", mArmbandBackEffectPlace);
        node("Info/mArmband/mArmBandEffectHang", mArmbandEffectPlace);
        // Set once, before Binding() gives the card its first hero.
        mCard->Layout = EnumHeroLargeCardLayout::PhotoPartOnly;
    }
    void OnDestroy() override {
        // The armband's effect is tied to this group and not to the item's other parts, so it is
        // released here, before the base class ends the item.
        mArmbandEffect.Clear();
        TrialOfferItem::OnDestroy();
    }

    Ref<HeroCardLarge> mCard;
    Ref<HeroSwitch::ActivityHeroSwitchInfoView> mGrowth;
    Ref<StyledText> mPower;
    Ref<UIHotImage> mArmbandIcon;
    Ref<Node> mArmbandBackEffectPlace, mArmbandEffectPlace;
    DisposableGroup mArmbandEffect;
};

// Opens the details by itself, unlike the hero's item: that view takes a single plane, so no list
// is needed from the owner.
class ActivityLimitTimeExperienceAirplaneItem : public TrialOfferItem {
public:
    void Binding(const Ref<Offer>& offer) {
        ShowTerms(offer);
        mName->SetText(offer->AirplaneInfo->Name());
        mStage->SetData(offer->AirplaneInfo);
        mRank->SetData(offer->AirplaneInfo);
    }

private:
    void OnBind(Binder& node) override {
        TrialOfferItem::OnBind(node);
        const auto showInfo = [this] { OtherAirplaneInfoView::Open(mOffer->AirplaneInfo); };
        node("mName", mName)("mStage", mStage)("mStage/NodeModel", showInfo)("mStage/mBtnInfo", showInfo);
        node("mRank", mRank);
    }

    Ref<StyledText> mName;
    Ref<AirplaneStage> mStage;
    Ref<AirplaneRank> mRank;
};

// By kind, as the tabs.
std::vector<std::string> NamesOfKinds() {
    return {Lang::GetString("science_hero_name"), Lang::GetString("welfare_event_55")};  // "Planes"
}

}  // namespace

// ---- the page ----

ActivityLimitTimeExperienceView::ActivityLimitTimeExperienceView()
    : mActivity(GetActivity<ActivityLimitTimeExperience>()) {}

void ActivityLimitTimeExperienceView::OnBind(Binder& node) {
    node("Top/mTimeNode", mTime)("Top/mNodeTabBtn", mTabs);
    node("Content/mHeroTabView", TableOf(Kind::Hero))("Content/mAirplaneTabView", TableOf(Kind::Airplane));
    node("Content/mBtnLeft", mLeftButton, [this] { TurnPages(-1); })("Content/mBtnRight", mRightButton,
                                                                     [this] { TurnPages(1); });
}

void ActivityLimitTimeExperienceView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs(NamesOfKinds());
    mTabs->onTabChanged.AddListener({this, [this](int32_t) { ShowTab(); }});
    for (const Ref<CenterOnChildTableView>& table : mTables)
        table->AddCurIndexChangeActionOut({this, [this](int) { ShowArrows(); }});
    // Subscribes before the request goes out, so that a change it brings about isn't missed. Until
    // then ShowOffers() draws what the activity already holds. The subscription ends with the
    // view.
    mActivity->Changed.Subscribe({this, &ActivityLimitTimeExperienceView::ShowOffers}).AddTo(Disposables());
    ShowOffers();
    mActivity->CmdGetPanel();
}

// A negative index counts as 0, so TableOf() never reads before the start of mTables.
Kind ActivityLimitTimeExperienceView::ShownKind() const { return Kind{std::max(mTabs->SelectedIndex(), 0)}; }

// If there are only heroes or only planes, the page shows just those.
void ActivityLimitTimeExperienceView::ShowOffers() {
    const Offers &heroes = mActivity->OffersOf(Kind::Hero), &planes = mActivity->OffersOf(Kind::Airplane);
    for (const Kind kind : {Kind::Hero, Kind::Airplane})
        mTabs->SetRedPoint(static_cast<int32_t>(kind), mActivity->HasRedPoint(kind));
    // True if exactly one kind has offers. With no heroes and two planes, the planes' tab is
    // selected and the tabs are hidden. The callback is left out because ShowTab() runs at the end
    // anyway. If both kinds are empty, the selection stays as it was.
    if (heroes.empty() != planes.empty())
        mTabs->SetSelectTab(static_cast<int32_t>(heroes.empty() ? Kind::Airplane : Kind::Hero), /*sendCallback=*/false);
    mTabs->SetActive(!heroes.empty() && !planes.empty());

    // The index is the offer's place among the heroes' offers. ShowHeroInfo() builds its cards
    // from that list in the same order, so the details open at the hero whose item was pressed.
    const auto bindHero = [this](ActivityLimitTimeExperienceHeroItem& item, const Ref<Offer>& offer, int index) {
        item.Binding(offer);
        item.OnInfo = {this, [this, index] { ShowHeroInfo(index); }};
    };
    ShowRows<ActivityLimitTimeExperienceHeroItem>(TableOf(Kind::Hero), heroes, bindHero);
    ShowRows<ActivityLimitTimeExperienceAirplaneItem>(TableOf(Kind::Airplane), planes);
    ShowTab();
}

void ActivityLimitTimeExperienceView::ShowHeroInfo(int index) {
    HeroCards cards;
    for (const Ref<Offer>& offer : mActivity->OffersOf(Kind::Hero)) cards.push_back(offer->HeroInfo);
    HeroSources::Heroes().ShowHeroInfoView(cards, index, EnumHeroCardMiddleStyle::LimitTimeExperience);
}

void ActivityLimitTimeExperienceView::ShowTab() {
    for (const Kind kind : {Kind::Hero, Kind::Airplane}) TableOf(kind)->SetActive(ShownKind() == kind);
    ShowArrows();
}

void ActivityLimitTimeExperienceView::ShowArrows() {
    // With three offers, index 0 shows just the right arrow, 1 shows both and 2 just the left. The
    // count is signed so that an empty list gives count - 1 = -1 and index 0 shows no arrow;
    // unsigned, it would wrap to a huge number.
    const int32_t index = TableOf(ShownKind())->GetCurIndex(),
                  count = static_cast<int32_t>(mActivity->OffersOf(ShownKind()).size());
    mLeftButton->SetActive(index > 0);
    mRightButton->SetActive(index < count - 1);
}

// Has no bounds of its own: it relies on ShowArrows() to hide the arrow that would lead past
// either end. So the arrows must be updated after the index has changed.
void ActivityLimitTimeExperienceView::TurnPages(int32_t step) {
    const Ref<CenterOnChildTableView>& table = TableOf(ShownKind());
    table->SetCurIndex(table->GetCurIndex() + step);
    ShowArrows();
}

// ---- the window ----

void ActivityLimitTimeExperiencePopupView::OnBind(Binder& node) {
    node("Content/mTabNode", mPopupTabs)("Content/mHeroParentNode", mHeroPlace)("Content/mAirplaneParentNode",
                                                                                mAirplanePlace);
}

void ActivityLimitTimeExperiencePopupView::Open(Ptr<Offer> hero, Ptr<Offer> airplane) {
    const auto view = OpenAlert<ActivityLimitTimeExperiencePopupView>();
    view->Alert()->SetClickBGClose(true);
    view->mPopupTabs->InitTabs(NamesOfKinds());
    // The listener sits in the view's own tabs, so it keeps a plain pointer to the view; a Ref
    // could make the view keep itself alive.
    view->mPopupTabs->onTabChanged.AddListener(
        {view, [view = view.Raw()](int32_t tab) { view->ShowOffer(Kind{tab}); }});
    view->mPopupTabs->SetActive(hero && airplane);
    if (hero) view->AddHero(hero);
    if (airplane) view->AddPlane(airplane);
    // The hero is shown first if there is one. This call is also needed with a single offer, when
    // the tabs are hidden and nobody can press them.
    view->ShowOffer(hero ? Kind::Hero : Kind::Airplane);
}

void ActivityLimitTimeExperiencePopupView::AddHero(const Ref<Offer>& offer) {
    // Keeps the card and not the offer, and opens it as a list of one, hence index 0.
    const auto showInfo = [card = offer->HeroInfo] {
        HeroSources::Heroes().ShowHeroInfoView({card}, 0, EnumHeroCardMiddleStyle::LimitTimeExperience);
    };
    const auto item = AddSubitemToNode<ActivityLimitTimeExperienceHeroItem>(mHeroPlace);
    item->Binding(offer);
    item->OnTaken = {this, [this] { CloseContainer(); }};
    item->OnInfo = {this, showInfo};
}

void ActivityLimitTimeExperiencePopupView::AddPlane(const Ref<Offer>& offer) {
    const auto item = AddSubitemToNode<ActivityLimitTimeExperienceAirplaneItem>(mAirplanePlace);
    item->Binding(offer);
    item->OnTaken = {this, [this] { CloseContainer(); }};
}

void ActivityLimitTimeExperiencePopupView::ShowOffer(Kind kind) {
    // Open() has already built both items, so a change of tab just swaps which place is visible
    // and binds nothing anew.
    mHeroPlace->SetActive(kind == Kind::Hero);
    mAirplanePlace->SetActive(kind == Kind::Airplane);
}

}  // namespace LimitTimeExperience
