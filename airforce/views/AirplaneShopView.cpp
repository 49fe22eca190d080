/*
 * Shows plane cards in two tabs: the player's planes together with those on trial, and the shop's.
 * ShowTabType sets up the tabs and follows the plane dictionary; a change there asks the server
 * for the lists, and the reply leads to UpdateList. A change of tab redraws from lists already
 * held, or asks for them first. UpdateList gathers, sorts and shows the planes, then lets the
 * tutorial point at one. The choice of the default plane is shared state that each card subscribes
 * to.
 */
#include "airforce/views/AirplaneShopView.h"

#include "airforce/views/AirplaneGuardView.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/text/Parse.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/tutorial/core/ChapterStep.h"

namespace {

class AirplaneShopCellV2 : public AirplaneCard {
public:
    AirplaneShopCellV2() { SetAsset("airplanesystem/prefab/airplaneshopcell.assetbundle"); }

    void Binding(const Ref<AirplaneInfo>& plane) {
        AirplaneCard::Binding(plane);
        // Null unless the plane is on trial. A trial plane counts as his, which hides the buy
        // button, but only an owned one can be chosen as the default.
        const auto trial = Cast<LimitTimeAirplaneInfo>(plane);
        const bool isHis = IsOwned() || trial;
        mStatePart->SetActive(isHis);
        mBuyButton->SetActive(!isHis && PackOffers::AreOffered());
        mChoosePart->SetActive(IsOwned());
        const bool ends = trial && trial->GetLimitTime() > 0;
        mTrialTimeLeft->SetActive(ends);
        if (ends) mTrialTimeLeft->UntilMs(trial->GetLimitTime());
        // Tied to the binding, so that a card reused for another plane doesn't keep the
        // subscription made for the last one.
        Choice().AirplaneChooseId.Subscribe({this, &AirplaneShopCellV2::UpdateChoiceNode}).AddTo(WhileBound());
    }

private:
    static AirforcePlayerPrefsControl& Choice() { return PlaneViews::Air().mAirforcePlayerPrefsControl; }

    void OnBind(Binder& node) override {
        AirplaneCard::OnBind(node);
        node("mLimitTime", mTrialTimeLeft)("mBtnHelp", mBuyButton, &AirplaneShopCellV2::OnClickedBtnBuy);
        node("NodeChooseTroop/Box/SprCheck", mTick);
        node("NodeChooseTroop", mChoosePart, [this] {  // hidden for planes on trial
            Choice().SetAirplaneChooseId(mPlane->Config.IDStr, /*usingExperienceAirplane=*/false);
        });
    }

    // A matching id alone isn't enough: the tick also needs HasSetDefaultAirplane. The id is
    // compared as text, in the form in which a tap stores it.
    void UpdateChoiceNode(const std::string& chooseId) {
        mTick->SetActive(Choice().HasSetDefaultAirplane && chooseId == mPlane->Config.IDStr);
    }

    void OnClickAirplane() override { PlaneViews::Air().UIController.OpenAirplaneInfoView(mPlane); }

    // The pack is the one whose Id equals the plane's ExchangeID. The first match is opened;
    // without a match the tap does nothing.
    void OnClickedBtnBuy() {
        IAPSystem& shop = *Systems().IAP();
        for (const auto& pack : shop.DataProvider.GetIapList(EnumIapType::AirPlanet))
            if (pack->Id == mPlane->ExchangeID) return shop.ShowIAPBlackBoxView({pack});
    }

    Ref<CountdownLabel> mTrialTimeLeft;
    Ref<Node> mBuyButton, mChoosePart, mTick;
};

}  // namespace

void AirplaneShopViewV2::Open(EnumAirplaneShopTab tab) {
    UIManager::CreateActionBarView<AirplaneShopViewV2>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->ShowTabType(tab);
}

void AirplaneShopViewV2::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(162283));  // "Airport"
}

void AirplaneShopViewV2::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString("airforce_faq_change")); }

void AirplaneShopViewV2::OnBind(Binder& node) {
    node("BtnTab", mTabs)("CenterNode/TableView", mPlanes)("CenterNode/mLabelNoNewPlane", mEmptyHint);
    node("BtnGuard", [] { AirplaneGuardView::Open(); });
}

void AirplaneShopViewV2::ShowTabType(EnumAirplaneShopTab tab) {
    // A tutorial step meant for this view overrides the tab that the caller asked for. Its area
    // number is clamped to the two tabs, so 5 opens the second.
    const ChapterStep step("AirplaneShopView");
    mTabs->InitTabs({Lang::GetString("airforce_my_planes"), Lang::GetString("airplane_tab_shop")},
                    step.IsMeant() ? std::clamp(step.AreaNumber(), 0, 1) : static_cast<int32_t>(tab));
    mTabs->onTabChanged.AddListener({this, &AirplaneShopViewV2::OnTab});
    PlaneViews::Air()
        .AirplaneCtl()
        .RefreshDict.Subscribe({this, &AirplaneShopViewV2::AskForLists})
        .AddTo(Disposables());
}

void AirplaneShopViewV2::AskForLists() {
    const auto onReply = [this] {
        mHasLists = true;
        UpdateList();
    };
    PlaneViews::Air().CommandControl.SendGetMyAirplaneListData({this, onReply});
}

// The index isn't needed, as UpdateList reads the selected tab itself. Planes already in memory
// can be shown without a wait, but an empty list proves nothing until the server has replied.
void AirplaneShopViewV2::OnTab(int32_t) {
    if (!PlaneViews::Air().mAirSupportControl.GetMyAirplaneInfoListV2().empty()) mHasLists = true;  // from before
    if (mHasLists)
        UpdateList();
    else
        AskForLists();
}

void AirplaneShopViewV2::UpdateList() {
    const AirSupportControl& lists = PlaneViews::Air().mAirSupportControl;
    const bool isShop = EnumAirplaneShopTab{mTabs->SelectedIndex()} == EnumAirplaneShopTab::AirplaneShop;
    RefList<AirplaneInfo> planes = isShop ? lists.GetShopAirplaneInfoListV2() : lists.GetMyAirplaneInfoListV2();
    // Trial planes are added before the sort, so they stand among the owned ones by ID and not at
    // the end.
    if (!isShop)
        for (const auto& lent : PlaneViews::Air().AfLimitTimeExperienceCtrl.GetLimitTimeAirplaneList())
            planes.push_back(lent);
    // The shop begins with the newest.
    SortByKey(planes, [=](const Ref<AirplaneInfo>& plane) { return isShop ? -plane->Config.ID : plane->Config.ID; });
    mEmptyHint->SetActive(planes.empty());
    ShowRows<AirplaneShopCellV2>(mPlanes, planes);
    ChapterGuide(planes);
}

void AirplaneShopViewV2::ChapterGuide(const RefList<AirplaneInfo>& planes) {
    const ChapterStep step("AirplaneShopView");
    if (!step.IsMeant()) return;
    if (!planes.empty()) {
        const auto meant = std::ranges::find_if(planes, [&](const auto& plane) { return plane->Id == step.Selectid; });
        // If the step's plane isn't in this list, the guide falls back to the first card.
        const int index = meant == planes.end() ? 0 : static_cast<int>(meant - planes.begin());
        // A list still gliding from a swipe would carry the card away from under the pointer.
        mPlanes->StopMovement();
        mPlanes->ScrollToCellIndex(index);
        // The cell is looked up when it is asked for, as scrolling may bring it into being only
        // later.
        ChapterStep::PointAt(*this, [=, this] { return mPlanes->GetCellByIndex(index); });
    }
    // Published even for an empty list, so that the step learns of the open view in either case.
    step.Publish("AirplaneShopViewOpen");
}
