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
        const auto trial = Cast<LimitTimeAirplaneInfo>(plane);
        const bool isHis = IsOwned() || trial;
        mAirStateNode->SetActive(isHis);
        mBtnHelp->SetActive(!isHis && PlaneViews::ArePacksOffered());
        mNodeChooseTroop->SetActive(IsOwned());
        const bool ends = trial && trial->GetLimitTime() > 0;
        mLimitTime->SetActive(ends);
        if (ends) mLimitTime->UntilMs(trial->GetLimitTime());
        Choice().AirplaneChooseId.Subscribe({this, &AirplaneShopCellV2::UpdateChoiceNode}).AddTo(WhileBound());
    }

private:
    static AirforcePlayerPrefsControl& Choice() { return PlaneViews::Air().mAirforcePlayerPrefsControl; }

    void OnBind(Binder& node) override {
        AirplaneCard::OnBind(node);
        node("mLimitTime", mLimitTime)("mBtnHelp", mBtnHelp, &AirplaneShopCellV2::OnClickedBtnBuy);
        node("NodeChooseTroop/Box/SprCheck", mSprCheck);
        node("NodeChooseTroop", mNodeChooseTroop, [this] {  // hidden for planes on trial
            Choice().SetAirplaneChooseId(mAirplaneInfo->Config.IDStr, /*usingExperienceAirplane=*/false);
        });
    }

    void UpdateChoiceNode(const std::string& chooseId) {
        mSprCheck->SetActive(Choice().HasSetDefaultAirplane && chooseId == mAirplaneInfo->Config.IDStr);
    }

    void OnClickAirplan() override { PlaneViews::Air().UIController.OpenAirplaneInfoView(mAirplaneInfo); }

    void OnClickedBtnBuy() {
        IAPSystem& shop = *Systems().IAP();
        for (const auto& pack : shop.DataProvider.GetIapList(EnumIapType::AirPlanet))
            if (pack->Id == mAirplaneInfo->ExchangeID) return shop.ShowIAPBlackBoxView({pack});
    }

    Ref<CountdownLabel> mLimitTime;
    Ref<Node> mBtnHelp, mNodeChooseTroop, mSprCheck;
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
    node("BtnTab", mBtnTab)("CenterNode/TableView", mTableView)("CenterNode/mLabelNoNewPlane", mLabelNoNewPlane);
    node("BtnGuard", [] { AirplaneGuardView::Open(); });
}

void AirplaneShopViewV2::ShowTabType(EnumAirplaneShopTab tab) {
    const ChapterStep step("AirplaneShopView");
    mBtnTab->InitTabs({Lang::GetString("airforce_my_planes"), Lang::GetString("airplane_tab_shop")},
                      step.IsMeant() ? std::clamp(step.AreaNumber(), 0, 1) : static_cast<int32_t>(tab));
    const Callback<> update(this, [this] {
        mHasHeard = true;
        UpdateList();
    });

    const auto ask = [=] { PlaneViews::Air().CommandControl.SendGetMyAirplaneListData(update); };
    const auto onTab = [=, this](int32_t) {
        mHasHeard |= !PlaneViews::Air().mAirSupportControl.GetMyAirplaneInfoListV2().empty();
        mHasHeard ? update() : ask();
    };
    mBtnTab->onTabChanged.AddListener({this, onTab});
    PlaneViews::Air().AirplaneCtl().RefreshDict.Subscribe({this, ask}).AddTo(Disposables());
}

void AirplaneShopViewV2::UpdateList() {
    const AirSupportControl& lists = PlaneViews::Air().mAirSupportControl;
    const bool isShop = EnumAirplaneShopTab{mBtnTab->SelectedIndex()} == EnumAirplaneShopTab::AirplaneShop;
    RefList<AirplaneInfo> planes = isShop ? lists.GetShopAirplaneInfoListV2() : lists.GetMyAirplaneInfoListV2();
    if (!isShop)
        for (const auto& lent : PlaneViews::Air().AfLimitTimeExperienceCtrl.GetLimitTimeAirplaneList())
            planes.push_back(lent);
    // The shop begins with the newest.
    SortByKey(planes, [=](const Ref<AirplaneInfo>& plane) { return isShop ? -plane->Config.ID : plane->Config.ID; });
    mLabelNoNewPlane->SetActive(planes.empty());
    ShowRows<AirplaneShopCellV2>(mTableView, planes);
    ChapterGuide(planes);
}

void AirplaneShopViewV2::ChapterGuide(const RefList<AirplaneInfo>& planes) {
    const ChapterStep step("AirplaneShopView");
    if (!step.IsMeant()) return;
    if (!planes.empty()) {
        const auto meant = std::ranges::find_if(planes, [&](const auto& plane) { return plane->Id == step.Selectid; });
        const int index = meant == planes.end() ? 0 : static_cast<int>(meant - planes.begin());
        mTableView->StopMovement();
        mTableView->ScrollToCellIndex(index);
        ChapterStep::PointAt(*this, [=, this] { return mTableView->GetCellByIndex(index); });
    }
    step.Publish("AirplaneShopViewOpen");
}
