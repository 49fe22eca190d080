/*
 * Lets the player put together a march: heroes, a plane and soldiers, each in its own part of the
 * view. The three parts share one FormationContext, which holds the choice. InitWithContext
 * subscribes a part to it and must run before any click is handled, since the handlers use the
 * context without a test. A click or slide writes the choice into the context and then reports the
 * kind of change through HandleUserModify; the heroes and the plane are redrawn by the context's
 * own notifications, not by the click handlers.
 */
#include "heroes/formation/FormationParts.h"

#include "airforce/views/AirplaneChangeView.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "city/troops/views/SoldierCell.h"
#include "engine/time/Timer.h"
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "heroes/views/HeroAlerts.h"
#include "heroes/views/HeroCardSmall.h"
#include "login/session/AwayRefusals.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"

namespace {

using FormationChange = EnumFormationModifiedBehavior;

// Besides answering, it tells the player why, so a caller just returns and shows no message of its
// own.
bool RefusesChanges(const FormationContext& formation) {
    if (formation.MarchParam->IsWorldArenaView) ToastOf("worldarena_7");  // "This team can't be changed now."
    return formation.MarchParam->IsWorldArenaView;
}

// Planes on trial are kept in a list of their own, so both must be asked. One idle plane of either
// sort is enough.
bool HasPlaneAtHome() {
    return std::ranges::any_of(Formations::Planes().GetAirplanes(),
                               [](const auto& plane) { return plane->IsIdle(); }) ||
           !Systems()
                .Airforce()
                ->AfLimitTimeExperienceCtrl.GetLimitTimeAirplaneList(EnumAirplaneMarchState::enDocking)
                .empty();
}

EnumAirplaneChangeViewType ChangeTypeFor(const MarchParams& param) {
    using enum EnumAirplaneChangeViewType;
    // The world arena comes first: a formation edited there gets the arena's type, not the
    // ordinary one.
    if (param.IsWorldArena()) return Formation_InWorldArena;
    return param.IsEditFormation ? Formation : Troop;
}

void GoToTrainTroops() {
    // The refusal must come before the view is left, or the player would lose his place in it for
    // nothing.
    if (IsRefusedInSinglePVP()) return;
    UIManager::BackToUIMain();
    BuildJumper(EnumBuildingType::BARRACK2, EnumQuestType2::TRAIN).Goto();
}

// One row of the table: a kind of soldier and a slider for how many of them march. The chosen
// number lives in the shared FormationArmyData, not in the row, so a row can be bound to another
// kind without losing it.
class FormationArmyItem : public UIItem {
public:
    void Binding(const Ref<FormationArmyData>& data, const Ref<FormationContext>& context) {
        mArmy = data;
        mContext = context;
        mName->SetText(data->Model->GetName());
        mSoldier->Binding(data->Model);
        // The slider gets its range through this subscription. It is tied to the binding and not
        // to the row's life, so a row that is bound anew doesn't go on following its former kind.
        data->Model->Free.Subscribe({this, &FormationArmyItem::ShowFree}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/NameText", mName);
        node("Top/SoldierCell", mSoldier);
        node("Slider", mSlider);
    }

    void OnInitializeComponent() override {
        mSoldier->IgnoreLock = mSoldier->DetailFlag = true;
        // Set once for the row; OnSlide looks up mArmy when it is called, so it works on the kind
        // bound at that time.
        mSlider->SetValueChangeListener({this, &FormationArmyItem::OnSlide});
    }

    // Troops may come home while he chooses. What he has chosen stays, also while it is leaving.
    void ShowFree(int32_t free) { mSlider->SetSilently(0, std::max(free, mArmy->CurrentCount), mArmy->CurrentCount); }

    void OnSlide(int32_t value) {
        // Also ends the round trip when the slider is corrected below and reports its new value.
        if (value == mArmy->CurrentCount) return;
        // The wish is written first, because the check reads it from there and may cut it. If he
        // slides to 900 and 600 are allowed, CurrentCount becomes 600, the answer differs from
        // 900, and the slider is moved back to 600.
        mArmy->CurrentCount = value;
        if (mArmy->CheckAndResetMarchArmyNumber(*mContext) != value) mSlider->SetValue(mArmy->CurrentCount);
        // Reported last, so that whoever reacts finds the corrected number.
        mContext->HandleUserModify(FormationChange::SlideArmyCount);
    }

    Ref<FormationArmyData> mArmy;
    Ref<FormationContext> mContext;
    Ref<StyledText> mName;
    Ref<SoldierCell> mSoldier;
    Ref<TableViewSlideBarWithButton> mSlider;
};

// Answers a language key, not the text. It is chosen even when some can march; ShowArmies then
// hides the text.
const char* WhyNoneCanMarch(bool areAtHome) {
    if (areAtHome) return "march_other_teams";  // "Your other teams hold all your soldiers..."
    // "All your soldiers are out...", "You have no soldiers..."
    return OwnTroops().GetTotalArmy() > 0 ? "march_all_out" : "march_no_troops";
}

}  // namespace

// ---- heroes ----

void FormationPartHero::OnBind(Binder& node) {
    node("m_layerHeroSkill", mSlots);
    node("unfold_btn_", &FormationPartHero::ShowAttributes);
}

void FormationPartHero::InitWithContext(const Ref<FormationContext>& context, UIActionBarBaseView& ownerView) {
    mFormationContext = context;
    mOwnerView = &ownerView;
    // A team's full number of slots is shown even if fewer are unlocked; the rest appear as
    // locked. The cards are appended, so this method is meant to run once for each part.
    for (int32_t slot = 0; slot < std::max(context->MaxHeroSlots, FormationContext::TeamHeroSlots); ++slot) {
        const Ref<ItemPresenter> card = mHeroCards.emplace_back(AddSubitemToNode<ItemPresenter>(mSlots));
        card->SetSize(HeroCardSmall::CardSize);
        // The slot is captured by value, as the loop's variable is gone when the click comes.
        card->SetClickListener({this, [this, slot](Ptr<ItemPresenter>) { ClickHero(slot); }});
    }
    // Two subscriptions are needed: swapping a hero for another leaves the count unchanged, while
    // adding or removing one changes it.
    context->HeroList.ObserveReplace().Subscribe({this, &FormationPartHero::ShowSlots}).AddTo(Disposables());
    context->HeroList.SubscribeCount({this, &FormationPartHero::ShowSlots}).AddTo(Disposables());
}

void FormationPartHero::ShowSlots() {
    const auto seated = CustomPresenterStyle::For<HeroCardSmall>(EnumHeroSmallCardStyle::HeroMarchViewStyle);
    // With two slots unlocked and one hero seated, slot 0 shows him, slot 1 the sign for adding,
    // and from slot 2 on they are locked. The lock is tested first, so it wins over a hero in the
    // list.
    for (int32_t slot = 0; slot < std::ssize(mHeroCards); ++slot) {
        ItemPresenter& card = *mHeroCards[slot];
        if (slot >= mFormationContext->MaxHeroSlots)
            card.SetPresenterStyle(EnumPresenterStyle::LockedStyle);
        else if (slot >= mFormationContext->HeroList.Count())
            card.SetPresenterStyle(EnumPresenterStyle::AddStyle);
        else
            card.SetContext(mFormationContext->HeroList[slot], seated);
    }
}

void FormationPartHero::ClickHero(int32_t slot) {
    FormationContext& formation = *mFormationContext;
    // A locked slot leads to the research that unlocks it, even where the team itself can't be
    // changed.
    if (slot >= formation.MaxHeroSlots)
        return Systems().Science()->Controller().ShowHeroScienceResearchAlert(Lang::GetString("march_unlock_science"),
                                                                              EnumHeroGuradArea::AREA_MARCH);
    // Null stands for a free slot, and the picker is opened with it as well.
    const Ref<HeroCardInfo> seated = slot < formation.HeroList.Count() ? formation.HeroList[slot] : nullptr;
    // The order keeps it to one message: if the team is fixed, the heroes aren't checked any more.
    if (RefusesChanges(formation) ||
        !CommonHeroChangeView::CheckHeroes(*formation.HeroBehaviorMarchDataProvider, seated))
        return;

    const Ref<CommonHeroChangeView> picker =
        CommonHeroChangeView::Open(*mOwnerView, *formation.HeroBehaviorMarchDataProvider, seated);
    // The picker answers later. It hands over both heroes, but the change goes by the slot that
    // was clicked.
    picker->OnConfirmEvent = {
        this, [this, slot](const Ref<HeroCardInfo>&, const Ref<HeroCardInfo>& hero) { PutHero(slot, hero); }};
    picker->OnDemountEvent = {this, [this, slot](const Ref<HeroCardInfo>&) { TakeOutHero(slot); }};
}

void FormationPartHero::PutHero(int32_t slot, const Ref<HeroCardInfo>& hero) {
    if (!hero) return;
    // The list has no gaps, so a hero for a free slot goes to its end: with one hero seated, a
    // click on slot 3 seats the new one in slot 1. The count is asked now and not at the click,
    // since the picker was open in between.
    if (slot < mFormationContext->HeroList.Count()) {
        mFormationContext->HeroList.Set(slot, hero);
        // Reports on marches count a replaced hero as a removed one.
        mFormationContext->HandleUserModify(FormationChange::RemoveHero);
    } else {
        mFormationContext->HeroList.Add(hero);
        mFormationContext->HandleUserModify(FormationChange::AddHero);
    }
}

void FormationPartHero::TakeOutHero(int32_t slot) {
    // Those behind him move up by one slot.
    if (slot < mFormationContext->HeroList.Count()) mFormationContext->HeroList.RemoveAt(slot);
    mFormationContext->HandleUserModify(FormationChange::RemoveHero);
}

void FormationPartHero::ShowAttributes() {
    const MarchParams& param = *mFormationContext->MarchParam;
    const HeroCards& heroes = mFormationContext->HeroList.Items();
    // While a formation is edited there is no target to go by, so just the heroes are handed over.
    // Marches on the ladder are excepted and take the way below, with target and method.
    if (param.IsEditFormation && !param.IsLadderMarch) return HeroAttributesView::OpenForEditFormation(heroes);
    HeroAttributesView::Open(
        HeroBehaviorProviderFactory::Convert2MarchTargetInfo(param.DstTileModel, param.MarchMethod), heroes);
}

// ---- the plane ----

void FormationPartPlane::OnBind(Binder& node) {
    node("HaveAirplaneRoot", mPlanePart);
    node("HaveAirplaneRoot/mSprAirplane", mIcon);
    node("HaveAirplaneRoot/Texts/AirplaneNameText", mName);
    node("HaveAirplaneRoot/Texts/AirplaneInfoText", mPower);
    node("HaveAirplaneRoot/mClock", mTrialMark);
    node("NoneAirplaneRoot", mNoPlanePart);
    // The plane is looked up at the click, so the button needs no new handler when the plane
    // changes. ShowPlane hides the button while there is none.
    node("mAirPlaneTip", mAttributesButton, [this] {
        Systems().Airforce()->UIController.OpenAirplaneAttributesView(mFormationContext->AirplaneInfo.Value(),
                                                                      EnumShowAttrType::All);
    });
    node("ChangeAirplaneButton", &FormationPartPlane::ClickChange);
}

void FormationPartPlane::InitWithContext(const Ref<FormationContext>& context) {
    mFormationContext = context;
    context->AirplaneInfo.Subscribe({this, &FormationPartPlane::ShowPlane}).AddTo(Disposables());
}

void FormationPartPlane::ShowPlane(const Ref<AirplaneInfo>& plane) {
    // These switches come before the early return, so that taking the plane out also hides its old
    // name and picture.
    mPlanePart->SetActive(bool(plane));
    mAttributesButton->SetActive(bool(plane));
    mNoPlanePart->SetActive(!plane);
    if (!plane) return;
    // A plane on trial is told by its class. It shows the clock in place of its power.
    const bool isOnTrial = bool(Cast<LimitTimeAirplaneInfo>(plane));
    mName->SetText(plane->Name());
    mIcon->SetHotImageId("airplane_" + plane->Config.IDStr);
    mPower->SetText(Lang::GetString(Lang::PowerOf, plane->SyncInfo.AirplanePower.Value()));
    mPower->SetActive(!isOnTrial);
    mTrialMark->SetActive(isOnTrial);
}

void FormationPartPlane::ClickChange() {
    if (RefusesChanges(*mFormationContext)) return;
    const Ref<AirplaneInfo> plane = mFormationContext->AirplaneInfo.Value();
    // The shop is offered just when there is nothing to choose and nothing to take out. With a
    // plane in the team the view opens even if no other is at home, so that he can remove it.
    if (!plane && !HasPlaneAtHome()) {
        const auto goShopping = [] {
            Systems().Airforce()->UIController.OpenAirplaneShowView(EnumAirplaneShopTab::AirplaneShop);
        };
        // "No plane is ready. The plane shop has more."
        return void(UIManager::CreateConfirmAlert(Lang::GetString("common_airplane_change_tips_1"), goShopping,
                                                  Lang::GetString(Lang::GoThere)));
    }
    // Both answers end in SetPlane: the first with the chosen plane, the second with null for
    // taking it out.
    AirplaneChangeView::Open(ChangeTypeFor(*mFormationContext->MarchParam), plane,
                             {this, &FormationPartPlane::SetPlane}, {this, [this] { SetPlane(nullptr); }});
}

void FormationPartPlane::SetPlane(const Ref<AirplaneInfo>& plane) {
    // ChangePlane is also used when a plane is added or removed; the other two mean that nothing has changed.
    const bool isSame = plane == mFormationContext->AirplaneInfo.Value();
    const FormationChange withoutChange = plane ? FormationChange::AddPlane : FormationChange::RemovePlane;
    // The comparison above must be made before this line, or old and new would be equal each time.
    // Choosing the same plane again reports AddPlane, and null where there was none reports
    // RemovePlane.
    mFormationContext->AirplaneInfo.SetValue(plane);
    mFormationContext->HandleUserModify(isSame ? withoutChange : FormationChange::ChangePlane);
}

// ---- soldiers ----

void FormationPartArmy::OnBind(Binder& node) {
    node("NoForceRect", mNoForce, [] { GoToTrainTroops(); })("NoForceRect/Text", mNoForceText);
    node("TableView", mArmies);
}

void FormationPartArmy::InitWithContext(const Ref<FormationContext>& context) {
    mFormationContext = context;
    context->ArmyCountChangedObservable.Subscribe({this, &FormationPartArmy::ShowArmies}).AddTo(Disposables());
    // All his kinds of soldiers are watched, not just those on offer, because a kind missing from
    // the list may be the first to come home. Changes alone are followed, so the present numbers
    // don't set off a new offer.
    for (const auto& [id, army] : OwnTroops().ArmyData())
        army->Free.ObserveChange().Subscribe({this, &FormationPartArmy::OnTroopsFree}).AddTo(Disposables());
    // The first showing; afterwards the subscription above calls it.
    ShowArmies();
}

// Once some are home, he can march. All kinds that come at once are offered together. The list is also empty while only
// such troops are home as his target doesn't accept.
void FormationPartArmy::OnTroopsFree(int32_t count) {
    // While he has rows to choose from, no new offer is made: the row of that kind widens its own
    // slider in ShowFree, and what he has chosen stays. Waiting for the end of the frame lets the
    // other kinds update their numbers first.
    if ((!mHasSoldiers || mFormationContext->ArmyList.empty()) && count > 0)
        mNewOffer = Timer::EndOfFrame({this, [this] { mFormationContext->OfferArmiesAnew(); }});
}

void FormationPartArmy::ShowArmies() {
    const RefList<FormationArmyData>& offered = mFormationContext->ArmyList;
    // An empty list must be excluded, since none_of is true for it. He would otherwise be told
    // that other teams hold his soldiers when there is simply nothing on offer.
    const bool areInOtherTeams = !offered.empty() && std::ranges::none_of(offered, [](const auto& each) {
        return each->Model->Free.Value() > 0;
    });
    const bool areAtHome = OwnTroops().GetTotalFree() != 0;
    // OnTroopsFree reads this later to decide on a new offer, so it must be kept up to date here.
    // If soldiers are at home but no offered kind has any free, it is false and the text about
    // other teams appears.
    mHasSoldiers = areAtHome && !areInOtherTeams;
    mNoForceText->SetText(Lang::GetString(WhyNoneCanMarch(areAtHome)));
    mNoForce->SetActive(!mHasSoldiers);
    mArmies->SetActive(mHasSoldiers);
    ShowRows<FormationArmyItem>(
        mArmies, mFormationContext->ArmyList,
        [this](FormationArmyItem& row, const Ref<FormationArmyData>& data) { row.Binding(data, mFormationContext); });
}
