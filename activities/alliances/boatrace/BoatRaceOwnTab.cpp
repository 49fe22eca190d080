/*
 * Runs his own boat's voyage, from choosing boat and crew to calling for help, setting out and
 * claiming the reward. ShowBoat draws all of it from the activity's Provider, and runs again when
 * the voyage's countdown ends. A choice is written to the Provider, saved for next time, and then
 * only its own part is redrawn. One button serves all steps: ShowButton, ButtonText and
 * OnClickButton each work out the step from the same state, so they have to change together.
 */
#include "activities/alliances/boatrace/BoatRaceOwnTab.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/alliances/boatrace/BoatRaceParts.h"
#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/views/MultipleSelectableView.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/views/HeroCardSmall.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"

namespace BoatRace {

// ---- the tab of his own boat ----

namespace {

struct ShipChoice {
    ActivityBoatRaceBoatModel Boat;
    bool IsSelected = false;
};

class ActivityBoatRaceShipChooseNode : public UIItem {
public:
    Callback<> OnSelect;

    void Binding(const ShipChoice& choice) {
        mSelected->SetActive(choice.IsSelected);
        mDuration->SetText(TimeHelper::GetFullTimeStringBySeconds(choice.Boat.Time));
        constexpr const char* names[] = {"165207", "165208", "165209"};  // "Dinghy", "Cutter", "Schooner"
        const int32_t kind = NumberOrZero(choice.Boat.SpecId);           // from 1
        // Guards the table: only kinds 1 to 3 have a name, at kind - 1. For any other id the row
        // keeps the name and picture it had. Kind 2 gives "Cutter" and "ship_ship02".
        if (kind < 1 || kind > std::ssize(names)) return;
        mName->SetText(SkinText(names[kind - 1]));
        mPicture->SetHotImageId(Format("ship_ship0{0}", kind));
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnSelect(); });
        node("mSelected", mSelected)("mPicture", mPicture)("mLabelName", mName)("mLabelTime", mDuration);
    }

    Ref<Node> mSelected;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName, mDuration;
};

}  // namespace

BoatRaceOwnTab::BoatRaceOwnTab() : mActivity(GetActivity<ActivityBoatRaceActivity>()) {}

void BoatRaceOwnTab::OnBind(Binder& node) {
    node("Top/mSprBg", mBackground)("Top/mNodeSailing", mSailing)("Top/mShip", mShip);
    const std::string crew = "mScrollView/Viewport/Content/";
    node(crew + "Heroes/mLabelHeroDes", mHeroHint)(crew + "Heroes/mStackPanelHero", mHeroes);
    node(crew + "Helpers/mLabelHelperDes", mHelperHint)(crew + "Helpers/mStackPanelHelper", mHelpers);
    node("mNodeBottom/mBtnDepart", mButton, &BoatRaceOwnTab::OnClickButton);
}

void BoatRaceOwnTab::ShowBoat() {
    mBackground->SetHotImageId(SkinPicture("BoatRaceBg1"));
    ShowVoyage();
    ShowShips();
    ShowCrew();
    ShowButton();
    mHelperHint->SetText(SkinText("165202"));  // "You need the help of 3 members of your alliance"
    ShowHelpers(*mHelpers, mActivity->Provider.HelperModelList);
}

void BoatRaceOwnTab::ShowVoyage() {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    const bool isSailing = race.HasLeft() && !race.HasArrived();
    mSailing->SetActive(false);
    // RewardTime is when the boat arrives. At that moment ShowBoat finds HasArrived true, so the
    // countdown stays hidden and the button turns to claiming.
    if (isSailing) mSailing->Begin(race.SelectBoat, race.RewardTime, {this, &BoatRaceOwnTab::ShowBoat});
}

void BoatRaceOwnTab::ShowShips() {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    // Stays empty once his boat has left or the results are out, so there is nothing to choose. A
    // boat's place is the number of choices before it plus 1: with SelectBoat 2, the second one is
    // marked.
    std::vector<ShipChoice> choices;
    if (!race.HasLeft() && race.Stage.Value() < race.Results)
        for (const ActivityBoatRaceBoatModel& boat : race.BoatModelList)
            choices.push_back({boat, std::ssize(choices) + 1 == race.SelectBoat});
    ShowItems<ActivityBoatRaceShipChooseNode>(
        mShip, choices, [this](ActivityBoatRaceShipChooseNode& row, const ShipChoice& choice, int index) {
            // The index counts from 0, but places count from 1, as 0 means that no boat is chosen.
            row.OnSelect = {this, [this, index] { SelectBoat(index + 1); }};
            row.Binding(choice);
        });
}

void BoatRaceOwnTab::SelectBoat(int32_t place) {
    // Has to be set before ShowShips, which reads it to move the mark to the new boat.
    mActivity->Provider.SelectBoat = place;
    RememberBoat(place);
    ShowShips();
}

void BoatRaceOwnTab::ShowCrew() {
    mHeroHint->SetText(SkinText("165201"));  // "Choose up to 4 heroes to sail with it"
    ItemPresenterInfoList seats = mActivity->Provider.HeroCardInfoList;
    // Fills up a copy with null entries, one for each free seat: 3 heroes leave one seat with the
    // add style. A click on either kind of seat opens the same picker for the whole crew.
    seats.resize(ActivityBoatRaceProvider::MostHeroes);
    ShowItems<ItemPresenter>(mHeroes, seats, [this](ItemPresenter& seat, const Ref<ItemPresenterInfo>& hero) {
        seat.SetContextScaleSize(HeroCardSmall::CardSize);
        seat.SetClickListener({this, &BoatRaceOwnTab::ChooseCrew});
        if (hero)
            seat.SetContext(hero, CustomPresenterStyle::For<HeroCardSmall>(EnumHeroSmallCardStyle::ReplaceableStyle));
        else
            seat.SetContext(nullptr, EnumPresenterStyle::AddStyle);
    });
}

void BoatRaceOwnTab::ShowButton() {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    mButton->SetButtonText(Lang::GetString(ButtonText()));
    // A reward can be claimed in any stage, but calling for help and setting out are limited to
    // the preparing stage. At sea the button is only a label.
    mButton->SetInteractable(race.HasArrived() || (!race.HasLeft() && race.Stage.Value() == race.Preparing));
}

const char* BoatRaceOwnTab::ButtonText() const {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    // Has to be tested before HasLeft, which is also true for a boat that has arrived.
    if (race.HasArrived()) return "137403";  // "Claim"
    if (race.HasLeft()) return "165215";     // "At sea"
    const bool canSetOut = race.HasHelpers() && race.Stage.Value() == race.Preparing;
    return canSetOut ? "115154" : "165216";  // "Set out", "Call for help"
}

// ---- who sails with it ----

namespace {

// The server's cards are copies.
ItemPresenterInfoList OwnCardsOf(const ItemPresenterInfoList& crew) {
    // Looks up his own card for each hero by UUID, so that the picker's selection consists of
    // cards from the list it offers. A hero he doesn't have any more is dropped.
    ItemPresenterInfoList cards;
    for (const Ref<ItemPresenterInfo>& hero : crew)
        if (const auto ownHero = OwnHeroes().GetHeroByUUID(Cast<HeroCardInfo>(hero)->UUID)) cards.push_back(ownHero);
    return cards;
}

}  // namespace

void BoatRaceOwnTab::ChooseCrew() {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    // While his boat is at sea, he chooses for its next voyage.
    if (race.Stage.Value() > race.Preparing) return ToastOf("165217");  // "The crew can't change any more."
    // Nothing changes until he confirms: the picker gets a sorted list of all his heroes with the
    // present crew selected, and OnCrewChosen receives the result.
    HeroCards heroes = OwnHeroes().GetAllHero();
    SortBy(heroes, HeroSortHelper::SortByUseOderHero0);
    MultipleSelectableView* picker =
        UIManager::CreateActionBarView<MultipleSelectableView>(ViewLayer::ActionBarView, /*isFullScreen=*/true).Raw();
    picker->SetTitle(Lang::GetString("boat_race_crew"));
    picker->SetConfirmBtnStyle(MultipleSelectableView::ComfirmBtnStyle::NormalStyle,
                               ButtonStyleEnum::LargeButtonNormalBlue, Lang::GetString("confirm"));
    picker->Grid().SetSelectCondition(race.MostHeroes, [](bool isFull) {
        if (isFull) UIManager::CreateToast(SkinText("165211"));  // "There is room for 4 heroes."
    });
    picker->Grid().SetDatalist({heroes.begin(), heroes.end()}, OwnCardsOf(race.HeroCardInfoList));
    picker->OnSelectConfirm.AddListener({this, &BoatRaceOwnTab::OnCrewChosen});
    picker->OnSelectConfirm.AddListener({picker, &MultipleSelectableView::Close});
}

void BoatRaceOwnTab::OnCrewChosen(const ItemPresenterInfoList& heroes) {
    // The new crew replaces the old one as a whole. Redrawing the seats is enough, as the button's
    // text and state don't depend on the crew.
    mActivity->Provider.HeroCardInfoList = heroes;
    RememberHeroes(heroes);
    ShowCrew();
}

// ---- help, departure, reward ----

void BoatRaceOwnTab::OnClickButton() {
    // Goes through the cases in the same order as ButtonText: claim, at sea, set out, call for
    // help. Only the last needs an alliance, as its members are the ones who help.
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    if (race.HasArrived()) return mActivity->SendGetRewardBoatRaceCmd();
    if (race.HasLeft()) return;
    if (race.HasHelpers()) return Depart();
    if (!Me().IsInAlliance()) return ToastOf("activity_ready_btn_desc1");  // "Join an alliance first."
    mActivity->CallForHelp();
}

void BoatRaceOwnTab::Depart() {
    const ActivityBoatRaceProvider& race = mActivity->Provider;
    // An empty crew or a missing boat stops the departure. A full crew sets out at once, while a
    // smaller one, say 2 of 4, needs his confirmation first.
    const size_t heroes = race.HeroCardInfoList.size();
    if (heroes == 0) return UIManager::CreateToast(SkinText("165183"));           // "Choose at least one hero."
    if (race.SelectBoat == 0) return UIManager::CreateToast(SkinText("165210"));  // "Choose a boat first."
    if (heroes >= race.MostHeroes) return mActivity->SendGoUserBoatRaceCmd();
    // On our server the crew changes nothing: what a boat brings depends on the boat alone.
    UIManager::CreateConfirmAlert(Format(SkinText("165186"), heroes),  // "Only {0} of 4 heroes sail with it. Set..."
                                  {mActivity, &ActivityBoatRaceActivity::SendGoUserBoatRaceCmd},
                                  Lang::GetString("165187"));  // "Set out"
}

}  // namespace BoatRace
